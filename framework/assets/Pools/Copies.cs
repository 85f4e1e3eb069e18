using Engine;

namespace War.Base;

/// <summary>What all pools of engine objects need.</summary>
internal static class Copies
{
    /// <summary>A copy of a template, or null if things of its kind can't be copied.</summary>
    private static T? Make<T>(EngineObject template) where T : EngineObject
    {
        var copy = template switch
        {
            SceneObject sceneObject and T => Scene.Create(sceneObject),
            T => Assets.TryCopy(template),
            _ => null,
        };
        if (copy == null)
            Log.Error($"Template {NameOf(template)} can not cast to type:{typeof(T).Name}");
        return copy as T;
    }

    /// <summary>An idle copy or, if there is none, a new one.</summary>
    public static T? Take<T>(Stack<T> idle, EngineObject? template) where T : EngineObject
    {
        while (idle.TryPop(out var copy))
            if (copy != null) // some may have been destroyed
                return copy;
        return template != null ? Make<T>(template) : null;
    }

    /// <summary>Whether the method to be called is that of a destroyed component.</summary>
    public static bool IsGone(Delegate callback) => callback.Target is EngineObject { IsDestroyed: true };

    public static string NameOf(EngineObject obj) => obj is SceneObject sceneObject ? sceneObject.Name : Assets.NameOf(obj);

    /// <summary>An object that hides all that is put below it, and outlives the scenes.</summary>
    public static SceneObject MakeRoot(string name)
    {
        var root = Scene.Create(name);
        root.Active = false;
        Scene.Keep(root);
        return root;
    }
}
