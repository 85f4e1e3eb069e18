namespace Engine;

/// <summary>Guesses what somebody meant whose name for something isn't known.</summary>
public static class Spelling
{
    private const int MostGuesses = 50; // in one game: where more is wrong, nobody has mistyped it, and each guess takes a while

    private static int guesses;

    /// <summary>Which asset is meant by a path that leads nowhere.</summary>
    public static string GuessPath(string wrong) => Guess(wrong, Assets.Paths);

    /// <summary>Which class is meant by a full name.</summary>
    public static string GuessClass(string wrong) => Guess(wrong, KnownClasses.NamesIn(""));

    /// <returns><c>; did you mean "Image"?</c>, to end a report with; "" if no name is near.</returns>
    /// <param name="fits">Asked of near names only.</param>
    public static string Guess(string wrong, IEnumerable<string> known, Predicate<string>? fits = null)
    {
        if (++guesses > MostGuesses)
            return "";

        var most = 1 + (wrong.Length / 4);
        var near = known.Select(name => (Name: name, Changes: IsElsewhere(name, wrong) ? 0 : CountChanges(name.ToLowerInvariant(), wrong.ToLowerInvariant(), most)))
            .Where(guess => guess.Changes <= most && guess.Name != wrong)
            .OrderBy(static guess => guess.Changes).ThenBy(static guess => guess.Name, StringComparer.Ordinal)
            .FirstOrDefault(guess => fits == null || fits(guess.Name)).Name;
        return near != null ? $"; did you mean \"{near}\"?" : "";
    }

    internal static void Reset() => guesses = 0;

    /// <summary>A class of another namespace; a file in another folder, or with another ending.</summary>
    private static bool IsElsewhere(string name, string wrong) =>
        name.EndsWith("." + wrong, StringComparison.Ordinal)
        || (name.Contains('/') && Path.GetFileNameWithoutExtension(name.AsSpan()).Equals(Path.GetFileNameWithoutExtension(wrong.AsSpan()), StringComparison.OrdinalIgnoreCase));

    /// <summary>How many letters are missing, too many, wrong, or exchanged with the next. Above the most that matters, any larger number.</summary>
    private static int CountChanges(string a, string b, int most)
    {
        if (Math.Abs(a.Length - b.Length) > most)
            return most + 1;

        var (before, last, next) = (new int[b.Length + 1], Enumerable.Range(0, b.Length + 1).ToArray(), new int[b.Length + 1]);
        for (var i = 1; i <= a.Length; i++)
        {
            next[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                next[j] = Math.Min(Math.Min(last[j], next[j - 1]) + 1, last[j - 1] + (a[i - 1] == b[j - 1] ? 0 : 1));
                if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                    next[j] = Math.Min(next[j], before[j - 2] + 1);
            }

            (before, last, next) = (last, next, before);
        }

        return last[b.Length];
    }
}
