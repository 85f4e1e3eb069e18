using Engine;
using War.Script;

/// <summary>What a template gives to the scripts of an object: anything of the engine, by a name.</summary>
public abstract class NamedObject
{
    public string key = "";
    public EngineObject? sceneObject;
}

public sealed class GameLuaObjectData : NamedObject;

public sealed class GameLuaObjectData_3 : NamedObject;

public sealed class GameLuaObjectDataComparer : NamedObjectComparer<GameLuaObjectData>;

public sealed class GameLuaObjectDataComparer_3 : NamedObjectComparer<GameLuaObjectData_3>;

public abstract class NamedObjectComparer<T> : IComparer<T> where T : NamedObject
{
    public int Compare(T? x, T? y) => string.CompareOrdinal(x?.key, y?.key);
}

/// <summary>A script-bound component with named objects.</summary>
public abstract class NamedObjectsBehaviour<T> : LuaBoundBehaviour, IStoredHooks where T : NamedObject
{
    public List<T> data = [];

    [NotStored]
    public bool isInit;

    /// <summary>The objects as they were when this woke.</summary>
    [NotStored]
    public Dictionary<string, EngineObject?>? objDic;

    private readonly Dictionary<string, EngineObject?> byName = [];

    public EngineObject? Get(string key) => byName.GetValueOrDefault(key);

    public TObject? Get<TObject>(string key) where TObject : EngineObject => Get(key) as TObject;

    public void OnBeforeStored()
    {
    }

    /// <summary>The first object of a name counts.</summary>
    public void OnAfterRead()
    {
        byName.Clear();
        foreach (var entry in data)
            byName.TryAdd(entry.key, entry.sceneObject);
    }

    private protected Dictionary<string, EngineObject?> CopyObjects() => new(byName);

    void IStoredHooks.BeforeStore() => OnBeforeStored();

    void IStoredHooks.AfterRead() => OnAfterRead();
}
