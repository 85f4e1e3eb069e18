using Engine;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.SampleFrame02;

/// <summary>Knows where the game's files are. They all come from the host.</summary>
public sealed class ResMgr : BaseManager<ResMgr>
{
    private const string Resources = "casualgame/brainteaser/res/";
    private const string TableFolder = "casualgame/brainteaser/RunResource/Release/DB/";

    /// <summary>Hands over what lies at a path of the game's folder; null if there is nothing of the kind.</summary>
    public void LoadAsync<T>(string path, Action<T?>? callBack = null) where T : EngineObject =>
        LoadMgr.Instance.LoadAsset(PathOf<T>(path), asset => callBack?.Invoke(asset as T));

    internal static string PathOf<T>(string path)
    {
        var (folder, ending) = typeof(T) == typeof(Texture) ? (Resources, ".png")
            : typeof(T) == typeof(Sprite) ? (Resources, ".sprite")
            : typeof(T) == typeof(SoundClip) ? (Resources, ".mp3")
            : typeof(T) == typeof(TextAsset) ? (TableFolder, ".csv")
            : (Resources, ".template");
        return (folder + path + ending).ToLowerInvariant();
    }
}
