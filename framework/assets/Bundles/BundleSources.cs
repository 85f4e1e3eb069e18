using Engine;

namespace War.Base;

/// <summary>The ways from each kind of source to an open bundle. Scripts may exchange them.</summary>
internal sealed class BundleSources
{
    public HashCheckLoadFunc Local { get; set; } = Open;

    public HashCheckLoadFunc PackageAtOffset { get; set; } = OpenAtOffset;

    public HashCheckLoadFunc Package { get; set; } = OpenPackaged;

    public HashCheckLoadFunc Server { get; set; } = Fetch;

    /// <summary>Turns a bundle back into a plain one and opens it.</summary>
    public static async Task<Bundle?> Decrypt(LoadedAssetBundle bundle, EncryptResourceLoader node, uint crc)
    {
        bundle.m_WebLoad = node;
        await AssetBundleManager.m_EncryptResourceWorker!.Read(node);
        return await OpenRead(node, crc);
    }

    /// <summary>The bundle that comes from what a script has begun: a reader's work, a download or a request.</summary>
    public static Task<Bundle?>? Follow(LoadedAssetBundle bundle)
    {
        var crc = SumOf(AssetBundleManager.hashRemote, bundle.Name);
        return bundle switch
        {
            { m_WebLoad: { } node } => FollowReader(node, crc),
            { m_cWebLoad: { } load } => FollowDownload(load, crc),
            { m_webWebLoad: { } request } => FollowRequest(bundle, request),
            { m_bgId: > 0 } => AssetBundleManager.Fetch(bundle),
            _ => null,
        };
    }

    /// <summary>The CRC-32 that a bundle must have when it is opened.</summary>
    /// <param name="path">Where it comes from, if that is a file.</param>
    public static uint SumOf(hashCheck? list, string name, string path = "")
    {
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        var sum = (uint)(list?.GetEngineCrc(stored) ?? 0);
        return path.StartsWith(BaseLoader.GetPackageAssetsPath(), StringComparison.Ordinal) ? AssetBundleManager.GetLazyCRC(sum, stored) : sum;
    }

    private static async Task<Bundle?> FollowReader(EncryptResourceLoader node, uint crc)
    {
        while (!node.isDone && node.error == null)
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
        return AssetBundleManager.GetAssetBundle(request);
    }

    private static async Task<Bundle?> OpenRead(EncryptResourceLoader node, uint crc)
    {
        if (node.isDone)
            return await Bundle.OpenAsync(node.bytes!, crc);

        GameEvents.Track("asset_load_error", ("asset_name", node.assetBundleName), ("error_msg", node.error));
        return null;
    }

    private static void Open(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted)
    {
        if (isEncrypted)
            Read(list, bundle, isEncrypted, isTurnedAlone: false);
        else
            OpenFile(list, bundle, 0);
    }

    private static void OpenAtOffset(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted) =>
        OpenFile(list, bundle, AssetBundleManager.GetABOffset(AssetBundleManager.m_abBaseOffset, AssetBundleManager.m_abNameMod, name));

    private static void OpenPackaged(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted)
    {
        var isTurnedAlone = AssetBundleManager.IsSingleEncrypt(name);
        if (isEncrypted || isTurnedAlone)
            Read(list, bundle, isEncrypted: true, isTurnedAlone);
        else if (AssetBundleManager.HasOffsets)
            AssetBundleManager.loadFuncLocalPackageOffset(list, name, bundle, isManifest, isEncrypted);
        else if (AssetBundleManager.m_workparam > 0)
            Read(list, bundle, isEncrypted: false, isTurnedAlone: false);
        else
            AssetBundleManager.loadFuncLocal(list, name, bundle, isManifest, isEncrypted);
    }

    private static void Fetch(hashCheck list, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncrypted)
    {
        bundle.m_AssetBundleRequest = AssetBundleManager.Fetch(bundle);
        if (!AssetBundleManager.IsInCaching(name))
            AssetBundleManager.OnTryLoad?.Invoke(name);
    }

    /// <summary>For bundles that must be turned back into plain ones.</summary>
    private static void Read(hashCheck list, LoadedAssetBundle bundle, bool isEncrypted, bool isTurnedAlone)
    {
        var path = list.pathFunc!(bundle.Name)!;
        bundle.m_AssetBundleRequest = Decrypt(bundle, new EncryptResourceLoader(bundle.Name, path, isEncrypted, isTurnedAlone), SumOf(list, bundle.Name, path));
    }

    private static void OpenFile(hashCheck list, LoadedAssetBundle bundle, int offset)
    {
        AssetBundleManager.GetMixedRealABPath(list.pathFunc!(bundle.Name)!, out var path);
        bundle.m_AssetBundleRequest = Bundle.OpenAsync(path, offset, SumOf(list, bundle.Name, path));
    }
}
