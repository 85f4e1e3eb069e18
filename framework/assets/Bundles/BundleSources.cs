using Engine;
using War.Script;

namespace War.Base;

/// <summary>The ways from each kind of source to an open bundle. Scripts may exchange them.</summary>
internal sealed class BundleSources
{
    public static BundleSources Now => Statics<BundleSources>.Now;

    public HashCheckLoadFunc Local { get; set; } = Open;

    public HashCheckLoadFunc PackageAtOffset { get; set; } = OpenAtOffset;

    public HashCheckLoadFunc Package { get; set; } = OpenPackaged;

    public HashCheckLoadFunc Server { get; set; } = Fetch;

    /// <summary>Turns a bundle back into a plain one and opens it.</summary>
    public static async Task<Bundle?> Decrypt(LoadedAssetBundle bundle, EncryptResourceLoader node, uint crc)
    {
        bundle.m_WebLoad = node;
        await BundlePlaces.Now.Reader!.Read(node);
        return await OpenRead(node, crc);
    }

    /// <summary>The bundle that comes from what a script has begun: a reader's work, a download or a request.</summary>
    public static Task<Bundle?>? Follow(LoadedAssetBundle bundle)
    {
        var crc = SumOf(ResourceLists.Now.Remote, bundle.Name);
        return bundle switch
        {
            { m_WebLoad: { } node } => FollowReader(bundle, node, crc),
            { m_cWebLoad: { } load } => FollowDownload(load, crc),
            { m_webWebLoad: { } request } => FollowRequest(bundle, request),
            { m_bgId: > 0 } => BundleDownloads.Now.Fetch(bundle),
            _ => null,
        };
    }

    /// <summary>The CRC-32 that a bundle must have when it is opened.</summary>
    /// <param name="path">Where it comes from, if that is a file.</param>
    public static uint SumOf(hashCheck? list, string name, string path = "")
    {
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        var sum = (uint)(list?.GetEngineCrc(stored) ?? 0);
        return path.StartsWith(BaseLoader.GetPackageAssetsPath(), StringComparison.Ordinal) ? BundlePlaces.LazySumOf(sum, stored) : sum;
    }

    private static async Task<Bundle?> FollowReader(LoadedAssetBundle bundle, EncryptResourceLoader node, uint crc)
    {
        while (bundle.m_WebLoad == node && !node.isDone && node.error == null)
            await Task.Yield(); // to the next frame
        return await OpenRead(node, crc);
    }

    private static async Task<Bundle?> FollowDownload(WebLoad load, uint crc)
    {
        await load.Done;
        return load.error == null ? await Bundle.OpenAsync(load.bytes, crc) : null;
    }

    private static async Task<Bundle?> FollowRequest(LoadedAssetBundle bundle, WebRequest request)
    {
        if (!bundle.isSendRequest)
            _ = request.Send();
        bundle.isSendRequest = true;
        await request.Done;
        return request.Error == null ? request.OpenBundle() : null;
    }

    private static async Task<Bundle?> OpenRead(EncryptResourceLoader node, uint crc)
    {
        if (node is { isDone: true, bytes: { } bytes })
            return await Bundle.OpenAsync(bytes, crc);

        GameEvents.Track("asset_load_error", ("asset_name", node.assetBundleName), ("error_msg", node.error));
        return null;
    }

    private static void Open(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted)
    {
        if (isEncrypted)
        {
            Read(list, name, bundle, isEncrypted, isTurnedAlone: false);
            return;
        }

        var path = PathOf(list, name);
        bundle.m_AssetBundleRequest = Bundle.OpenAsync(path, 0, SumOf(list, name, path));
    }

    private static void OpenAtOffset(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted)
    {
        var (path, places) = (PathOf(list, name), BundlePlaces.Now);
        bundle.m_AssetBundleRequest = Bundle.OpenAsync(path, AssetBundleManager.GetABOffset(places.BaseOffset, places.NameMod, name), SumOf(list, name, path));
    }

    private static void OpenPackaged(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted)
    {
        var isTurnedAlone = AssetBundleManager.IsSingleEncrypt(name);
        if (isEncrypted || isTurnedAlone)
            Read(list, name, bundle, isEncrypted: true, isTurnedAlone);
        else if (BundlePlaces.Now.HasOffsets)
            Now.PackageAtOffset(list, name, bundle, isManifest, isEncrypted);
        else if (BundlePlaces.Now.TurnedStep > 0)
            Read(list, name, bundle, isEncrypted: false, isTurnedAlone: false);
        else
            Now.Local(list, name, bundle, isManifest, isEncrypted);
    }

    private static void Fetch(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted)
    {
        bundle.m_AssetBundleRequest = BundleDownloads.Now.Fetch(bundle);
        if (!AssetBundleManager.IsInCaching(name))
            Guarded.Call(BundleSettings.Now.DownloadBegins, name);
    }

    /// <summary>For bundles that must be turned back into plain ones.</summary>
    private static void Read(hashCheck list, string name, LoadedAssetBundle bundle, bool isEncrypted, bool isTurnedAlone)
    {
        var path = list.pathFunc!(name)!;
        bundle.m_AssetBundleRequest = Decrypt(bundle, new EncryptResourceLoader(name, path, isEncrypted, isTurnedAlone), SumOf(list, name, path));
    }

    private static string PathOf(hashCheck list, string name)
    {
        AssetBundleManager.GetMixedRealABPath(list.pathFunc!(name)!, out var path);
        return path;
    }
}
