using System.Text;
using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>Loads by a function that scripts may install; without one, by the host's loader.</summary>
public abstract class BraskLoadMgr<TGame> : BraskSceneSingleton<TGame, BraskLoadMgr<TGame>> where TGame : BraskGame<TGame>
{
    private Action<string, string, Action<EngineObject?>> loadFunc = static (path, _, handler) => LoadMgr.Instance.LoadAsset(path, handler);

    public void Create(Action<string, string, Action<EngineObject?>> loadFunc) => this.loadFunc = loadFunc;

    public void LoadAsset(string path, string referName, Action<EngineObject?> handler) => loadFunc(path, referName, handler);

    /// <summary>Brings a copy of the template to life, handler or not.</summary>
    public void LoadTemplate(string path, string referName, Action<SceneObject?>? handler) => LoadAsset(path, referName, asset =>
    {
        var template = LoadMgr.Check<SceneObject>(asset, path);
        var copy = template != null ? Scene.Create(template) : null;
        handler?.Invoke(copy);
    });

    public void LoadTexture2D(string path, string referName, Action<Texture?>? handler) => LoadAsset(path, referName, asset => handler?.Invoke(asset as Texture));

    public void LoadText(string path, string referName, Action<string?>? handler) => LoadAsset(path, referName, asset =>
    {
        var text = LoadMgr.Check<TextAsset>(asset, path);
        handler?.Invoke(text != null ? Encoding.UTF8.GetString(text.Bytes) : null);
    });
}
