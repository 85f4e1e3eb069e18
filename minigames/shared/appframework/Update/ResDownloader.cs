using System.Security.Cryptography;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Update;

/// <summary>Finds out whether a server has newer files, and fetches them. Whatever is interrupted goes on the next time.</summary>
public sealed class ResDownloader
{
    private const int SideBySide = 2;

    private readonly List<string> ended = [];
    private readonly List<string> downloadErrors = [];
    private readonly List<string> saveErrors = [];
    private readonly List<AssetInfo> updates = [];
    private readonly List<AssetInfo> waits = [];
    private AssetTotalInfo remote = new();
    private AssetTotalInfo local = new();
    private AppInfo remoteAppInfo = new();
    private string resBaseUrl = "";
    private Action<UpdateMode, string?>? checkHandler;
    private int round; // grows when all is given up

    public enum UpdateMode
    {
        None,

        /// <summary>The game itself is too old.</summary>
        UpdateApp,
        UpdateRes,
    }

    /// <summary>The bytes to fetch.</summary>
    public long GetTotalUpdateSize() => updates.Sum(static file => file.fileSize);

    public string GetUpdateNotice() => remoteAppInfo.updateNotice;

    public string GetBaseUrl() => resBaseUrl;

    public bool IsDownloadError() => downloadErrors.Count + saveErrors.Count > 0;

    public IReadOnlyList<string> GetDownloadError() => downloadErrors;

    public IReadOnlyList<string> GetSaveError() => saveErrors;

    /// <summary>In whole percent.</summary>
    public int GetProgress() => updates.Count == 0 ? 0 : ended.Count * 100 / updates.Count;

    public bool IsDownloadComplete() => ended.Count == updates.Count;

    /// <param name="handler">Gets what is to be done, or why that isn't known.</param>
    public void SetCheckHandler(Action<UpdateMode, string?> handler) => checkHandler = handler;

    public void CheckUpdateMode()
    {
        var urls = UrlManager.Instance;
        if (urls.IsCheckUpdate())
            Ask(urls.GetUpdateUrl(bSecondUrl: false) + PathConst.APP_INFO_FILE_NAME, urls.GetUpdateUrl(bSecondUrl: true) + PathConst.APP_INFO_FILE_NAME, CompareApp);
        else
            checkHandler?.Invoke(UpdateMode.None, null);
    }

    public void StartUpdateRes()
    {
        var info = ResourceLoad.GetLocalAppInfo();
        info.isReleaseOk = true; // or the next start would throw away what arrives now
        ResourceLoad.SaveLocalAppInfo(info);

        var queue = new Queue<AssetInfo>(updates);
        for (var i = 0; i < SideBySide; i++)
            _ = Fetch(queue, round);
    }

    /// <summary>Notes that everything is here. As long as something is missing, the next start looks again.</summary>
    public void WriteToLocal()
    {
        var info = ResourceLoad.GetLocalAppInfo();
        if (IsDownloadError() || waits.Count > 0 || info.assetTotalHash == remoteAppInfo.assetTotalHash)
            return;

        info.assetTotalHash = remoteAppInfo.assetTotalHash;
        if (!ResourceLoad.SaveLocalAppInfo(info))
            saveErrors.Add(PathConst.APP_INFO_FILE_NAME);
    }

    public void Clear()
    {
        round++;
        resBaseUrl = "";
        ended.Clear();
        downloadErrors.Clear();
        saveErrors.Clear();
        updates.Clear();
        waits.Clear();
    }

    /// <summary>Whether bytes are what a list says they are. Without a sum, nobody knows.</summary>
    internal static bool IsGenuine(byte[] bytes, AssetInfo file)
    {
        var sum = file.hash.Length == 64 ? SHA256.HashData(bytes) : MD5.HashData(bytes);
        return bytes.Length == file.fileSize && string.Equals(Convert.ToHexString(sum), file.hash, StringComparison.OrdinalIgnoreCase);
    }

    private void Ask(string address, string? otherAddress, Action<HTTPResponse> use)
    {
        var begun = round;
        var data = new HttpData(address) { retryCount = 1 };
        if (otherAddress != null)
            data.AddCandidateUrl(otherAddress);
        new HTTPRequest(data, response =>
        {
            if (begun != round)
                return;

            if (response.error != "")
                checkHandler?.Invoke(UpdateMode.None, response.error);
            else
                use(response);
        }).Start();
    }

    private void CompareApp(HTTPResponse response)
    {
        if (Json.Read<AppInfo>(response.responseStr) is not { } info)
        {
            checkHandler?.Invoke(UpdateMode.None, $"{response.Url} can't be read");
            return;
        }

        remoteAppInfo = info;
        var own = ResourceLoad.GetLocalAppInfo();
        if (info.appVersion != own.appVersion)
        {
            checkHandler?.Invoke(UpdateMode.UpdateApp, null);
        }
        else if (info.assetTotalHash == own.assetTotalHash)
        {
            checkHandler?.Invoke(UpdateMode.None, null);
        }
        else
        {
            resBaseUrl = response.Url[..response.Url.LastIndexOf(PathConst.APP_INFO_FILE_NAME, StringComparison.Ordinal)];
            Ask(resBaseUrl + PathConst.ASSET_INFO_FILE_NAME, null, CompareFiles);
        }
    }

    private void CompareFiles(HTTPResponse response)
    {
        if (Json.Read<AssetTotalInfo>(response.responseStr) is not { } list)
        {
            checkHandler?.Invoke(UpdateMode.None, $"{response.Url} can't be read");
            return;
        }

        remote = list;
        local = AssetBundleManager.GetLocalAssetInfo();
        CheckUpdateList(local.allAssetBundles, remote.allAssetBundles);
        CheckUpdateList(local.allLuaAsset, remote.allLuaAsset);
        CheckUpdateList(local.needReleaseAsset, remote.needReleaseAsset);
        checkHandler?.Invoke(UpdateMode.UpdateRes, null);
    }

    private void CheckUpdateList(List<AssetInfo> own, List<AssetInfo> offered)
    {
        var level = ResourceLoad.GetResourceLevel();
        foreach (var file in offered)
            if (own.Find(known => known.bundleName == file.bundleName)?.hash != file.hash)
                (level < file.level ? waits : updates).Add(file);
        own.RemoveAll(known => !offered.Exists(file => file.bundleName == known.bundleName));
    }

    private async Task Fetch(Queue<AssetInfo> queue, int begun)
    {
        while (begun == round && queue.TryDequeue(out var file))
        {
            var error = await Fetch(file);
            if (begun != round)
                return;

            if (error != null)
            {
                Log.Warning(error);
                downloadErrors.Add(error);
            }

            ended.Add(file.bundleName);
        }
    }

    private async Task<string?> Fetch(AssetInfo file)
    {
        var address = resBaseUrl + file.bundleName;
        if (FileUtils.PathInside(ResourceLoad.GetUpdateResPath(), file.bundleName) is not { } path)
            return $"\"{file.bundleName}\" leads out of the folder";

        using var request = WebRequest.Get(address);
        request.MostBytes = file.fileSize;
        await request.Send();
        if (request.Error != null)
            return $"{address} response is error : {request.Error}";
        if (!IsGenuine(request.Bytes, file))
            return $"{address} isn't the file that the list tells of";

        try
        {
            ResourceLoad.SaveFile(request.Bytes, path);
            Record(file);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            saveErrors.Add($"record error {error.Message}, save file is error : {file.bundleName}");
            return $"{address} save is error";
        }
    }

    /// <summary>So that it isn't fetched again, whatever happens to the others.</summary>
    private void Record(AssetInfo file)
    {
        var list = local.ListOf(file.bundleName);
        list.RemoveAll(known => known.bundleName == file.bundleName);
        list.Add(file);
        ResourceLoad.SaveJson(local, Path.Combine(ResourceLoad.GetUpdateResPath(), PathConst.ASSET_INFO_FILE_NAME));
    }
}
