using Engine;

namespace Vesk.MiniGameBase;

public static class SceneObjects
{
    /// <summary>The object's component of that class, which it gets if it has none.</summary>
    public static T GetOrAddComponent<T>(this SceneObject owner) where T : Component
    {
        var found = owner.Find<T>();
        return found != null ? found : owner.Add<T>();
    }
}
