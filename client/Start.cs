using System.Text.RegularExpressions;
using Engine;
using Vesk.MiniGameBase;
using War.Base;
using War.Script;

namespace Client;

/// <summary>Opens what the options ask for.</summary>
internal static class Start
{
    private const float LongestStart = 3; // if it takes longer, there may be something to be read
    private const string Icon = "startup/icon.sprite"; // other content may have none

    public static string Title => AssetsUpdator.isCn() ? "一盒小游戏" : "A box of small games";

    /// <summary>What the options ask for and isn't there, in a sentence that tells what is; null if all is well.</summary>
    public static string? FindTrouble(Options options)
    {
        if (FindTroubleWithData(options) is { } trouble)
            return trouble;
        if (options.Headless && options.Shot != null)
            return "Without a window there is no picture: leave out \"--headless\" or \"--shot\".";
        if (new[] { options.Scene, options.Battle, options.Game }.Count(static asked => asked != null) > 1)
            return "Only one of \"--scene\", \"--battle\" and \"--game\" can be opened.";
        if (!Directory.Exists(options.Content))
            return !Directory.Exists(options.Content + ".package") ? $"There is no folder \"{options.Content}\" with packed content."
                : options.Scene != null ? "A released client has no single scenes." : null; // its scripts know the rest
        if (options.Scene == null && !File.Exists(Path.Combine(options.Content, "scripts", "init.lua")))
            return "The content has no \"scripts/init.lua\", with which a game begins.";
        if ((FindMissing("scene", options.Scene, "", ".template")
            ?? FindMissing("battle", options.Battle, "gamescp/battle-", "-fighters.bin")
            ?? FindMissing("game", options.Game, "casualgame/", "/game.json")) is { } missing)
            return missing;
        return options.Game != null ? FindTroubleWithLevel(options, options.Game)
            : options.Level > 1 ? "\"--level\" needs the \"--game\" that has it." : null;

        // Each of a kind has a file with its name in the middle of the path.
        string? FindMissing(string kind, string? asked, string before, string after)
        {
            if (asked == null || File.Exists(Path.Combine(options.Content, before + asked + after)))
                return null;

            var there = Directory.GetFiles(options.Content, "*", SearchOption.AllDirectories)
                .Select(path => Regex.Match(Path.GetRelativePath(options.Content, path).Replace('\\', '/'), $"^{before}([^/]+){after}$"))
                .Where(static match => match.Success)
                .Select(static match => match.Groups[1].Value)
                .Order().ToList();
            return $"There is no {kind} \"{asked}\". There are: {string.Join(", ", there)}{Spelling.Guess(asked, there)}";
        }
    }

    /// <summary>Null, and a sentence for the player, if what draws it is missing.</summary>
    public static Window? TryOpenWindow()
    {
        try
        {
            return new Window(Title);
        }
        catch (DllNotFoundException)
        {
            Console.Error.WriteLine("The library SDL3 is missing, which belongs to the client: install that anew.");
        }
        catch (InvalidOperationException error)
        {
            Desktop.TellTrouble(Title, $"{error.Message.TrimEnd('.')}. The client needs a graphics card or driver with OpenGL 3.3.");
        }

        return null;
    }

    /// <summary>
    /// Reads what is needed first. Opening a window takes as long, and doesn't use the engine otherwise: so other threads may
    /// do this meanwhile.
    /// </summary>
    public static void ReadAhead(Options options)
    {
        SetFolders(options);
        Parallel.Invoke(
            () =>
            {
                _ = Assets.Find<Sprite>(Icon);
                if (options.Scene == null)
                    _ = Assets.Find<SceneObject>(FirstSceneOf(options) + ".scene");
                _ = Font.Default.LineHeight(1); // its settings are an asset, too: only one thread may load any
            },
            () =>
            {
                var bundles = BaseLoader.GetPackageAssetsPath() + "files.txt";
                if (options.Scene == null && options.Server == "" && File.Exists(bundles))
                    AssetBundleManager.hashPackageAssets = hashCheck.Parse(AssetBundleManager.ReadLocalFile(bundles));
            },
            static () => _ = (Physics2D.Gravity, Physics3D.Gravity)); // the first use makes their worlds
    }

    public static void ShowIcon(Window window)
    {
        var icon = window.IsSeen ? Assets.Find<Sprite>(Icon) : null;
        if (icon != null)
            window.SetIcon(icon);
    }

    /// <summary>False, and a sentence on the console, if the file can't be written.</summary>
    public static bool TrySave(byte[] picture, string file)
    {
        try
        {
            File.WriteAllBytes(file, picture);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"The picture can't be saved as \"{file}\": {error.Message}");
            return false;
        }
    }

    public static void Open(Options options)
    {
        SetFolders(options);
        AssetBundleManager.s_IsLocalRWing = options.Server == "";
        AssetsUpdator.OtherServer = options.Server;
        if (options.Scene != null)
            Scene.Create(Assets.Get<SceneObject>(options.Scene + ".template"));
        else
            OpenGame(options);
    }

    private static void SetFolders(Options options)
    {
        Folders.Package = options.Content + ".package";
        if (options.Data != null)
            Folders.Persistent = options.Data;

        // The game plays from the packed bundles, single scenes from loose files.
        var folder = options.Scene == null ? Folders.Package : options.Content;
        if (Assets.Folder != folder) // setting it anew would forget what was read ahead
            Assets.Folder = folder;
    }

    private static string FirstSceneOf(Options options) => options.Server == "" ? "start" : "update";

    private static string? FindTroubleWithData(Options options)
    {
        var folder = options.Data;
        try
        {
            Directory.CreateDirectory(folder ??= Folders.Persistent);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return $"Preferences and downloads can't be kept{(folder != null ? $" in \"{folder}\"" : "")}: {error.Message}";
        }
    }

    private static string? FindTroubleWithLevel(Options options, string game)
    {
        var path = GameCard.PathOf(game);
        try
        {
            var levels = GameCard.Read(File.ReadAllText(Path.Combine(options.Content, path)), path).Levels;
            return options.Level > levels ? $"\"{game}\" has {levels} level{(levels == 1 ? "" : "s")}." : null;
        }
        catch (InvalidDataException error)
        {
            return error.Message;
        }
    }

    private static void OpenGame(Options options)
    {
        if (options.Game != null || options.Battle != null) // "init" goes there from the lobby
        {
            var asked = LuaEnvironment.LuaState!.NewTable();
            asked.Set("game", options.Game);
            asked.Set("battle", options.Battle);
            asked.Set("level", options.Level);
            LuaEnvironment.LuaState.Globals.Set("Asked", asked);
        }

        LogDebug.Instance.SetEnableLog(true, limitCount: 3000);
        if (options.Server == "")
            AssetsUpdator.UsePackage();
        var first = FirstSceneOf(options);
        var scene = Assets.Find<SceneObject>(first + ".scene");
        if (scene == null || scene.Children.Count == 0) // it is missing or damaged, and nobody needs it
        {
            RunScripts();
            return;
        }

        if (options.Server == "")
            Engine.Game.Hurry(LongestStart);
        Assets.PrefersBundles = true; // they may be newer than the package's own files, and are closed again
        Scene.Files.AddRange([first + ".scene", "game.scene"]);
        Scene.Load(first);
    }

    /// <summary>What scripts need at least, for content that has no scenes.</summary>
    private static void RunScripts()
    {
        var main = Scene.Create("Main");
        main.Add<AssetLoader>();
        main.Add<LuaEnvironment>();
        main.Add<LuaManager>();
        main.Add<MainLoop>();
        main.Add<UtilityManager>();
        main.Add<SoundEngine>();
        main.Add<War.Script.MusicController>();
        main.Add<GameSchemeMgr>();
    }
}
