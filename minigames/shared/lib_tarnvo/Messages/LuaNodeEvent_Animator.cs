using Engine;
using Scripting;

namespace lib_Tarnvo;

/// <summary>When an animator has moved its figure, and before anybody sees it: the moment to move the whole figure, or to bend a limb.</summary>
public sealed class LuaNodeEvent_Animator : LuaNodeEvent
{
    private Action<ScriptTable>? moved;
    private Action<ScriptTable, ObjWrap<int>>? reach;
    private ObjWrap<int>? layer;
    private Animator? animator;

    protected override void FindFunctions()
    {
        moved = Find("OnRootMotion");
        reach = Find<ObjWrap<int>>("OnLimbReach");
        if (reach != null)
            layer ??= new ObjWrap<int>();
    }

    protected override void OnStart() => animator = Find<Animator>();

    protected override void OnLateUpdate()
    {
        if (animator == null || !animator.IsRunning)
            return;

        moved?.Invoke(luaComp!);
        for (var i = 0; reach != null && i < animator.LayerCount; i++)
        {
            layer!.obj = i;
            reach(luaComp!, layer);
        }
    }
}
