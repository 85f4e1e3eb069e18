using Engine;
using War.Common;

namespace War.Base;

/// <summary>Writes into the log what the bundles are doing, when somebody taps a hidden sequence.</summary>
internal sealed class BundleReport
{
    private readonly DebugSecret secret = new([.. BuildSettings.Get("DebugTaps").Select(static digit => digit - '0')]);

    public static BundleReport Now => Statics<BundleReport>.Now;

    public void TellOnRequest()
    {
        if (!secret.Check())
            return;

        secret.Reset();
        TellAll();
    }

    private static void TellAll() // apart, or each frame would make room for what these functions see
    {
        var (loaded, requests) = (LoadedBundles.Now, BundleRequests.Now);
        Tell("******************m_BundleToLoading", "Loading", loaded.Loading);
        Tell("******************m_BundleToCallback", "Callback", requests.Waiting.Select(entry => loaded.StateOf(entry.Name)).OfType<LoadedAssetBundle>());
        foreach (var (name, count) in requests.Waiting)
            Log.Info($"m_abCallbackDic:{name} cbs:{count}");
        foreach (var bundle in loaded.All.Values.Where(static bundle => bundle.m_ReferencedCount != 0))
        {
            var missing = loaded.Needs.KnownOf(bundle.Name).Select(loaded.StateOf).OfType<LoadedAssetBundle>().Where(static other => !other.IsResValid);
            Log.Info($"la:-{bundle.Name},rc:{bundle.m_ReferencedCount},IsResValid:{bundle.IsResValid}"
                + string.Concat(missing.Select(static other => $"--{other.Name},rc:{other.m_ReferencedCount},IsResValid:{other.IsResValid}")));
        }

        FSMgr.Instance.Print();
        Log.Info($"GetAvailMemory:{Device.FreeMemory} -- {ReleasedBundles.Now.Count}");
        Log.Info("***** dump done ******");
    }

    private static void Tell(string title, string kind, IEnumerable<LoadedAssetBundle> bundles)
    {
        Log.Info(title + bundles.Count());
        foreach (var bundle in bundles)
            Log.Info($"{kind}-{bundle.Name},IsResValid:{bundle.IsResValid},:rc:{bundle.m_ReferencedCount},IsIdle:{bundle.IsIdle}");
    }
}
