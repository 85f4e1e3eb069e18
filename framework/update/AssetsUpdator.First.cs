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
        var missing = FindMissing();
        if (missing.Length == 0)
            yield break;

        var information = UpdateInfo.FromJson(AssetBundleManager.serverUpdateJson ?? "") ?? new UpdateInfo();
        AssetBundleManager.InitResUrls(information.ResourceUrl?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()), information.Update_Urls);
        StartDownloadApk?.Invoke($"{GetFileVer(UpdateConfig.TextOf("files_url"))}");
        CurrStatus = Status.DownloadingPatch;
        var downloads = new BundleBatch(Array.FindAll(missing, static name => !AreScripts(name)), MostFailures);
        while (!downloads.IsOver)
        {
            Tell(Math.Min(downloads.Received, downloads.Total - 1)); // the end is told once
            yield return Wait.Frame;
        }

        // There is only one place for the scripts, so they come when all else is here: with them, the new version is whole.
        for (var attempt = 0; attempt < MostFailures && FindMissing() is [var last] && AreScripts(last); attempt++)
            yield return Wait.For(FetchScripts(last));
        if (FindMissing().Length == 0)
        {
            Tell(downloads.Total);
            yield break;
        }

        // The next start goes on with what has come. Until then, the last version that is whole has to do.
        RaiseError(ErrCode.EDownloadPatch, downloads.Error ?? "These have not come: " + string.Join(", ", FindMissing()));
        hashRemote = AssetBundleManager.hashRemote = null;
        yield return Wait.For(StartRoutine(FindOtherList()));
        AssetBundleManager.hashRemote = hashRemote;

        void Tell(long received) => OnProgress?.Invoke((int)Math.Min(received, int.MaxValue), (int)Math.Min(downloads.Total, int.MaxValue));
    }

    private static async Task FetchScripts(string stored)
    {
        if (AssetBundleManager.GetResUrlOffset(stored) is not { } url)
            return;

        using var load = AssetBundleManager.makeWebLoadPure(url, AssetBundleManager.CONST_MAX_TIME_OUT);
        await load.Done;
        var name = BundlePlaces.NameOfStored(stored);
        if (load.error == null && AssetBundleManager.IsAsListed(name, load.bytes))
            BundleDownloads.Keep(name, load.bytes);
        else
            AssetBundleManager.RetryTimes(stored);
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

    private static string[] FindMissing() => Array.FindAll(AssetBundleManager.GetDiffList(false) ?? [], static name => !name.StartsWith(GameFolder, StringComparison.Ordinal));

    private static bool AreScripts(string stored) => AssetBundleManager.IsEncryptType(BundlePlaces.NameOfStored(stored));
}
