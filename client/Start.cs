using Engine;
using Vesk.MiniGameBase;
using War.Base;

namespace Client;

/// <summary>Opens what the options ask for.</summary>
internal static class Start
{
    public static void Open(Options options)
    {
        Folders.Package = options.Content + ".package";
        AssetBundleManager.s_IsLocalRWing = true;
        if (options.Data != null)
            Folders.Persistent = options.Data;

        // The game plays from the packed bundles, single templates from loose files.
        Assets.Folder = options.Scene == null && options.Game == null ? Folders.Package : options.Content;
        if (options.Scene != null)
            Scene.Create(Assets.Get<SceneObject>(options.Scene));
        else if (options.Game != null)
            new GameHost(GameCard.Get(options.Game).FindEntry()).Open(options.Level);
        else
            OpenGame(options.Battle);
    }

    private static void OpenGame(string? battle)
    {
        if (battle != null)
            Config.SetConfig("battle", battle);
        LogDebug.Instance.SetEnableLog(true, limitCount: 3000);
        Scene.Files.AddRange(["start.scene", "game.scene"]);
        Scene.Load("start");
    }
}
