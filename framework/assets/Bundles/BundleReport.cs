using Engine;
using War.Common;

namespace War.Base;

/// <summary>Writes into the log what the bundles are doing, when somebody taps a hidden sequence.</summary>
internal sealed class BundleReport
{
    private readonly DebugSecret secret = new([.. BuildSettings.Get("DebugTaps").Select(static digit => digit - '0')]);

    public void TellOnRequest(LoadedBundles loaded, BundleRequests requests, ReleasedBundles released)
    {
        if (!secret.Check())
            return;

        secret.Reset();
        Tell("******************m_BundleToLoading", "Loading", loaded.Loading);
        Tell("******************m_BundleToCallback", "Callback", requests.Waiting.Select(static entry => AssetBundleManager.GetLoadState(entry.Name)).OfType<LoadedAssetBundle>());
        foreach (var (name, count) in requests.Waiting)
            Log.Info($"m_abCallbackDic:{name} cbs:{count}");
        foreach (var bundle in loaded.All.Values.Where(static bundle => bundle.m_ReferencedCount != 0))
        {
            var missing = loaded.Needs.KnownOf(bundle.Name).Select(AssetBundleManager.GetLoadState).OfType<LoadedAssetBundle>().Where(static other => !other.IsResValid);
            Log.Info($"la:-{bundle.Name},rc:{bundle.m_ReferencedCount},IsResValid:{bundle.IsResValid}"
                + string.Concat(missing.Select(static other => $"--{other.Name},rc:{other.m_ReferencedCount},IsResValid:{other.IsResValid}")));
        }

        FSMgr.Instance.Print();
        Log.Info($"GetAvailMemory:{AssetBundleManager.GetAvailMemory()} -- {released.Count}");
        Log.Info("***** dump done ******");
    }

    private static void Tell(string title, string kind, IEnumerable<LoadedAssetBundle> bundles)
    {
        Log.Info(title + bundles.Count());
        foreach (var bundle in bundles)
            Log.Info($"{kind}-{bundle.Name},IsResValid:{bundle.IsResValid},:rc:{bundle.m_ReferencedCount},IsIdle:{bundle.IsIdle}");
    }
}
