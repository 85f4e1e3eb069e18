using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>An open bundle, and who needs it: code, other bundles, and living objects.</summary>
public sealed class AssetBundleInfo(string abName, string path)
{
    private readonly List<AssetBundleInfo> needed = [];
    private Bundle? bundle;
    private Task<Bundle?>? opening;
    private int references;
    private int uses;

    public string Name => abName;

    public bool IsUnused() => references == 0 && uses == 0 && opening == null;

    public void Retain() => references++;

    public void Release() => references--;

    public void AddUse() => uses++;

    public void SubUse() => uses--;

    /// <summary>Keeps a bundle open that this one's assets refer to.</summary>
    public void AddDepencey(AssetBundleInfo? other)
    {
        if (other == null)
            return;

        other.Retain();
        needed.Add(other);
    }

    /// <summary>Opens it at once, also where it is being opened beside the frame.</summary>
    public void Open()
    {
        needed.ForEach(static other => other.Open());
        opening = null;
        if (bundle == null)
            bundle = Bundle.Open(path);
    }

    public async Task OpenAsync()
    {
        await Task.WhenAll(needed.Select(static other => other.OpenAsync()));
        if (bundle != null)
            return;

        var own = opening ??= Bundle.OpenAsync(path);
        var opened = await own;
        if (opening == own)
            (bundle, opening) = (opened, null);
        else if (opened != bundle && opened != null)
            opened.Unload(withAssets: true); // somebody couldn't wait
    }

    /// <returns>Null, and a warning, if it isn't there.</returns>
    public T? LoadAsset<T>(string name) where T : EngineObject
    {
        var asset = bundle != null ? bundle.Find<T>(name) : null;
        if (asset == null)
            Log.Warning(bundle == null ? "尚未加载assetbundle" : "不存在的资源 :" + name);
        return asset;
    }

    /// <param name="name">Null for all assets.</param>
    public async Task Preload(string? name)
    {
        await OpenAsync();
        if (bundle == null)
            return;

        if (name == null)
            await bundle.FindAllAsync(typeof(EngineObject));
        else
            await bundle.FindAsync(name, typeof(EngineObject));
    }

    /// <summary>Closes it, with all that was loaded from it.</summary>
    public void Dispose()
    {
        if (bundle != null)
            bundle.Unload(withAssets: true);
        (bundle, opening) = (null, null);
        foreach (var other in needed)
        {
            other.Release();
            AssetBundleManager.CheckAssetBundleInfo(other.Name);
        }

        needed.Clear();
    }
}

/// <summary>Keeps bundles open as long as its object lives.</summary>
public sealed class ABListener : Component
{
    private readonly List<AssetBundleInfo> used = [];

    public void AddListener(AssetBundleInfo bundle)
    {
        bundle.AddUse();
        used.Add(bundle);
    }

    protected override void OnDestroy()
    {
        foreach (var bundle in used)
        {
            bundle.SubUse();
            AssetBundleManager.CheckAssetBundleInfo(bundle.Name);
        }

        used.Clear();
    }
}
