using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>In which bundle each asset lies.</summary>
internal sealed class BundleIndex
{
    private readonly Dictionary<string, AssetInfo> bundles = [];
    private readonly Dictionary<string, (string Path, string Bundle)> files = [];
    private readonly Dictionary<string, List<string>> folders = [];

    public BundleIndex(AssetTotalInfo list)
    {
        foreach (var bundle in list.allAssetBundles)
        {
            bundles[bundle.bundleName] = bundle;
            foreach (var resource in bundle.resources)
                Add(resource, bundle.bundleName);
        }
    }

    public AssetInfo? FindBundle(string name) => bundles.GetValueOrDefault(name);

    public (string Path, string Bundle)? Find(string key) => files.TryGetValue(key, out var file) ? file : null;

    public IReadOnlyList<string>? FindFolder(string name) => folders.GetValueOrDefault(name);

    private void Add(AssetResource resource, string bundle)
    {
        var key = resource.ResourceName.EndsWith(".lua", StringComparison.Ordinal) ? resource.ResourceName[..^4] : resource.ResourceName;
        if (!files.TryAdd(key, (resource.ResourcePath, bundle)))
            Log.Error("repeat filename " + key);

        var path = resource.ResourcePath.Replace('\\', '/');
        var folder = path[..Math.Max(path.LastIndexOf('/'), 0)].ToLowerInvariant();
        if (!folders.TryGetValue(folder, out var keys))
            folders[folder] = keys = [];
        keys.Add(key);
    }
}
