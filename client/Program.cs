using System.Reflection;
using Engine;
using Scripting;
using Vesk.MiniGameBase;
using War.Base;

var options = Options.Read(args);
if (options == null)
    return 2;

if (ScriptState.MissingLibrary is { } advice)
{
    Console.Error.WriteLine(advice);
    return 1;
}

if (options.Headless)
{
    using var played = new PlayedGame();
    Start();
    played.RunFrames(options.Frames ?? 60);
    return played.Errors.Count > 0 ? 1 : 0;
}

using var window = new Window("Client");
Start();
Game.Run(window, options.Frames);
if (options.Shot != null)
    File.WriteAllBytes(options.Shot, window.Capture().ToPng());
return 0;

void Start()
{
    Folders.Package = Assets.Folder = options.Content + ".package";
    AssetBundleManager.s_IsLocalRWing = true;
    if (options.Data != null)
        Folders.Persistent = options.Data;
    if (options.Scene != null || options.Game != null)
        Assets.Folder = options.Content;
    if (options.Scene != null)
    {
        Scene.Create(Assets.Get<SceneObject>(options.Scene));
        return;
    }

    if (options.Game != null)
    {
        new GameHost(GameCard.Get(options.Game).FindEntry()).Open(options.Level);
        return;
    }

    Assembly.Load("Framework"); // so that scenes find its classes
    Scene.Files.AddRange(["start.scene", "game.scene"]);
    Scene.Load("start");
}
