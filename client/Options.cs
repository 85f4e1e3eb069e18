using System.Globalization;
using War.Base;

namespace Client;

/// <summary>What the command line asks for.</summary>
internal sealed class Options
{
    private const string Help = """
        ./play [options]
          --game NAME     opens a mini-game at once
          --level N       its level; the first, if not told
          --battle NAME   opens a battle at once
          --scene NAME    opens a scene of showcase
          --server URL    looks there for updates first; several servers with "," between them
          --content DIR   plays another folder made like content/
          --data DIR      keeps preferences and downloads in that folder
          --frames N      ends after so many frames
          --shot FILE     saves the last frame as PNG
          --headless      runs without a window
          --release       makes folders for players on Linux and Windows, in out/release
          --log           prints all that the client logs, not only errors
        """;

    /// <summary>A template to show instead of the game.</summary>
    public string? Scene { get; private set; }

    /// <summary>A mini-game to open without the scripts.</summary>
    public string? Game { get; private set; }

    /// <summary>A battle for the scripts to open.</summary>
    public string? Battle { get; private set; }

    /// <summary>Where updates are; "" for none.</summary>
    public string Server { get; private set; } = AssetsUpdator.OtherServer;

    public int Level { get; private set; } = 1;

    public string Content { get; private set; } = FindContent();

    public string? Data { get; private set; }

    public int? Frames { get; private set; }

    public string? Shot { get; private set; }

    public bool Headless { get; private set; }

    public bool Logs { get; private set; }

    /// <summary>A released client has its package beside it.</summary>
    private static string FindContent()
    {
        var own = Path.Combine(AppContext.BaseDirectory, "content");
        return Directory.Exists(own + ".package") ? own : "out/content";
    }

    /// <returns>Null, and the help on the console, if the words can't be understood.</returns>
    public static Options? Read(string[] args)
    {
        var options = new Options();
        var words = new Queue<string>(args);
        while (words.TryDequeue(out var word))
        {
            if (word is "--headless" or "--log")
            {
                options.Headless |= word == "--headless";
                options.Logs |= word == "--log";
                continue;
            }

            words.TryDequeue(out var value);
            if (value != null && options.Take(word, value))
                continue;

            if (word != "--help")
                Console.Error.WriteLine(Help.Contains($"  {word} ") ? $"\"{word}\" doesn't go with \"{value}\"." : $"There is no option \"{word}\".");
            Console.WriteLine(Help);
            return null;
        }

        return options;
    }

    private bool Take(string word, string value)
    {
        switch (word)
        {
            case "--scene":
                Scene = value + ".template";
                return true;
            case "--game":
                Game = value;
                return true;
            case "--battle":
                Battle = value;
                return true;
            case "--level" when int.TryParse(value, CultureInfo.InvariantCulture, out var level) && level > 0:
                Level = level;
                return true;
            case "--server" when value.Split(',').All(static server => Uri.TryCreate(server, UriKind.Absolute, out var address) && address.Scheme is "http" or "https"):
                Server = value;
                return true;
            case "--content":
                Content = value;
                return true;
            case "--data":
                Data = value;
                return true;
            case "--shot":
                Shot = value;
                return true;
            case "--frames" when int.TryParse(value, CultureInfo.InvariantCulture, out var frames) && frames > 0:
                Frames = frames;
                return true;
            default:
                return false;
        }
    }
}
