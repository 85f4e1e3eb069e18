using Engine;
using War.Base;

namespace War.Script;

/// <summary>Loads sounds for one source. Only the latest counts: what comes later than a newer one is given back unheard.</summary>
internal sealed class SoundRequest
{
    private int latest;

    /// <summary>Loads the sound of a bundle, whose load is taken back if there is none.</summary>
    public static void Load(string bundle, Action<SoundClip?> callback)
    {
        if (IsMissing(bundle))
        {
            callback(null);
            return;
        }

        AssetLoader.LoadAssetAsync(bundle, null, asset =>
        {
            var clip = asset as SoundClip;
            if (clip == null)
                AssetLoader.UnloadAssetBundle(bundle);
            callback(clip);
        });
    }

    /// <param name="use">Called if the sound is still wanted when it comes; whoever uses it has to release the bundle.</param>
    public void LoadLatest(string bundle, Action<SoundClip> use)
    {
        var number = ++latest;
        Load(bundle, clip =>
        {
            if (clip == null)
                return;

            if (number == latest)
                use(clip);
            else
                AssetLoader.UnloadAssetBundle(bundle);
        });
    }

    /// <summary>Forgets what is on its way.</summary>
    public void Cancel() => latest++;

    /// <summary>Buttons would report a sound that nobody has made at each touch.</summary>
    private static bool IsMissing(string bundle)
    {
        var manifest = AssetBundleManager.AssetBundleManifestObject;
        if (manifest == null || manifest.Bundles.ContainsKey(bundle)) // before there is one, the loader lets it wait
            return false;

        if (Now.Missing.Add(bundle))
            Log.Error($"There is no sound \"{bundle}\".");
        return true;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public readonly HashSet<string> Missing = []; }
}
