using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>Names an asset: one that the template holds, or one that the host's loader has to bring.</summary>
public sealed class BraskReferObject
{
    public string name = "";

    /// <summary>Where the loader finds it.</summary>
    public string assetBundlePath = "";

    public string guid = "";

    /// <summary>The same, as some games' files and scripts spell it.</summary>
    [Stored]
    public string guild { get => guid; set => guid = value; }

    /// <summary>Whether it has to be loaded.</summary>
    public bool notRealRefer;

    /// <summary>The asset, if it hasn't.</summary>
    public EngineObject? _realRefer;

    private EngineObject? loaded;

    /// <summary>Whether the asset is there.</summary>
    public bool isLoaded { get; private set; }

    /// <summary>The asset; null until it has been loaded.</summary>
    public EngineObject? Refer
    {
        get => notRealRefer ? loaded : _realRefer;
        set => (notRealRefer ? ref loaded : ref _realRefer) = value;
    }

    /// <summary>Whether it names nothing at all, as one that was added to a list and never filled in.</summary>
    internal bool IsEmpty => guid == "" && (notRealRefer ? assetBundlePath == "" : _realRefer == null);

    public void InitRefer(Action<EngineObject?>? handler = null) => InitRefer(null, handler);

    /// <summary>Hands the asset over: at once, or when it has arrived; null if there is none.</summary>
    /// <param name="loadingRefer">Is told as well.</param>
    public void InitRefer(BraskLoadingRefer? loadingRefer, Action<EngineObject?>? handler)
    {
        if (notRealRefer)
            LoadMgr.Instance.LoadAsset(assetBundlePath, Arrive);
        else
            Arrive(_realRefer);

        void Arrive(EngineObject? asset)
        {
            loaded = asset;
            isLoaded = true;
            if (loadingRefer != null)
                loadingRefer.loaded = true;
            handler?.Invoke(asset);
        }
    }

    /// <summary>As above, and ends when the asset is there.</summary>
    public IEnumerator<Wait> InitReferAsync(Action<EngineObject?>? handler)
    {
        isLoaded = false;
        InitRefer(handler);
        while (!isLoaded)
            yield return Wait.Frame;
    }

    /// <summary>Brings a copy of the template to life, and hands that over; null if there is no such template.</summary>
    public void InitReferAndGen(BraskLoadingRefer? loadingRefer, Action<SceneObject?>? handler) => InitRefer(loadingRefer, asset =>
    {
        var template = asset as SceneObject;
        if (template == null)
            Log.Error($"\"{name}\" is no template, or can't be loaded.");
        handler?.Invoke(template != null ? Scene.Create(template) : null);
    });

    /// <summary>The asset or, of a template, its component of that class.</summary>
    public T? GetRefer<T>() where T : EngineObject
    {
        if (Refer == null)
            InitRefer();
        if (Refer == null)
            Log.Error($"not loaded : {name}");
        return As<T>(Refer);
    }

    /// <summary>References are equal that name the same.</summary>
    public override bool Equals(object? other) =>
        other is BraskReferObject refer && (refer.name, refer.assetBundlePath, refer.guid) == (name, assetBundlePath, guid);

    public override int GetHashCode() => HashCode.Combine(name, assetBundlePath, guid);

    private static T? As<T>(EngineObject? asset) where T : EngineObject
    {
        var match = asset as T;
        if (match != null || asset is not SceneObject template)
            return match;
        return template.Find(typeof(T)) as T;
    }
}

/// <summary>A list of references in a file of its own.</summary>
public sealed class BraskReferSo : DataAsset
{
    public List<BraskReferObject> list = [];

    /// <summary>Others, as a <see cref="BraskReferCollection"/> has them.</summary>
    public List<BraskReferCollectionData> data = [];

    public string? GetAssetBundlePath(string name) => Find(name)?.assetBundlePath;

    public EngineObject? Get(string key)
    {
        var entry = data.Find(entry => entry.key == key);
        return entry != null ? entry.sceneObject : Find(key)?.Refer;
    }

    public T? Get<T>(string key) where T : EngineObject => Get(key) as T;

    private BraskReferObject? Find(string name) => list.Find(refer => refer.name == name);
}
