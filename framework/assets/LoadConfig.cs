using Engine;

namespace War.Base;

/// <summary>Somebody who waits for a bundle, and for what in it.</summary>
public readonly struct LoadConfig(Action<object?>? callback, int loadType, string? assetName = null)
{
    public const int ALL = 0;
    public const int SINGLE = 1;
    public const int LEVEL = 2;

    /// <summary>Stands for a scene, which isn't an asset to be handed over.</summary>
    public static readonly object LEVEL_OBJ = new();

    public readonly Action<object?>? callback = callback;
    public readonly int loadType = loadType;

    /// <summary>"" for the main asset.</summary>
    public readonly string assetName = assetName ?? "";

    /// <summary>Begins to load what is waited for.</summary>
    /// <param name="aName">Stands for the asset's name, if given.</param>
    public Task<object?> Load(Bundle bundle, string? aName = null) => loadType switch
    {
        SINGLE => LoadOne(bundle, aName ?? assetName),
        ALL => LoadAll(bundle),
        _ => Task.FromResult<object?>(LEVEL_OBJ),
    };

    /// <summary>What <see cref="Load"/> has brought, or null.</summary>
    public object? GetAsset(Task<object?>? request) =>
        loadType == LEVEL ? LEVEL_OBJ : request?.IsCompletedSuccessfully == true ? request.GetAwaiter().GetResult() : null;

    public void Call(object? o) => callback?.Invoke(o);

    /// <summary>The same request for a bundle in which only one asset is meant.</summary>
    internal LoadConfig ForOne(string asset)
    {
        var ask = callback;
        return loadType == ALL
            ? new LoadConfig(one => ask?.Invoke(one != null ? new[] { one } : null), SINGLE, asset)
            : new LoadConfig(ask, loadType, asset);
    }

    /// <summary>Callers may give any name to the only asset of a bundle.</summary>
    private static async Task<object?> LoadOne(Bundle bundle, string name)
    {
        var asset = name != "" ? await bundle.FindAsync(name, typeof(EngineObject)) : null;
        if (asset != null || bundle.IsDestroyed || bundle.Names.Count == 0 || (name != "" && bundle.Names.Count > 1))
            return asset;
        return await bundle.FindAsync(bundle.Names[0], typeof(EngineObject));
    }

    private static async Task<object?> LoadAll(Bundle bundle) => (await bundle.FindAllAsync(typeof(EngineObject))).ToArray();
}
