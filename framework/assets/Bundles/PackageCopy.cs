using Engine;

namespace War.Base;

/// <summary>
/// Copies bundles of the package to the downloaded ones, once for each installation, if that is switched on. The next run goes
/// on if one ends before all are copied.
/// </summary>
internal sealed class PackageCopy
{
    private const string SwitchName = "p_copy_packageasset_out";

    private HashSet<string>? targets;

    public static PackageCopy Now => Statics<PackageCopy>.Now;

    public bool IsAllowed { get; set; } = true;

    public bool IsWanted => IsAllowed && Config.IsTrue(SwitchName, false);

    /// <summary>Whether it is wanted and hasn't been done.</summary>
    public bool IsDue => Done == 0 && !BundleSettings.Now.IsDevelopment && IsWanted;

    /// <summary>1 once all have been copied.</summary>
    public int Done { get; set; }

    /// <summary>The folders to which bundles are copied.</summary>
    public HashSet<string> Targets => targets ??= [AssetBundleManager.HttpDownloadingPath + "casualgame"];

    public void ReadDone() => Done = Preferences.GetInt(SwitchName);

    /// <summary>A path, if a bundle is to be copied there.</summary>
    public string? Choose(string path) =>
        IsDue && Targets.Any(folder => path.StartsWith(folder, StringComparison.Ordinal)) ? path : null;

    public async Task CopyAll()
    {
        if (!IsDue || ResourceLists.Now is not { Package: { } package, PackageAsOffered: not null })
            return;

        var worker = BundlePlaces.Now.Reader!;
        var copies = new List<Task>();
        foreach (var name in package.GetListKeys())
            if (Choose(BgDownloadFileMgr.PathOf(name, package[name])) is { } target)
                copies.Add(worker.Read(new EncryptResourceLoader(name, package.pathFunc!(name)!, false, false) { assetBundleCachePath = target }));

        await Task.WhenAll(copies);
        if (BundlePlaces.Now.Reader != worker)
            return;

        Done = 1;
        Preferences.SetInt(SwitchName, 1);
        Log.Info("CopyPackageAssetToNewCaching has done!!!");
    }
}
