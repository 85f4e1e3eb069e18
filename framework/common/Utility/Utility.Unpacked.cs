using Engine;
using War.Base;

namespace War.Script;

// Bundles that came in an archive join those that were downloaded one by one.
public partial class Utility
{
    private const int CheckSumColumn = 3;

    private static Task KeepBundles(string folder)
    {
        BgDownloadFileMgr.GetNewCachingBasePath(); // once, on the main thread
        return Worker.Run(() => Try(() => KeepAll(folder), "update NewCaching"));
    }

    private static void KeepAll(string folder)
    {
        var listPath = Path.Combine(folder, "files.txt");
        if (!File.Exists(listPath))
        {
            Log.Error("==DecompressFileAsync await UpdateNewCachingFiles files.txt not exist: " + listPath);
            return;
        }

        foreach (var (name, entry) in hashCheck.Parse(File.ReadAllText(listPath))?.list ?? [])
        {
            if (AssetBundleManager.hashRemote is not { } remote)
                return;
            Keep(folder, name, entry.ElementAtOrDefault(CheckSumColumn) ?? "", remote.GetCheckSumStr(name));
        }
    }

    private static void Keep(string folder, string name, string sum, string remoteSum)
    {
        var target = BgDownloadFileMgr.GetNewCachingDataPath(name);
        var source = PathBelow(folder, name);
        if (!FSMgr.Instance.IsFree(target))
        {
            Log.Warning("==DecompressFileAsync used by other module: " + target);
            return;
        }

        if (sum == remoteSum && !File.Exists(source))
        {
            Log.Warning("==DecompressFileAsync 文件不存在:" + source);
            return;
        }

        // The archive's list may be right and its file damaged.
        var bytes = sum == remoteSum ? File.ReadAllBytes(source) : [];
        if (sum != remoteSum || !AssetBundleManager.IsAsListed(name, bytes))
        {
            Log.Warning($"==DecompressFileAsync CRC不一致:{name}, {(sum != remoteSum ? sum : Crc32.Of(bytes))} <=> {remoteSum}");
            return;
        }

        SafeFile.Write(target, bytes);
        AssetBundleManager.SaveCachingHash(name);
    }
}
