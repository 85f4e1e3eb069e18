using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Finds and adds components for scripts.</summary>
public static class SceneObjectComs
{
    public static Component? RegisterCom(SceneObject go, Type comType) => go.Find(comType) as Component;

    /// <param name="path">Leads to a child.</param>
    public static Component? RegisterCom(SceneObject go, Type comType, string path)
    {
        var child = go.FindChild(path);
        return child != null ? RegisterCom(child, comType) : null;
    }

    public static Component AddCom(SceneObject go, Type comType) => go.Add(comType);

    public static Component? AddCom(SceneObject go, Type comType, string path)
    {
        var child = go.FindChild(path);
        return child != null ? AddCom(child, comType) : null;
    }

    public static LuaContainer? GetLuaContainer(SceneObject go) => go.Find<LuaContainer>();

    public static LuaContainer AddOrGetLuaContainer(SceneObject go)
    {
        var container = GetLuaContainer(go);
        return container != null ? container : go.Add<LuaContainer>();
    }
}
