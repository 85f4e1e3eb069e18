using System.Reflection;
using Engine;
using War.Script;

namespace Vesk.MiniGameBase;

/// <summary>What the host knows of a mini-game before it opens it: the file game.json in the game's folder.</summary>
public sealed class GameCard
{
    public string Title = "";

    /// <summary>The title in other languages, as in <c>{ "zh": "解开绳结" }</c>.</summary>
    public Dictionary<string, string> Titles = [];

    /// <summary>The path of the sprite with which the game is offered.</summary>
    public string Picture = "";

    /// <summary>Where the lobby offers it: aim, build, think, run, draw, untangle, rescue or grow.</summary>
    public string Kind = "think";

    /// <summary>How many there are, numbered from 1.</summary>
    public int Levels = 1;

    /// <summary>The full name of the class to open.</summary>
    public string Entry = "";

    /// <summary>For a game written in Lua, in place of <see cref="Entry"/>: the module that returns it, a <see cref="ScriptGame"/> or a table with the functions of <see cref="IFGame"/>.</summary>
    public string Script = "";

    /// <summary>The tune while it is played, one of common/music.</summary>
    public string Music = "play";

    /// <summary>Which value of the result is true for a won level, from 0.</summary>
    public int Won;

    /// <summary>Whether the game tells a loss only when the player has seen it. Then the question whether to try again comes at once.</summary>
    public bool ShowsLoss;

    /// <param name="game">The name of its folder in "casualgame".</param>
    public static string PathOf(string game) => $"casualgame/{game}/game.json";

    public static GameCard Get(string game) => Read(Assets.Get<TextAsset>(PathOf(game)).Text, PathOf(game));

    /// <param name="path">With which reports begin.</param>
    public static GameCard Read(string text, string path = "game.json") => Json.Read<GameCard>(text, path) ?? throw new InvalidDataException($"{path} can't be read.");

    public string TitleIn(string language) => Titles.GetValueOrDefault(language, Title);

    public bool IsWin(object[] result) => result.Length > Won && result[Won] is true;

    /// <summary>The object through which scripts play the game.</summary>
    public IFGame FindEntry()
    {
        var found = FindGame();
        if (found is MiniGameEntry entry)
            entry.LevelCount = Levels;
        return found;
    }

    private IFGame FindGame()
    {
        var scripts = LuaEnvironment.LuaState!;
        if (Script.Length > 0)
            return scripts.Globals.Find<Func<string, IFGame>>("require")!(Script);

        // If the script read the instance, a function for that would be compiled and kept, for each game.
        var entry = scripts.Run($"return Client.{Entry}")[0] as Type;
        return entry?.GetProperty("Instance", BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy)?.GetValue(null) as IFGame
            ?? throw new InvalidDataException($"The game.json of \"{Title}\" names an \"Entry\" that isn't there: {Entry}{Spelling.GuessClass(Entry)}");
    }
}
