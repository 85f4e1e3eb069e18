using Engine;
using Scripting;

namespace BraskG;

public sealed class BraskReferCollectionData
{
    public string key = "";
    public EngineObject? sceneObject;
}

/// <summary>Names objects of a template, for code and for scripts. The first object of a name counts.</summary>
public class BraskReferCollection : Component
{
    public List<BraskReferCollectionData> data = [];

    public EngineObject? Get(string key) => data.Find(entry => entry.key == key)?.sceneObject;

    public EngineObject? GetObject(string key) => Get(key);

    public T? Get<T>(string key) where T : EngineObject => Get(key) as T;

    /// <summary>Makes the objects members of a script's table.</summary>
    public void Bind(ScriptTable luaInstance)
    {
        foreach (var entry in data.DistinctBy(entry => entry.key))
            luaInstance.Set(entry.key, entry.sceneObject);
    }
}
