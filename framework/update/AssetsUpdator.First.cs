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
        var missing = AssetBundleManager.GetDiffList(false)?.Where(static name => !IsForLater(name)).ToArray() ?? [];
        if (missing.Length == 0)
            yield break;

        var information = UpdateInfo.FromJson(AssetBundleManager.serverUpdateJson ?? "") ?? new UpdateInfo();
        AssetBundleManager.InitResUrls(information.ResourceUrl?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()), information.Update_Urls);
        StartDownloadApk?.Invoke($"{GetFileVer(UpdateConfig.TextOf("files_url"))}");
        CurrStatus = Status.DownloadingPatch;
        var downloads = new BundleBatch(missing, MostFailures);
        while (!downloads.IsOver)
        {
            yield return Wait.Frame;
            Tell(downloads.Received);
        }

        if (downloads.Error != null)
            RaiseError(ErrCode.EDownloadPatch, downloads.Error); // the game goes on trying when it needs them
        else
            Tell(downloads.Total);

        void Tell(long received) => OnProgress?.Invoke((int)Math.Min(received, int.MaxValue), (int)Math.Min(downloads.Total, int.MaxValue));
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
}
