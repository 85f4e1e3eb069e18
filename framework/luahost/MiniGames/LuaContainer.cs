using Engine;
using War.Script;

namespace Vesk.MiniGameBase;

/// <summary>What a script's table can be for a scene object.</summary>
public interface ILuaSceneObject
{
    void OnEnable();

    void OnDisable();

    void Update();

    void FixedUpdate();

    void LateUpdate();

    void OnDestroy();
}

/// <summary>Brings an object's moments to the script object that is bound to it.</summary>
public class LuaContainer : Component
{
    [NotStored]
    public ILuaSceneObject? luaSceneObject;

    public void BindLuaSceneObject(ILuaSceneObject? luaSceneObject) => this.luaSceneObject = luaSceneObject;

    protected override void OnEnable() => luaSceneObject?.OnEnable();

    protected override void OnDisable() => luaSceneObject?.OnDisable();

    protected override void OnUpdate() => luaSceneObject?.Update();

    protected override void OnFixedUpdate() => luaSceneObject?.FixedUpdate();

    protected override void OnLateUpdate() => luaSceneObject?.LateUpdate();

    protected override void OnDestroy()
    {
        if (luaSceneObject != null)
            Guarded.Call(luaSceneObject.OnDestroy);
        luaSceneObject = null;
    }
}
