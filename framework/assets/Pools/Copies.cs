using Engine;

namespace War.Base;

/// <summary>What all pools of engine objects need.</summary>
internal static class Copies
{
    /// <summary>A copy of a template, or null if things of its kind can't be copied.</summary>
    public static EngineObject? Make(EngineObject template)
    {
        if (template is SceneObject sceneObject)
            return Scene.Create(sceneObject);
        if (template is DataAsset data)
            return Assets.Copy(data);

        Log.Error($"Template {NameOf(template)} can not cast to type:{nameof(SceneObject)}");
        return null;
    }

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
