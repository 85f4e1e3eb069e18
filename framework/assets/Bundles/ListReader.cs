using Engine;

namespace War.Base;

/// <summary>Reads the resource lists at the start. Those that somebody has set before stay.</summary>
internal static class ListReader
{
    private const string ListName = "files.txt";
    private const string NewListName = "files2.txt";
    private const int PackageTimeLimit = 5;

    /// <summary>Reads all lists. If the server's can't be had, there are none.</summary>
    public static IEnumerator<Wait> ReadAll(ResourceLists lists, string? fileUrl)
    {
        if (!string.IsNullOrEmpty(fileUrl) && !AssetBundleManager.s_IsLocalRWing && lists.Remote == null)
        {
            var address = fileUrl.Replace(ListName, NewListName);
            string? text = null;
            for (var download = BundleStart.Download("update_file", address, static _ => null, got => text = got); download.MoveNext();)
                yield return download.Current;
            if (text == null)
                yield break;

            lists.Remote = hashCheck.Parse(text, AssetBundleManager.res_key, AssetBundleManager.ch_res_key);
        }

        lists.Persistent ??= Read(AssetBundleManager.BaseDownloadingPath + ListName);
        for (var package = AssetBundleManager.InitHashPackageCheck(); package.MoveNext();)
            yield return package.Current;
        if (PackageCopy.IsWanted)
            for (var package = AssetBundleManager.InitHashPackageCheckFiles2(null); package.MoveNext();)
                yield return package.Current;

        AssetBundleManager.isLocal = lists.OffersOnlyPackage;
        AssetBundleManager.InitHashCachingCheck();
        AssetBundleManager.InitHashCheck();
    }

    public static IEnumerator<Wait> ReadPackage(ResourceLists lists)
    {
        if (lists.Package == null)
        {
            using var load = new WebLoad(BaseLoader.GetPackageAssetsPath() + ListName, PackageTimeLimit);
            yield return Wait.For(load.Done);
            if (load.error != null)
                Log.Error($"Download fileUrl list {load.url} failed! error_info:{load.error}");
            lists.Package = hashCheck.Parse(load.text);
        }

        LogHelpBase.Instance.Log("ABM:hashPackageAssets");
        if (lists.Package is not { } package)
            yield break;

        package.name = "hashPackageAssets";
        package.pathFunc = name => AssetBundleManager.GetEncryPath(
            AssetBundleManager.BaseInternalPath + MapFileInfo.GetFileKey(AssetBundleManager.GetEncryAssetBundleName(name), package), false, name);
        package.loadFunc = AssetBundleManager.loadFuncLocalPackage;
    }

    /// <param name="take">Gets the text of the list, if there is one.</param>
    public static IEnumerator<Wait> ReadPackageAsOffered(ResourceLists lists, Action<string>? take)
    {
        if (lists.PackageAsOffered != null)
            yield break;

        using var load = new WebLoad(BaseLoader.GetPackageAssetsPath() + NewListName, PackageTimeLimit);
        yield return Wait.For(load.Done);
        if (load.error != null)
            Log.Error($"Download fileUrl list {load.url} failed!");
        lists.PackageAsOffered = hashCheck.Parse(load.text);
        if (lists.PackageAsOffered != null)
            take?.Invoke(load.text);
    }

    public static hashCheck ReadCaching(ResourceLists lists)
    {
        var caching = lists.Caching ??= Read(AssetBundleManager.HttpDownloadingPath + AssetBundleManager.HashCachingPath);
        caching.name = "hashCaching";
        caching.pathFunc = BgDownloadFileMgr.GetNewCachingDataPath;
        caching.loadFunc = AssetBundleManager.loadFuncLocal;
        return caching;
    }

    /// <summary>Says of the other lists where their bundles lie, and in which order all are asked.</summary>
    public static void Complete(ResourceLists lists)
    {
        if (lists.Remote is { } remote && !AssetBundleManager.isLocal && remote.name != OldResVersionManager.ListName)
        {
            remote.name = "hashRemote";
            remote.pathFunc = static name => AssetBundleManager.GetResUrlOffset(AssetBundleManager.GetEncryAssetBundleName(name));
            remote.loadFunc = AssetBundleManager.remoteLoadFunc;
        }

        if (lists.Persistent is { } persistent)
        {
            persistent.name = "hashPersistent";
            persistent.pathFunc = static name => AssetBundleManager.GetEncryPath(AssetBundleManager.BaseDownloadingPath + name, false, name);
            persistent.loadFunc = AssetBundleManager.loadFuncLocal;
        }

        lists.Order = [.. new[] { lists.Caching, lists.Package, lists.Persistent, lists.Remote }.OfType<hashCheck>().Distinct()];
    }

    private static hashCheck Read(string path)
    {
        var list = hashCheck.Parse(AssetBundleManager.ReadLocalFile(path)) ?? new hashCheck();
        list.isDirty = false;
        return list;
    }
}
