namespace Engine;

/// <summary>Where assets come from: a folder or an open bundle. It loads each once and keeps it.</summary>
internal abstract class AssetSource(StringComparer names)
{
    private static DecodedAhead ahead = new();

    private readonly Dictionary<string, EngineObject> loaded = new(names);
    private readonly HashSet<string> loading = new(names);

    /// <summary>The one that is being read from: what its assets refer to is looked for there first.</summary>
    public static AssetSource? Current { get; private set; }

    public IEnumerable<EngineObject> Loaded => loaded.Values;

    protected virtual bool IsClosed => false;

    public abstract bool Has(string path);

    public bool IsLoaded(string path) => loaded.TryGetValue(path, out var asset) && asset != null;

    /// <summary>Whether the asset is still being made, and so can't be copied yet.</summary>
    public bool IsLoading(string path) => loading.Contains(path);

    /// <summary>As <see cref="Load"/>, with the slow part beside the frame: reading and decoding the asset and all that it refers to.</summary>
    public async Task<EngineObject?> LoadAsync(string path)
    {
        var mine = ahead;
        mine.Loads++;
        try
        {
            await DecodeAhead(path);
            return IsClosed ? null : Load(path);
        }
        finally
        {
            if (--mine.Loads == 0)
                mine.Clear();
        }
    }

    /// <summary>The asset of that path. If its file is damaged: null, and a report.</summary>
    public EngineObject? Load(string path)
    {
        if (loaded.TryGetValue(path, out var known) && known != null)
            return known;
        if (!loading.Add(path))
            return null;

        var before = Current;
        Current = this;
        try
        {
            var content = ahead.TryGetValue((this, path), out var work) ? work.GetAwaiter().GetResult().Content : Decode(path);
            var asset = AssetKind.Of(path).Make(new AssetFile(path, content, asset => Keep(path, asset)));
            if (asset != null)
                Keep(path, asset);
            return asset;
        }
        catch (Exception error) // decoders throw all kinds of them
        {
            Log.Error(error, path);
            return null;
        }
        finally
        {
            Current = before;
            loading.Remove(path);
        }
    }

    /// <summary>What was being loaded when the game ended never arrives.</summary>
    internal static void Reset() => ahead = new DecodedAhead();

    /// <summary>Forgets the assets that are destroyed.</summary>
    public void ForgetDestroyed()
    {
        foreach (var (path, asset) in loaded)
            if (asset.IsDestroyed)
                loaded.Remove(path);
        loaded.TrimExcess();
    }

    protected abstract byte[] Read(string path);

    private object Decode(string path) => AssetKind.Of(path).Decode(path, Read(path));

    private async Task DecodeAhead(string path)
    {
        if (IsLoaded(path) || IsClosed)
            return;

        var isNew = !ahead.TryGetValue((this, path), out var work);
        if (isNew)
        {
            ahead[(this, path)] = work = Worker.Begin(() =>
            {
                var (kind, bytes) = (AssetKind.Of(path), Read(path));
                return (kind.Decode(path, bytes), kind.FindReferences(bytes));
            });
        }

        await ((Task)Worker.Run(() => work!)).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);

        // Those who find it here already don't wait for the others, which may refer back to it.
        if (isNew && work!.IsCompletedSuccessfully)
            await Task.WhenAll(work.GetAwaiter().GetResult().References.Select(next => Assets.SourceOf(next)?.DecodeAhead(next) ?? Task.CompletedTask));
    }

    private void Keep(string path, EngineObject asset)
    {
        Assets.SetPath(asset, path);
        loaded[path] = asset;
    }

    /// <summary>What loads need next, until the last of them is done.</summary>
    private sealed class DecodedAhead : Dictionary<(AssetSource, string), Task<(object Content, List<string> References)>>
    {
        public int Loads;
    }
}

/// <summary>Files in a folder, for those who work on them.</summary>
internal sealed class FolderSource(string folder) : AssetSource(StringComparer.Ordinal)
{
    public string Folder => folder;

    public IEnumerable<string> ListPaths() => Directory.Exists(folder)
        ? Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'))
        : [];

    public override bool Has(string path) => IsLoaded(path) || (IsInside(path) && File.Exists(Path.Combine(folder, path)));

    protected override byte[] Read(string path) =>
        IsInside(path) ? File.ReadAllBytes(Path.Combine(folder, path)) : throw new UnauthorizedAccessException($"\"{path}\" leads out of {folder}.");

    /// <summary>Templates come from others, and must not reach the player's files.</summary>
    private static bool IsInside(string path) => !Path.IsPathRooted(path) && !(path.Contains("..") && path.Split('/', '\\').Contains(".."));
}
