using Engine;
using War.Script;

namespace War.Base;

// What is fetched before the game begins, and the end of the update.
public sealed partial class AssetsUpdator
{
    private const string GameFolder = "casualgame/";
    private const int MostFailures = 3;

    /// <summary>Fetches what the game begins with. What belongs to one mini-game comes when somebody opens it.</summary>
    private IEnumerator<Wait> FetchFirst()
    {
        var list = hashRemote!;
        var missing = AssetBundleManager.GetDiffList(false)?.Where(static name => !IsForLater(name)).ToArray() ?? [];
        if (missing.Length == 0)
            yield break;

        var information = UpdateInfo.FromJson(AssetBundleManager.serverUpdateJson ?? "") ?? new UpdateInfo();
        AssetBundleManager.InitResUrls(information.ResourceUrl?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()), information.Update_Urls);
        StartDownloadApk?.Invoke($"{GetFileVer(UpdateConfig.TextOf("files_url"))}");
        CurrStatus = Status.DownloadingPatch;
        var total = missing.Sum(name => (long)list.GetSize(name));
        var downloads = new FirstDownloads(missing);
        while (!downloads.IsOver)
        {
            yield return Wait.Frame;
            Tell(Math.Min(downloads.Received, total));
        }

        if (downloads.Error != null)
            RaiseError(ErrCode.EDownloadPatch, downloads.Error); // the game goes on trying when it needs them
        else
            Tell(total);

        void Tell(long received) => OnProgress?.Invoke((int)Math.Min(received, int.MaxValue), (int)Math.Min(total, int.MaxValue));
    }

    public IEnumerator<Wait> OnUpdateCompleted()
    {
        Log("OnUpCompleted:");
        Track("asset_updator_end", ("consume", $"{Time.RealNow - startTime}"), ("loop_times", $"{loopTimes}"));
        StartEvent("updateEnd", "ver=" + GetTimeMark());
        Guarded.Call(() => OnCompleted?.Invoke());
        Log("Updator:CompleteCallback");
        Now.IsReady = true;
        yield return Wait.Frame;
    }

    private static bool IsForLater(string name) => name.StartsWith(GameFolder, StringComparison.Ordinal) || AssetBundleManager.IsEncryptType(BundlePlaces.NameOfStored(name));

    /// <summary>Downloads that run together; each that fails is begun again a few times, on the next server.</summary>
    private sealed class FirstDownloads
    {
        private readonly HashSet<string> left;
        private readonly Dictionary<string, int> failures = [];
        private long done;

        public FirstDownloads(string[] names)
        {
            left = [.. names];
            var manager = BgDownloadMgr.Instance;
            manager.RegisterDownloadFinishHandler(Finish);
            manager.RegisterDownloadCancleHandler(Finish);
            manager.RegisterDownloadErrorHandler(Fail);
            foreach (var name in names)
                manager.Request(name);
        }

        public string? Error { get; private set; }

        public bool IsOver => left.Count == 0;

        /// <summary>In bytes.</summary>
        public long Received => done + left.Sum(BgDownloadMgr.Instance.GetReceived);

        private void Finish(string name)
        {
            if (left.Remove(name))
                done += AssetBundleManager.hashRemote?.GetSize(name) ?? 0;
            EndIfOver();
        }

        private void Fail(string name, string url, int code, string description)
        {
            if (!left.Contains(name))
                return;

            failures[name] = failures.GetValueOrDefault(name) + 1;
            AssetBundleManager.RetryTimes(name);
            if (failures[name] < MostFailures)
            {
                BgDownloadMgr.Instance.Request(name);
                return;
            }

            Error = $"{url} {description}";
            left.Remove(name);
            EndIfOver();
        }

        private void EndIfOver()
        {
            if (left.Count > 0)
                return;

            BgDownloadMgr.Instance.UnRegisterDownloadFinishHandler(Finish);
            BgDownloadMgr.Instance.UnRegisterDownloadCancleHandler(Finish);
            BgDownloadMgr.Instance.UnRegisterDownloadErrorHandler(Fail);
        }
    }
}
