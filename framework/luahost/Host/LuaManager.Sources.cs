using Engine;
using War.Base;

namespace War.Script;

// Which copy of the script bundle is loaded. Preferences can ask for another one than the resource lists say.
public sealed partial class LuaManager
{
    private const int EngineCrcColumn = 4;

    /// <summary>The developers' scripts for one game server come first.</summary>
    public static bool bNonLua { get => Now.TakesDevelopers; set => Now.TakesDevelopers = value; }

    /// <summary>The downloaded copy is forgotten.</summary>
    public static bool bDeleteLua { get => Now.DeletesDownloaded; set => Now.DeletesDownloaded = value; }

    /// <summary>The downloaded copy comes first.</summary>
    public static bool bCachingLua { get => Now.TakesDownloaded; set => Now.TakesDownloaded = value; }

    private static string? DownloadedCopy => AssetBundleManager.hashPersistent?.pathFunc?.Invoke(LScriptAssetBundleName);

    private IEnumerator<Wait> ChooseSource()
    {
        bNonLua = Preferences.GetInt("ServerMarkFix") == 1;
        bDeleteLua = Preferences.GetInt("ServerMarkDelete") == 1;
        bCachingLua = Preferences.GetInt("ServerMarkCaching") == 1;
        Log.Warning($"bNonLua= {bNonLua}, LScriptAssetBundleName = {LScriptAssetBundleName}, bCachingLua = {bCachingLua}");

        if (bNonLua && ScriptSignature.HasKeyFor("The server's scripts") && DownloadedCopy is { } path)
        {
            var fresh = path + ".new";
            yield return Wait.For(FetchServerMark(fresh));
            if (ScriptSignature.IsGood(fresh))
            {
                File.Move(fresh, path, overwrite: true);
                File.Move(fresh + ScriptSignature.Ending, path + ScriptSignature.Ending, overwrite: true);
                UsePersistentFiles();
            }
        }
        else if (bCachingLua)
        {
            UsePersistentFiles();
        }

        if (!bDeleteLua)
            yield break;

        Log.Warning("LuaManager删除hashPersistent中lscript缓存");
        Forget(AssetBundleManager.hashPersistent, "hash_persistent_assets");
    }

    /// <summary>Downloads the server's scripts and their signature.</summary>
    private static Task FetchServerMark(string file)
    {
        var settings = LogDebug.Instance;
        var mark = Preferences.GetText("ServerMarkSet") is { Length: > 0 } set ? set : "ServerMark";
        var name = $"ServerMark/{mark}_{LScriptAssetBundleName}.zip";
        var server = new FtpProxy(settings.GetServerMarkConfigByKey("FTP_FOLDER") ?? "", "",
            settings.GetServerMarkConfigByKey("FTP_ACCOUNT") ?? "", settings.GetServerMarkConfigByKey("FTP_PASS") ?? "");

        File.Delete(file);
        return Task.Run(() => server.Download(file, name) && server.Download(file + ScriptSignature.Ending, name + ScriptSignature.Ending));
    }

    /// <summary>Has the lists lead to the downloaded copy. It must be the one that the server offers to all, or signed.</summary>
    private static void UsePersistentFiles()
    {
        if (AssetBundleManager.hashPersistent != null && !File.Exists(DownloadedCopy))
        {
            Log.Warning($"There is no copy \"{DownloadedCopy}\". The package's own scripts are taken.");
            return;
        }

        Forget(AssetBundleManager.hashPackageAssets, "hash_package_assets");
        Forget(AssetBundleManager.hashCaching, "hash_caching_assets");
        if (AssetBundleManager.hashPersistent is not { } downloaded)
        {
            Log.Warning("AssetBundleManager.hashPersistent is null.");
            return;
        }

        var stored = AssetBundleManager.GetEncryAssetBundleName(LScriptAssetBundleName);
        var entry = (string?[]?)AssetBundleManager.hashRemote?.GetListKeyContent(stored)?.Clone();
        if (entry?.Length > EngineCrcColumn && DownloadedCopy is { } path)
        {
            if (ScriptSignature.FindFault(path) is { } fault)
                Log.Warning($"{path} only runs if it is the copy that the server offers: {fault}.");
            else
                entry[EngineCrcColumn] = "0"; // the list's checksum is another copy's
        }

        downloaded.Update(stored, entry);
    }

    private static void Forget(hashCheck? list, string desc)
    {
        if (list is null)
        {
            Log.Warning($"{desc}' hashChk is nill.");
            return;
        }

        list.Remove(LScriptAssetBundleName);
        list.Remove(LScriptAssetBundleName + ".zip");
    }

}
