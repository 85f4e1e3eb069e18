using War.Base;

namespace War.Battle;

/// <summary>One asset that an episode needs, with one reference on its bundle from the answer until the release.</summary>
/// <typeparam name="T">What kind of asset is expected.</typeparam>
internal sealed class AssetLoad<T>(Action<T?> onArrival) where T : Engine.EngineObject
{
    private string? bundle;
    private int requests;

    public LoadingState State { get; private set; }

    /// <summary>Null until it has come, and if it can't be had. What scripts set before needs no loading.</summary>
    public T? Asset { get; set; }

    public void Load(string? path)
    {
        if (State != LoadingState.Unloaded)
            return;

        if (string.IsNullOrEmpty(path) || Asset != null)
        {
            State = LoadingState.Loaded;
            return;
        }

        State = LoadingState.Loading;
        var request = ++requests;
        AssetLoader.LoadAssetAsync(path, null, found =>
        {
            if (request != requests || State != LoadingState.Loading) // nobody waits for it any more
            {
                AssetLoader.UnloadAssetBundle(path);
                return;
            }

            (bundle, State) = (path, LoadingState.Loaded);
            if (Asset == null)
                Asset = found as T;
            onArrival(Asset);
        });
    }

    public void Unload()
    {
        if (bundle != null)
            AssetLoader.UnloadAssetBundle(bundle);
        (bundle, Asset, State) = (null, null, LoadingState.Unloaded);
    }
}
