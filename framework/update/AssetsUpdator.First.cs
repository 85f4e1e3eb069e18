using Engine;
using War.Base.Download;
using War.Script;

namespace War.Base;

// What is fetched before the game begins, and the end of the update.
public sealed partial class AssetsUpdator
{
    private const string GameFolder = "casualgame/";
    private const int MostFailures = 3;
    private const float StallTime = 15;

    /// <summary>The player doesn't want to wait.</summary>
    private bool isSkipped;

    /// <summary>Whether the player can have the installed version now. What is being fetched goes on coming, for the next start.</summary>
    internal bool CanSkip => UpdateConfig != null && !Is_RWing && !shouldInstallApk && !isSkipped && !IsReady && (installed != null || assetsUpdateInfo.IsTrue("wholepackage"));

    internal void Skip() => isSkipped = true;

    /// <summary>Fetches what the game begins with. What belongs to one mini-game comes when somebody opens it.</summary>
    private IEnumerator<Wait> FetchFirst()
    {
        var missing = FindMissing();
        for (var download = Fetch(missing); missing.Length > 0 && download.MoveNext();)
            yield return download.Current;
        if (iReportFilesFinish is 1 or 2) // it is the server's own version, and whole
            OldResVersionManager.CreateHashRemoteVirtualOfCurrentDownLoad("update", resUrl: UpdateConfig.TextOf("files_url"));
    }

    private IEnumerator<Wait> Fetch(string[] missing)
    {
        CurrStatus = Status.DownloadingPatch;
        var downloads = BeginFetching(missing);
        for (var patience = new Patience(StallTime); !downloads.IsOver && !isSkipped && !patience.IsLost(downloads.Received);)
        {
            Tell(Math.Min(downloads.Received, downloads.Total - 1)); // the end is told once
            yield return Wait.Frame;
        }

        missing = FindMissing();
        if (missing.Length == 0)
        {
            Tell(downloads.Total);
            yield break;
        }

        // The next start goes on with what has come.
        if (isSkipped)
        {
            downloads.GiveWay();
        }
        else
        {
            downloads.Cancel();
            RaiseError(ErrCode.EDownloadPatch, downloads.Error ?? "These have not come: " + string.Join(", ", missing));
        }

        for (var old = UseInstalled("download_failed"); old.MoveNext();)
            yield return old.Current;

        void Tell(long received) => OnProgress?.Invoke((int)Math.Min(received, int.MaxValue), (int)Math.Min(downloads.Total, int.MaxValue));
    }

    /// <summary>Begins to download bundles of the server's version.</summary>
    private static BundleBatch BeginFetching(string[] missing)
    {
        var information = UpdateInfo.FromJson(AssetBundleManager.serverUpdateJson ?? "") ?? new UpdateInfo();
        AssetBundleManager.InitResUrls(information.ResourceUrl?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()), information.Update_Urls);
        StartDownloadApk?.Invoke($"{GetFileVer(UpdateConfig.TextOf("files_url"))}");
        return new BundleBatch(missing, MostFailures);
    }

    public IEnumerator<Wait> OnUpdateCompleted()
    {
        Log("OnUpCompleted:");
        Track("asset_updator_end", ("consume", $"{Time.RealNow - startTime}"), ("loop_times", $"{Now.Passes}"));
        StartEvent("updateEnd", "ver=" + GetTimeMark());
        Guarded.Call(() => OnCompleted?.Invoke());
        Log("Updator:CompleteCallback");
        Now.IsReady = true;
        yield return Wait.Frame;
    }

    /// <summary>What isn't here of the version whose list counts. Files that only their list has forgotten are noted again.</summary>
    private static string[] FindMissing() => Array.FindAll(
        AssetBundleManager.GetDiffList(false) ?? [],
        static name => !name.StartsWith(GameFolder, StringComparison.Ordinal) && !AssetBundleManager.CheckCachedFile(name));
}
