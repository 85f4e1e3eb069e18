using BraskG;
using Engine;

namespace lib_Tarnvo;

/// <summary>An object whose script is a global table, and which is one of the game's managers.</summary>
[Order(-11)] // before the other nodes, whose scripts know it
public sealed class LuaSceneSingleton : LuaNode, IBraskSingleton, IBraskAsync
{
    /// <summary>What <see cref="CallLuaFunction"/> calls if it isn't told.</summary>
    public string CallLuaFunctionStr = "";

    private Action? onAsyncInited;

    public bool isAsyncInited { get; set; }

    public bool needAysncInit => false;

    public void CallLuaFunction(string? name = null)
    {
        if (luaBehaviour != null)
            luaBehaviour.CallLuaFunction(string.IsNullOrEmpty(name) ? CallLuaFunctionStr : name);
    }

    public void SetAysncInitBool(bool bo)
    {
        isAsyncInited = bo;
        if (bo)
            CallBack();
    }

    public void RegisterOnAsyncInited(Action a)
    {
        onAsyncInited += a;
        CallBack();
    }

    public override void Validate()
    {
        isStaticType = true;
        base.Validate();
    }

    protected override void OnCreate()
    {
        if (BraskGame.Instance != null)
            BraskGame.AddMgr(GetType(), this);
        base.OnCreate();
    }

    private void CallBack()
    {
        var callbacks = onAsyncInited;
        onAsyncInited = null;
        callbacks?.Invoke();
    }
}
