using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using ListProof = War.Base.ListProof;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Update;

/// <summary>Finds out whether a server has newer files, and fetches them. Whatever is interrupted goes on the next time.</summary>
public sealed class ResDownloader
{
    private const int SideBySide = 2;

    private readonly List<string> ended = [];
    private readonly List<(WebRequest Request, long Size)> running = [];
    private readonly List<string> downloadErrors = [];
    private readonly List<string> saveErrors = [];
    private readonly List<AssetInfo> updates = [];
    private readonly List<AssetInfo> waits = [];
    private AssetTotalInfo local = new();
    private AppInfo remoteAppInfo = new();
    private long remoteVersion;
    private string resBaseUrl = "";
    private Action<UpdateMode, string?>? checkHandler;
    private int round; // grows when all is given up

    /// <summary>Seconds without a byte after which a file is tried elsewhere.</summary>
    public float Patience { get; set; } = 10;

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

    /// <summary>In whole percent. Each file counts the same, and one under way as far as it has come.</summary>
    public int GetProgress() =>
        updates.Count == 0 ? 0 : (int)((ended.Count + running.Sum(static file => Math.Min(1f, file.Request.Received / (float)Math.Max(1, file.Size)))) * 100 / updates.Count);

    public bool IsDownloadComplete() => ended.Count == updates.Count;

    /// <param name="handler">Gets what is to be done, or why that isn't known.</param>
    public void SetCheckHandler(Action<UpdateMode, string?> handler) => checkHandler = handler;

    public void CheckUpdateMode()
    {
        var urls = UrlManager.Instance;
        if (!urls.IsCheckUpdate())
        {
            checkHandler?.Invoke(UpdateMode.None, null);
            return;
        }

        var address = urls.GetUpdateUrl(bSecondUrl: false) + PathConst.APP_INFO_FILE_NAME;
        AnalysisCenter.Instance.OnStep("AnalysisTypeGameResCompareBegin", "AnalysisParamResCompareUrl", address);
        Ask(address, urls.GetUpdateUrl(bSecondUrl: true) is { Length: > 0 } other ? other + PathConst.APP_INFO_FILE_NAME : null, CompareApp);
    }

    public void StartUpdateRes()
    {
        var info = ResourceLoad.GetLocalAppInfo();
        info.isReleaseOk = true; // or the next start would throw away what arrives now
        info.assetVersion = remoteVersion;
        ResourceLoad.SaveLocalAppInfo(info);

        AnalysisCenter.Instance.OnStep("AnalysisTypeGameResDownloadBegin", "AnalysisParamResDownloadUrl", resBaseUrl);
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
        running.ForEach(static file => file.Request.Abort());
        running.Clear();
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
            {
                checkHandler?.Invoke(UpdateMode.None, response.error);
                return;
            }

            try
            {
                use(response);
            }
            catch (Exception error) // whatever a server may send
            {
                checkHandler?.Invoke(UpdateMode.None, $"{response.Url}: {error.Message}");
            }
        }).Start();
    }

    private void CompareApp(HTTPResponse response)
    {
        var info = remoteAppInfo = Read<AppInfo>(response);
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
            Ask(resBaseUrl + PathConst.ASSET_INFO_FILE_NAME, null, CheckList);
        }
    }

    /// <summary>A page that only says hello, as those of some networks do, is no record.</summary>
    private static T Read<T>(HTTPResponse response) where T : class =>
        JsonNode.Parse(response.responseStr) is JsonObject ? Json.Read<T>(response.responseStr)! : throw new InvalidDataException("this isn't what was asked for");

    /// <summary>A client that knows the developers' key takes only what they have signed.</summary>
    private void CheckList(HTTPResponse list)
    {
        if (!ListProof.IsWanted)
        {
            CompareFiles(list);
            return;
        }

        Ask(resBaseUrl + PathConst.ASSET_PROOF_FILE_NAME, null, proof =>
        {
            if (!ListProof.AreDevelopers(list.data, proof.responseStr.Trim()))
                throw new InvalidDataException("the developers haven't signed it");
            CompareFiles(list);
        });
    }

    private void CompareFiles(HTTPResponse response)
    {
        var remote = Read<AssetTotalInfo>(response);
        var installed = ResourceLoad.GetLocalAppInfo().assetVersion;
        remoteVersion = ListProof.IsWanted ? remote.version : 0; // anybody could have written another one
        if (ListProof.IsWanted && remoteVersion < installed)
            throw new InvalidDataException($"its version {remoteVersion} is older than {installed}, which is installed");

        local = AssetBundleManager.GetLocalAssetInfo();
        CheckUpdateList(local.allAssetBundles, remote.allAssetBundles);
        CheckUpdateList(local.allLuaAsset, remote.allLuaAsset);
        CheckUpdateList(local.needReleaseAsset, remote.needReleaseAsset);
        checkHandler?.Invoke(UpdateMode.UpdateRes, null);
    }

    private void CheckUpdateList(List<AssetInfo> own, List<AssetInfo> offered)
    {
        if (offered.Exists(static file => file.bundleName == null || file.hash == null))
            throw new InvalidDataException("the list has files without a name or a sum");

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

    /// <returns>What went wrong, or null.</returns>
    private async Task<string?> Fetch(AssetInfo file)
    {
        if (FileUtils.PathInside(ResourceLoad.GetUpdateResPath(), file.bundleName) is not { } path)
            return $"\"{file.bundleName}\" leads out of the folder";

        var errors = new List<string>();
        var begun = round;
        foreach (var place in new[] { resBaseUrl, UrlManager.Instance.GetUpdateUrl(bSecondUrl: false), UrlManager.Instance.GetUpdateUrl(bSecondUrl: true) }.Where(static place => place != "").Distinct())
        {
            var (bytes, error) = await Fetch(file, place + file.bundleName);
            if (begun != round)
                return null; // nobody wants it any more
            if (bytes != null)
                return Save(file, bytes, path);

            errors.Add(error);
        }

        return string.Join('\n', errors);
    }

    private async Task<(byte[]? Bytes, string Error)> Fetch(AssetInfo file, string address)
    {
        using var request = WebRequest.Get(address);
        (request.MostBytes, request.Patience) = (Math.Min(request.MostBytes, file.fileSize), Patience);
        running.Add((request, file.fileSize));
        await request.Send();
        running.Remove((request, file.fileSize));
        return request.Error != null ? (null, $"{address} response is error : {request.Error}")
            : request.Bytes.Length != file.fileSize ? (null, $"{address} size is error : down is {request.Bytes.Length}   server is {file.fileSize}")
            : IsGenuine(request.Bytes, file) ? (request.Bytes, "")
            : (null, $"{address} isn't the file that the list tells of");
    }

    private string? Save(AssetInfo file, byte[] bytes, string path)
    {
        try
        {
            ResourceLoad.SaveFile(bytes, path);
            Record(file);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            saveErrors.Add($"record error {error.Message}, save file is error : {file.bundleName}");
            return $"{path} save is error";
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
