using Engine;

namespace War.Base;

/// <summary>The resource lists: one for each place where bundles lie. Any thread may ask them.</summary>
internal sealed class ResourceLists
{
    private hashCheck? remote;
    private hashCheck? package;
    private hashCheck? persistent;
    private hashCheck? caching;

    public static ResourceLists Now => Statics<ResourceLists>.Now;

    /// <summary>That of the server, or of the older version that takes its place. What it names is what this client plays with.</summary>
    public hashCheck? Remote
    {
        get => remote;
        set => Exchange(ref remote, value);
    }

    public hashCheck? Package
    {
        get => package;
        set => Exchange(ref package, value);
    }

    /// <summary>The package's list in the server's form.</summary>
    public hashCheck? PackageAsOffered { get; set; }

    /// <summary>What was downloaded bundle by bundle.</summary>
    public hashCheck? Persistent
    {
        get => persistent;
        set => Exchange(ref persistent, value);
    }

    /// <summary>The background downloads.</summary>
    public hashCheck? Caching
    {
        get => caching;
        set => Exchange(ref caching, value);
    }

    /// <summary>The bytes of bundles with all that they depend on, as far as somebody has asked.</summary>
    public Dictionary<string, int> Sizes { get; set; } = [];

    /// <summary>The lists in the order in which a bundle is looked for.</summary>
    public List<hashCheck> Order { get; set; } = [];

    /// <summary>The server's list is the package's own: there is nothing to download.</summary>
    public bool OffersOnlyPackage => remote is not null && ReferenceEquals(remote, package);

    /// <summary>Whether what stands in a list has to be downloaded.</summary>
    public bool IsServers(hashCheck? list) => list is not null && ReferenceEquals(list, remote) && !OffersOnlyPackage;

    /// <summary>The list of the place from which a bundle is to be loaded: the first that has the server's version of it.</summary>
    public hashCheck? Find(string name)
    {
        if (BundleSettings.Now.IsWithoutServers)
            return package;

        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        var sum = remote?.GetCheckSum(stored) ?? 0;
        if (sum == 0)
            return null;

        foreach (var list in Order)
            if (!IsServers(list) && list.GetCheckSum(stored) == sum)
                return list;
        return remote;
    }

    /// <summary>Whether the server has a bundle.</summary>
    public bool IsOffered(string name) => remote?.GetListKeyContent(AssetBundleManager.GetEncryAssetBundleName(name)) != null;

    /// <summary>The bundles that are still to be downloaded, the last of the list first.</summary>
    /// <param name="withLanguages">Whether those for other languages count too.</param>
    public string[]? FindMissing(bool withLanguages)
    {
        if (remote == null)
            return null;

        var left = remote.langkey2mark == null || withLanguages
            ? []
            : remote.langkey2mark.Values.SelectMany(static marks => marks)
                .SelectMany(mark => remote.langmark2list?.GetValueOrDefault(mark) ?? []).ToHashSet();
        return [.. remote.GetListKeys().Where(name => !left.Contains(name) && !AssetBundleManager.IsLocalFile(BundlePlaces.NameOfStored(name))).Reverse()];
    }

    /// <summary>The bytes of a bundle with all that it depends on; 0 before the start is over.</summary>
    public int SizeOf(string name)
    {
        if (Sizes.TryGetValue(name, out var known))
            return known;

        var manifest = BundleSettings.Now.Manifest;
        if (remote == null || manifest == null)
            return 0;

        return Sizes[name] = remote.GetSize(name) + manifest.Dependencies(name).Sum(remote.GetSize);
    }

    /// <summary>Notes in a list that the server's version of a bundle has been kept.</summary>
    public void NoteKept(hashCheck? list, string name)
    {
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        list?.Update(stored, remote?.GetListKeyContent(stored));
    }

    /// <summary>Notes that a bundle has been saved where those lie that were downloaded one by one.</summary>
    public void NoteSaved(string name)
    {
        if (AssetBundleManager.GetHashCheck(name) is not { } list || !ReferenceEquals(list, persistent))
            NoteKept(persistent, name);
    }

    /// <summary>Writes the list of the background downloads, if it has changed.</summary>
    public void SaveCaching() => BundleFiles.Save(caching, AssetBundleManager.HttpDownloadingPath + AssetBundleManager.HashCachingPath, static list => list.ToJson());

    /// <summary>Whether bytes are the server's version of a bundle, as it is stored.</summary>
    public bool IsAsListed(string name, byte[] bytes)
    {
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        return remote is { } list && list.GetSize(stored) == bytes.Length && list.GetCheckSum(stored) == Crc32.Of(bytes)
            && list.IsSigned(stored, list.Sums != null ? ListProof.SumOf(bytes) : null);
    }

    /// <summary>Whether a background download is what the server's list says. If not, it is forgotten and deleted.</summary>
    public bool CheckCachedFile(string name)
    {
        if (remote is not { } offered || caching is not { } cached)
            return false;

        var path = BgDownloadFileMgr.GetNewCachingDataPath(name);
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        try
        {
            if (File.Exists(path))
            {
                var sum = BundleFiles.SumOf(path, out var length);
                if (length == offered.GetSize(stored) && sum == offered.GetCheckSum(stored))
                    return cached.Update(stored, offered.GetListKeyContent(stored));

                Log.Error($"CheckHash:{name} check crc error- {offered.GetCheckSum(stored)} | {sum}");
                File.Delete(path);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning("CheckHash FS: " + error.Message);
        }

        if (cached.GetCheckSum(stored) == offered.GetCheckSum(stored)) // another version of it may be here
            cached.Remove(stored);
        return false;
    }

    public void Clear()
    {
        remote = package = persistent = caching = PackageAsOffered = null;
        Order = [];
        Sizes.Clear();
    }

    private void Exchange(ref hashCheck? place, hashCheck? list)
    {
        var old = place;
        place = list;
        if (old is not null && !ReferenceEquals(old, package) && !ReferenceEquals(old, remote))
            Order = [.. Order.Where(other => !ReferenceEquals(other, old))];
        if (list is not null && !Order.Contains(list))
            Order = [.. Order, list];
    }
}
