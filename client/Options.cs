/*
 * Turns the words of the command line into an Options object, or prints the help and returns null.
 * Read takes the words one by one, handles the two switches itself and passes each other word with
 * its value to Take. What Take refuses goes to FindTrouble, which words the complaint. The
 * embedded help.txt also serves as the list of known options, so an option added to Take has to be
 * added there too.
 */
using System.Globalization;
using Engine;
using War.Base;

namespace Client;

/// <summary>What the command line asks for.</summary>
internal sealed class Options
{
    /// <summary>A template of showcase to show instead of the game.</summary>
    public string? Scene { get; private set; }

    /// <summary>A mini-game for the scripts to open.</summary>
    public string? Game { get; private set; }

    /// <summary>A battle for the scripts to open.</summary>
    public string? Battle { get; private set; }

    /// <summary>Where updates are; "" for none.</summary>
    public string Server { get; private set; } = AssetsUpdator.OtherServer;

    /// <summary>
    /// Stays above zero, since Take refuses other numbers.
    /// </summary>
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
        // Looks for the folder content.package but returns the path without that ending. The other
        // path is relative to the working directory.
        return Directory.Exists(own + ".package") ? own : "out/content";
    }

    /// <returns>Null, and the help on the console, if the words can't be understood.</returns>
    public static Options? Read(string[] args)
    {
        var options = new Options();
        var words = new Queue<string>(args);
        // An option given twice keeps its later value.
        while (words.TryDequeue(out var word))
        {
            if (word is "--headless" or "--log")
            {
                // Uses |= so that one switch doesn't clear the other, set by an earlier word.
                options.Headless |= word == "--headless";
                options.Logs |= word == "--log";
                continue;
            }

            // A word that starts with two dashes is the next option and not a value, so "--game
            // --log" leaves --game without one. A single dash passes: "--level -3" reaches Take,
            // which refuses it.
            var value = words.TryPeek(out var next) && !next.StartsWith("--", StringComparison.Ordinal) ? words.Dequeue() : null;
            if (value != null && options.Take(word, value))
                continue;

            // Reached by --help as well as by anything not understood; only the latter gets a
            // complaint, on the error stream.
            using var text = new StreamReader(typeof(Options).Assembly.GetManifestResourceStream("help.txt")!);
            var help = text.ReadToEnd();
            if (word != "--help")
                Console.Error.WriteLine(FindTrouble(word, value, help));
            Console.Write(help);
            return null;
        }

        return options;
    }

    private static string FindTrouble(string word, string? value, string help)
    {
        // The spaces around the word make it match whole, so "--lev" isn't taken for "--level".
        if (help.Contains($"  {word} "))
            return value == null ? $"What \"{word}\" asks for is missing." : $"\"{word}\" doesn't go with \"{value}\".";

        var known = help.Split([' ', '\n']).Where(static part => part.StartsWith("--", StringComparison.Ordinal));
        return $"There is no option \"{word}\"{Spelling.Guess(word, known)}";
    }

    /// <summary>
    /// False stands for an unknown word as well as for a value that doesn't fit, and leaves the
    /// options unchanged; FindTrouble tells the two apart.
    /// </summary>
    private bool Take(string word, string value)
    {
        switch (word)
        {
            case "--scene":
                Scene = value;
                return true;
            case "--game":
                Game = value;
                return true;
            case "--battle":
                Battle = value;
                return true;
            // Values such as "0" or "x" fail the condition and fall through to default.
            case "--level" when int.TryParse(value, CultureInfo.InvariantCulture, out var level) && level > 0:
                Level = level;
                return true;
            // One bad address refuses the whole list. The scheme is checked too, since a file path
            // can also count as an absolute address. The list is kept as given, commas included.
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
