using System.Text;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>The host's loader, for code deep inside a game. What can't be had is reported, and null is handed over.</summary>
[OutlivesGame]
public sealed class LoadMgr
{
    private LoadMgr()
    {
    }

    public static LoadMgr Instance => Statics<LoadMgr>.Now;

    internal Action<string, Action<EngineObject?>>? Loader { get; set; }

    public void Create(Action<string, Action<EngineObject?>> loadFunc) => Loader = loadFunc;

    public void LoadAsset(string path, Action<EngineObject?> callback)
    {
        if (Loader != null)
        {
            Loader(path, callback);
            return;
        }

        Log.Error($"\"{path}\" can't be loaded: no loader has been handed to LoadMgr.Create.");
        callback(null);
    }

    /// <summary>Loads a template and brings a copy to life, callback or not.</summary>
    public void LoadTemplate(string path, Action<SceneObject?>? callback = null) => Load<SceneObject>(path, template =>
    {
        var copy = template != null ? Scene.Create(template) : null;
        callback?.Invoke(copy);
    });

    public void LoadTexture2D(string path, Action<Texture?>? callback = null) => Load<Texture>(path, texture => callback?.Invoke(texture));

    public void LoadText(string path, Action<string?>? callback = null) => Load<TextAsset>(path, text =>
        callback?.Invoke(text != null ? Encoding.UTF8.GetString(text.Bytes) : null));

    /// <summary>What has arrived for a path; null, which is reported, if it is nothing of that kind.</summary>
    public static T? Check<T>(EngineObject? asset, string path) where T : EngineObject
    {
        var match = asset as T;
        if (match == null)
            Log.Error($"The loader has no {typeof(T).Name} \"{path}\".");
        return match;
    }

    private void Load<T>(string path, Action<T?> callback) where T : EngineObject => LoadAsset(path, asset => callback(Check<T>(asset, path)));
}
