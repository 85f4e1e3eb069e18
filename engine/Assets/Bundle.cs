namespace Engine;

/// <summary>
/// An open file that holds assets by name; the first one is its main asset. While it is open, the assets of all others
/// can refer to those in it.
/// </summary>
public sealed class Bundle : EngineObject
{
    private static readonly List<Bundle> open = [];
    private static readonly Dictionary<string, Bundle> holders = [];

    private readonly BundleFile file;

    private Bundle(BundleFile file)
    {
        this.file = file;
        open.Add(this);
    }

    public static ListView<Bundle> All => new(open);

    /// <summary>The full names of its assets, in their order.</summary>
    public ListView<string> Names => new(file.Names);

    /// <summary>The full names of its scenes, which <see cref="Scene.Load(string, bool)"/> can load while the bundle is open.</summary>
    public List<string> Scenes => file.Names.FindAll(static name => name.EndsWith(".scene", StringComparison.OrdinalIgnoreCase));

    /// <summary>The first asset, or null if the bundle is empty.</summary>
    public EngineObject? Main => file.Names.Count > 0 ? file.Load(file.Names[0]) : null;

    /// <summary>Opens a file, or the bundle that begins at some byte of it.</summary>
    /// <param name="checksum">The CRC-32 that the bundle must have; 0 if that doesn't matter.</param>
    /// <returns>Null, and a report, if it is missing or damaged.</returns>
    public static Bundle? Open(string path, long offset = 0, uint checksum = 0) => Make(TryOpen(() => new BundleFile(path, offset, checksum), path));

    public static Bundle? Open(byte[] content, uint checksum = 0) => Make(TryOpen(() => new BundleFile(content, checksum), "a bundle in memory"));

    public static Bundle? Open(Stream content, uint checksum = 0)
    {
        using var copy = new MemoryStream();
        content.CopyTo(copy);
        return Open(copy.ToArray(), checksum);
    }

    /// <inheritdoc cref="Open(string, long, uint)"/>
    public static async Task<Bundle?> OpenAsync(string path, long offset = 0, uint checksum = 0) =>
        Make(await Worker.Run(() => TryOpen(() => new BundleFile(path, offset, checksum), path)));

    public static async Task<Bundle?> OpenAsync(byte[] content, uint checksum = 0) =>
        Make(await Worker.Run(() => TryOpen(() => new BundleFile(content, checksum), "a bundle in memory")));

    public static void UnloadAll(bool withAssets)
    {
        foreach (var bundle in open.ToArray())
            bundle.Unload(withAssets);
    }

    /// <summary>An asset by its full name or by that of its file, with or without ending; capitals don't matter.</summary>
    public T? Find<T>(string name) where T : EngineObject => (T?)Find(name, typeof(T));

    public EngineObject? Find(string name, Type type)
    {
        foreach (var match in file.Match(name))
        {
            var asset = Assets.As(type, file.Load(match));
            if (asset != null)
                return asset;
        }

        return null;
    }

    /// <summary>As above, read beside the frame.</summary>
    public async Task<EngineObject?> FindAsync(string name, Type type)
    {
        foreach (var match in file.Match(name))
        {
            var asset = Assets.As(type, await file.LoadAsync(match));
            if (asset != null)
                return asset;
        }

        return null;
    }

    /// <summary>All assets of a kind, in their order.</summary>
    public List<T> FindAll<T>() where T : EngineObject => [.. FindAll(typeof(T)).Cast<T>()];

    public List<EngineObject> FindAll(Type type)
    {
        var found = new List<EngineObject>();
        foreach (var name in file.Names)
        {
            var asset = Assets.As(type, file.Load(name));
            if (asset != null && !found.Contains(asset))
                found.Add(asset);
        }

        return found;
    }

    public async Task<List<EngineObject>> FindAllAsync(Type type)
    {
        await Task.WhenAll(file.Names.Select(file.LoadAsync));
        return IsDestroyed ? [] : FindAll(type);
    }

    /// <summary>Closes it. What was loaded from it goes too, or else lives on by itself.</summary>
    public void Unload(bool withAssets)
    {
        if (withAssets)
            foreach (var asset in file.Loaded.ToArray())
                asset.DestroyNow();
        DestroyNow();
    }

    internal static void GiveMemoryBack() => holders.TrimExcess();

    /// <summary>An open bundle with an asset of that full name.</summary>
    internal static AssetSource? FindHolder(string path)
    {
        if (holders.TryGetValue(path, out var known) && known != null)
            return known.file;

        var holder = open.Find(bundle => bundle.file.Has(path));
        if (holder == null)
            return null;

        holders[path] = holder;
        return holder.file;
    }

    /// <summary>The full name of a scene in one of the open bundles, by the name of its file.</summary>
    internal static string? FindScene(string name)
    {
        foreach (var bundle in open)
            foreach (var match in bundle.file.Match(name))
                if (bundle.Scenes.Contains(match))
                    return match;
        return null;
    }

    private protected override void Remove()
    {
        open.Remove(this);
        file.Dispose();
        foreach (var (path, holder) in holders)
            if (ReferenceEquals(holder, this))
                holders.Remove(path);
    }

    private static Bundle? Make(BundleFile? file) => file != null ? new Bundle(file) : null;

    private static BundleFile? TryOpen(Func<BundleFile> open, string name)
    {
        try
        {
            return open();
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException or FormatException)
        {
            Log.Error(error, name);
            return null;
        }
    }
}
