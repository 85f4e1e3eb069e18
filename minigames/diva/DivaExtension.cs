using Engine;

namespace Diva;

public static class DivaExtension
{
    public static T GetOrAddComponent<T>(this SceneObject target) where T : Component
    {
        var component = target.Find<T>();
        return component != null ? component : target.Add<T>();
    }
}
