using Engine;

namespace War.Base;

/// <summary>Reads the resource lists at the start. Those that somebody has set before stay.</summary>
internal static class ListReader
{
    private const string ListName = "files.txt";
    private const string NewListName = "files2.txt";
    private const int PackageTimeLimit = 5;

    private static ResourceLists Lists => ResourceLists.Now;

    /// <summary>Reads all lists. If the server's can't be had, there are none.</summary>
    public static IEnumerator<Wait> ReadAll(string? fileUrl)
    {
        var (settings, servers) = (BundleSettings.Now, BundleServers.Now);
        if (!string.IsNullOrEmpty(fileUrl) && !settings.IsWithoutServers && Lists.Remote == null)
        {
            var address = fileUrl.Replace(ListName, NewListName);
            string? text = null;
            for (var download = BundleStart.Download("update_file", address, static _ => null, got => text = got); download.MoveNext();)
                yield return download.Current;
            if (text == null)
                yield break;

            Lists.Remote = hashCheck.Parse(text, servers.ListKey, servers.ChannelListKey);
        }

        Lists.Persistent ??= Read(AssetBundleManager.BaseDownloadingPath + ListName);
        for (var package = ReadPackage(); package.MoveNext();)
            yield return package.Current;
        if (PackageCopy.Now.IsWanted)
            for (var package = ReadPackageAsOffered(null); package.MoveNext();)
                yield return package.Current;

        settings.IsLocal = Lists.OffersOnlyPackage;
        ReadCaching();
        Complete();
    }

    public static IEnumerator<Wait> ReadPackage()
    {
        if (Lists.Package == null)
        {
            using var load = new WebLoad(BaseLoader.GetPackageAssetsPath() + ListName, PackageTimeLimit);
            yield return Wait.For(load.Done);
            if (load.error != null)
                Log.Error($"Download fileUrl list {load.url} failed! error_info:{load.error}");
            Lists.Package = hashCheck.Parse(load.text);
        }

        LogHelpBase.Instance.Log("ABM:hashPackageAssets");
        if (Lists.Package is not { } package)
            yield break;

        package.name = "hashPackageAssets";
        package.pathFunc = name => AssetBundleManager.GetEncryPath(
            AssetBundleManager.BaseInternalPath + MapFileInfo.GetFileKey(AssetBundleManager.GetEncryAssetBundleName(name), package), false, name);
        package.loadFunc = BundleSources.Now.Package;
    }

    /// <param name="take">Gets the text of the list, if there is one.</param>
    public static IEnumerator<Wait> ReadPackageAsOffered(Action<string>? take)
    {
        if (Lists.PackageAsOffered != null)
            yield break;

        using var load = new WebLoad(BaseLoader.GetPackageAssetsPath() + NewListName, PackageTimeLimit);
        yield return Wait.For(load.Done);
        if (load.error != null)
            Log.Error($"Download fileUrl list {load.url} failed!");
        Lists.PackageAsOffered = hashCheck.Parse(load.text);
        if (Lists.PackageAsOffered != null)
            take?.Invoke(load.text);
    }

    public static hashCheck ReadCaching()
    {
        var caching = Lists.Caching ??= Read(AssetBundleManager.HttpDownloadingPath + AssetBundleManager.HashCachingPath);
        caching.name = "hashCaching";
        caching.pathFunc = BgDownloadFileMgr.GetNewCachingDataPath;
        caching.loadFunc = BundleSources.Now.Local;
        return caching;
    }

    /// <summary>Says of the other lists where their bundles lie, and in which order all are asked.</summary>
    public static void Complete()
    {
        if (Lists.Remote is { } remote && !BundleSettings.Now.IsLocal && remote.name != OldResVersionManager.ListName)
        {
            remote.name = "hashRemote";
            remote.pathFunc = static name => AssetBundleManager.GetResUrlOffset(AssetBundleManager.GetEncryAssetBundleName(name));
            remote.loadFunc = BundleSources.Now.Server;
        }

        if (Lists.Persistent is { } persistent)
        {
            persistent.name = "hashPersistent";
            persistent.pathFunc = static name => AssetBundleManager.GetEncryPath(AssetBundleManager.BaseDownloadingPath + name, false, name);
            persistent.loadFunc = BundleSources.Now.Local;
        }

        Lists.Order = [.. new[] { Lists.Caching, Lists.Package, Lists.Persistent, Lists.Remote }.OfType<hashCheck>().Distinct()];
    }

    private static hashCheck Read(string path)
    {
        var list = hashCheck.Parse(BundleFiles.ReadText(path)) ?? new hashCheck();
        list.isDirty = false;
        return list;
    }
}
