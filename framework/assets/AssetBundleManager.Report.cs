using Engine;
using War.Common;

namespace War.Base;

// What the bundles are doing, written into the log when somebody taps a hidden sequence.
public sealed partial class AssetBundleManager
{
    private static readonly DebugSecret secret = new([.. BuildSettings.Get("DebugTaps").Select(static digit => digit - '0')]);

    private static void ReportOnRequest()
    {
        if (!secret.Check())
            return;

        secret.Reset();
        Report("******************m_BundleToLoading", "Loading", loading);
        Report("******************m_BundleToCallback", "Callback", asked.Select(GetLoadState).OfType<LoadedAssetBundle>());
        foreach (var (name, queue) in waiting.Where(static entry => entry.Value.Count > 0))
            Log.Info($"m_abCallbackDic:{name} cbs:{queue.Count}");
        foreach (var bundle in loadedBundles.Values.Where(static bundle => bundle.m_ReferencedCount != 0))
        {
            var missing = (dependencies.GetValueOrDefault(bundle.Name) ?? []).Select(GetLoadState).OfType<LoadedAssetBundle>().Where(static other => !other.IsResValid);
            Log.Info($"la:-{bundle.Name},rc:{bundle.m_ReferencedCount},IsResValid:{bundle.IsResValid}"
                + string.Concat(missing.Select(static other => $"--{other.Name},rc:{other.m_ReferencedCount},IsResValid:{other.IsResValid}")));
        }

        FSMgr.Instance.Print();
        Log.Info($"GetAvailMemory:{GetAvailMemory()} -- {released.Count}");
        Log.Info("***** dump done ******");
    }

    private static void Report(string title, string kind, IEnumerable<LoadedAssetBundle> bundles)
    {
        Log.Info(title + bundles.Count());
        foreach (var bundle in bundles)
            Log.Info($"{kind}-{bundle.Name},IsResValid:{bundle.IsResValid},:rc:{bundle.m_ReferencedCount},IsIdle:{bundle.IsIdle}");
    }
}
