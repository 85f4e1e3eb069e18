using System.Numerics;
using Engine;

namespace War.Base;

/// <summary>Tells the player what keeps the game from starting, and what to do. Scripts may do so too.</summary>
public static class StartTrouble
{
    private const int InFrontOfAll = 200;

    /// <summary>Whether the start-up picture is still there.</summary>
    internal static bool IsStarting => Picture != null;

    private static SceneObject? Picture => Scene.Find("StartupCanvas");

    private static State Now => Statics<State>.Now;

    private static bool IsChinese => Device.Language is Language.Chinese or Language.ChineseSimplified or Language.ChineseTraditional;

    /// <summary>Something that the game can't do without is missing or damaged.</summary>
    /// <param name="file">A bundle, or a path.</param>
    public static void TellFile(string file) => Tell(
        $"The game can't start, since \"{Path.GetFileName(file)}\" is missing or damaged.\nPlease install the game again.",
        $"游戏无法启动：文件“{Path.GetFileName(file)}”丢失或已损坏。\n请重新安装游戏。",
        file);

    /// <summary>Goes over to a scene of <see cref="Scene.Files"/>, or tells the player that it is missing or damaged.</summary>
    public static void OpenScene(string file)
    {
        var scene = Assets.Find<SceneObject>(file);
        if (scene != null && scene.Children.Count > 0) // of a damaged one, nothing is left
            Scene.Load(Path.GetFileNameWithoutExtension(file));
        else
            TellFile(file);
    }

    public static void TellNoServer() => Tell(
        "The game's servers can't be reached.\nPlease look after your connection to the internet. The game goes on by itself.",
        "无法连接游戏服务器。\n请检查网络连接，恢复后游戏会自动继续。",
        AssetBundleManager.file_url ?? "");

    /// <summary>Nothing is wrong, but the machine or a server is busy.</summary>
    internal static void TellSlow() => Tell(
        "The game takes longer to start than usual.\nIt goes on by itself.",
        "游戏启动时间较长，请稍候，\n启动会自动继续。",
        BaseLoader.GetBundlePlatformFolder(),
        isError: false);

    /// <summary>For errors that no script has caught. The player is told only if the start doesn't go on.</summary>
    public static void TellError(Exception error)
    {
        if (Picture is var picture && picture != null)
            picture.GetOrAdd<StartWatch>().Note(error.Message.Split('\n')[0]);
    }

    /// <summary>The start goes on.</summary>
    public static void Hide()
    {
        if (Now.Told == "")
            return;

        Now.Told = "";
        AssetBundleManager.ShowConfirm(false);
    }

    internal static void TellScripts(string reason) =>
        Tell($"The game can't start: {reason}\nPlease install the game again.", $"游戏无法启动：{reason}\n请重新安装游戏。", "scripts");

    /// <summary>Finds out why the bundle manager has started without a manifest.</summary>
    internal static void TellMissingManifest()
    {
        var isOnline = !AssetBundleManager.s_IsLocalRWing;
        var config = AssetBundleManager.LocalPathNoVer(AssetBundleManager.UPDATE_CONFIG, false);
        if (isOnline && AssetBundleManager.serverUpdateJson == null && string.IsNullOrEmpty(AssetBundleManager.ReadConfig(config)))
            TellFile(config);
        else if (isOnline && AssetBundleManager.hashRemote == null)
            TellNoServer();
        else if (!AssetBundleManager.isManifestDone)
            TellSlow();
        else
            TellFile(BaseLoader.GetPackageAssetsFullPath(AssetBundleManager.hashPackageAssets == null ? "files.txt" : BaseLoader.GetBundlePlatformFolder()));
    }

    private static void Tell(string english, string chinese, string place, bool isError = true)
    {
        if (Now.Told == english)
            return;

        Now.Told = english;
        var line = $"{english.Replace('\n', ' ')} ({place})";
        if (isError)
            Log.Error(line);
        else
            Log.Warning(line);
        if (Picture is var picture && picture != null)
            picture.GetOrAdd<StartWatch>(); // hides it when the game has started
        AssetBundleManager.ShowConfirm(true);
        if (AssetBundleManager.mConfirmUI == null)
            AssetBundleManager.mConfirmUI = MakePlain();
        var text = AssetBundleManager.mConfirmUI.Find<Text>(In.Children);
        if (text != null)
            text.Content = IsChinese ? chinese : english;
    }

    /// <summary>For when even the start-up picture is missing.</summary>
    private static SceneObject MakePlain()
    {
        var root = Scene.Create("ConfirmRoot");
        root.Add<Canvas>().SortingOrder = InFrontOfAll;
        root.Add<CanvasScaler>();
        var text = Scene.Create("Message", root).Add<Text>();
        text.UiRect.SizeDelta = new Vector2(600, 400);
        text.FontSize = 32;
        text.Alignment = TextAlignment.MiddleCenter;
        text.Color = Color.White;
        return root;
    }

    private sealed class State
    {
        public string Told = "";
    }
}
