using Engine;

namespace Vesk.MiniGameBase;

public static class SceneObjects
{
    /// <summary>The name by which scripts know <see cref="SceneObject.GetOrAdd{T}"/>.</summary>
    public static T GetOrAddComponent<T>(this SceneObject owner) where T : Component => owner.GetOrAdd<T>();
}
