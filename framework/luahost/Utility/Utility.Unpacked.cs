using Engine;
using War.Base;

namespace War.Script;

// Bundles that came in an archive join those that were downloaded one by one.
public partial class Utility
{
    private const int CheckSumColumn = 3;
    private const int LongestList = 64 << 20;

    private static Task KeepBundles(string folder)
    {
        Try(static () => BgDownloadFileMgr.GetNewCachingBasePath(), "update NewCaching"); // once, on the main thread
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

        if (new FileInfo(listPath).Length > LongestList)
            throw new InvalidDataException(listPath + " is too long for a list.");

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
        if (!FSMgr.Instance.IsFree(target) || !FSMgr.Instance.IsFree(target + DownloadData.PartEnding))
        {
            Log.Warning("==DecompressFileAsync used by other module: " + target);
            return;
        }

        if (sum == remoteSum && !File.Exists(source))
        {
            Log.Warning("==DecompressFileAsync 文件不存在:" + source);
            return;
        }

        if (sum == remoteSum)
            sum = AssetBundleManager.GetFileSum(source); // the archive's list may be right, and its file damaged
        if (sum != remoteSum)
        {
            Log.Warning($"==DecompressFileAsync CRC不一致:{name}, {sum} <=> {remoteSum}");
            return;
        }

        SafeFile.Write(target, File.ReadAllBytes(source));
        AssetBundleManager.SaveCachingHash(name);
    }
}
