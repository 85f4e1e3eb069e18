using Engine;
using War.Script;

namespace War.Base;

/// <summary>A version that is being noted.</summary>
public sealed class SaveHashFileParam
{
    public int currentResVersion;
    public string tag = "";
    public bool isBgDownNewResVersion;
    public string remoteFileUrl = "";
    public Dictionary<string, string?[]>? newReslist;
    public hashCheck? CHashCheck;
    public string savePath = "";
    public Action<SaveHashFileParam>? completeAction;
    public Action? completeForLuaAction;
}

// How versions are noted.
public static partial class OldResVersionManager
{
    public static void BeginUseNewResList() => newReslistTmp?.Clear();

    public static void AddNewResList(Dictionary<string, string?[]>? newReslistAdd)
    {
        newReslistTmp ??= [];
        foreach (var (name, entry) in newReslistAdd ?? [])
            newReslistTmp[name] = entry;
    }

    public static void EndUseNewResList() => newReslistTmp?.Clear();

    public static Dictionary<string, string?[]> DeepCopyDictionary(Dictionary<string, string?[]> original) =>
        original.ToDictionary(static entry => entry.Key, static entry => (string?[])entry.Value.Clone());

    /// <summary>Notes the present version, beside the frame.</summary>
    /// <param name="resUrl">The address of its list; "" for that of the server.</param>
    public static void CreateHashRemoteVirtualOfCurrentDownLoad(
        string tag = "",
        bool isBgDownNewResVersion = false,
        string resUrl = "",
        Dictionary<string, string?[]>? newReslist = null,
        bool useNewReslist = false,
        Action? completeForLuaAction = null)
    {
        if (!isSaveHashRemoteVirtual)
            return;

        if (string.IsNullOrEmpty(resUrl))
            resUrl = AssetBundleManager.file_url ?? "";
        var version = isBgDownNewResVersion || !isUsePackageAssets ? GetResVerByRemoteFileUrl(resUrl) : packageLocalFilesVer;
        if (version == 0)
            Log.Info("UseOldResVersion: CreateHashRemoteVirtual 解析到无效的 ResVersion， remoteFileUrl：" + resUrl);
        SaveHashFileTxtByThread(PathOf(version), newReslist, useNewReslist, version, tag, isBgDownNewResVersion, resUrl, SaveHashFileTxtComplete, completeForLuaAction);
    }

    public static void SaveHashFileTxtByThread(
        string hashFileSavePath,
        Dictionary<string, string?[]>? newReslist,
        bool useNewReslist,
        int currentResVersion,
        string tag,
        bool isBgDownNewResVersion,
        string remoteFileUrl,
        Action<SaveHashFileParam>? completeAction,
        Action? completeForLuaAction)
    {
        if (string.IsNullOrEmpty(hashFileSavePath) || completeAction == null)
            return;

        var entries = useNewReslist ? newReslistTmp : newReslist;
        _ = Save(new SaveHashFileParam
        {
            currentResVersion = currentResVersion,
            tag = tag,
            isBgDownNewResVersion = isBgDownNewResVersion,
            remoteFileUrl = remoteFileUrl,
            newReslist = entries != null ? DeepCopyDictionary(entries) : null,
            savePath = hashFileSavePath,
            completeAction = completeAction,
            completeForLuaAction = completeForLuaAction,
        });
    }

    public static void SaveHashFileTxtBy(string savePath, hashCheck? hashFile, int resVersion, string tag)
    {
        if (hashFile != null && Write(savePath, hashFile))
            Remember(resVersion, tag);
    }

    /// <summary>The server's list, with the place of each file as it is now.</summary>
    /// <param name="newReslist">Entries of bundles that were downloaded ahead; they count more than the server's.</param>
    public static hashCheck CreateHashRemoteFileVirtual(Dictionary<string, string?[]>? newReslist = null)
    {
        var remote = AssetBundleManager.hashRemote!;
        var noted = new hashCheck
        {
            list = [],
            key2mark = remote.key2mark,
            mark2list = remote.mark2list,
            langkey2mark = remote.langkey2mark,
            langmark2list = remote.langmark2list,
        };
        foreach (var (name, entry) in remote.Copy())
            noted.list[name] = WithType(entry, GetPathTypeBy(name));
        foreach (var (name, entry) in newReslist ?? [])
            noted.list[name] = WithType(entry, FILE_PATH_TYPE.NEW_CACHING);
        return noted;
    }

    private static async Task Save(SaveHashFileParam param)
    {
        var isSaved = await Worker.Run(() =>
        {
            param.CHashCheck = CreateHashRemoteFileVirtual(param.newReslist);
            return Write(param.savePath, param.CHashCheck);
        });
        if (!isSaved)
            return;

        Guarded.Call(param.completeAction, param);
        Guarded.Call(param.completeForLuaAction);
    }

    private static bool Write(string path, hashCheck list)
    {
        try
        {
            AssetBundleManager.SaveFile(path, list.ToBytes(), "");
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, path);
            return false;
        }
    }

    private static void SaveHashFileTxtComplete(SaveHashFileParam param)
    {
        Remember(param.currentResVersion, param.tag);
        AssetBundleManager.TrackEvent("old_res_version__create_hash_remote_virtual", new()
        {
            ["tag"] = param.tag,
            ["isBgDownNewResVersion"] = param.isBgDownNewResVersion,
            ["remoteFileUrl"] = param.remoteFileUrl,
            ["resVersion"] = param.currentResVersion,
            ["packageLocalFilesVer"] = packageLocalFilesVer,
            ["isUsedOldResVersion"] = IS_OLD_RES_VERSION,
            ["useOldResTag"] = openTag,
            ["isUsePackageAssets"] = isUsePackageAssets,
            ["isWholepackage"] = isWholepackage,
        });
    }

    private static void Remember(int version, string tag)
    {
        Preferences.SetInt(tag == PreloadTag ? PreloadedName : NewestName, version);
        Log.Info("UseOldResVersion: SaveHashFile 模拟hash存储成功 resVersion：" + version);
    }
}
