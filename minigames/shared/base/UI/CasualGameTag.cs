using Engine;

namespace Vesk.MiniGameBase;

public sealed class CasualGameTagObject
{
    public EngineObject? Object;
    public string Tag = "";
}

/// <summary>Gives objects their tags when a template comes to life, then goes.</summary>
public sealed class CasualGameTag : Component
{
    public List<CasualGameTagObject> mObjects = [];

    protected override void OnCreate()
    {
        foreach (var entry in mObjects)
        {
            if (entry.Object is SceneObject tagged && tagged != null)
                tagged.Tag = entry.Tag;
            else
                Log.Error($"{this}: there is no object for the tag \"{entry.Tag}\".");
        }

        Destroy();
    }
}
