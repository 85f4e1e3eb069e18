using Client;
using Engine;
using Scripting;

var options = Options.Read(args);
if (options == null)
    return args.Contains("--help") ? 0 : 2;

if (ScriptState.MissingLibrary is { } advice)
{
    Desktop.TellTrouble(Start.Title, advice);
    return 1;
}

if (Start.FindTrouble(options) is { } trouble)
{
    Desktop.TellTrouble(Start.Title, trouble);
    return 2;
}

Log.IsQuiet = !options.Logs;
if (options.Headless)
{
    using var played = new PlayedGame();
    Start.Open(options);
    played.RunFrames(options.Frames ?? 60);
    return played.Errors.Count > 0 ? 1 : 0;
}

var reading = new Thread(() => Start.ReadAhead(options));
reading.Start();
using var window = Start.TryOpenWindow();
reading.Join();
if (window == null)
    return 1;
if (!window.IsSeen && options.Frames == null && Environment.GetEnvironmentVariable("SDL_VIDEO_DRIVER") == null)
{
    Console.Error.WriteLine("There is no display to play on.");
    return 1;
}

Start.ShowIcon(window);
Start.Open(options);
Game.Run(window, options.Frames);
return options.Shot == null || Start.TrySave(window.Capture().ToPng(), options.Shot) ? 0 : 1;
