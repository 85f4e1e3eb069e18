using System.Text;

namespace Engine;

/// <summary>
/// Named numbers and texts that outlive the run. They are written by <see cref="Save"/>, and when the game ends or pauses.
/// Several clients may run at once: each writes only what it has changed.
/// </summary>
public static class Preferences
{
    private static readonly HashSet<string> changed = [];
    private static PreferenceValues? values;
    private static bool isCleared;

    private static string FilePath => Path.Combine(Folders.Persistent, "preferences.json");

    private static string LastGood => FilePath + ".last";

    private static PreferenceValues All => values ??= Load(out _);

    public static int GetInt(string name, int otherwise = 0) => All.Ints.GetValueOrDefault(name, otherwise);

    public static float GetFloat(string name, float otherwise = 0) => All.Floats.GetValueOrDefault(name, otherwise);

    public static string GetText(string name, string otherwise = "") => All.Texts.GetValueOrDefault(name, otherwise);

    public static void SetInt(string name, int value)
    {
        Delete(name);
        All.Ints[name] = value;
    }

    public static void SetFloat(string name, float value)
    {
        if (!float.IsFinite(value))
            throw new ArgumentException($"The preference \"{name}\" can't be {value}.");

        Delete(name);
        All.Floats[name] = value;
    }

    public static void SetText(string name, string value)
    {
        Delete(name);
        All.Texts[name] = value ?? ""; // scripts give nil
    }

    public static bool Has(string name) => All.Ints.ContainsKey(name) || All.Floats.ContainsKey(name) || All.Texts.ContainsKey(name);

    public static void Delete(string name)
    {
        ArgumentNullException.ThrowIfNull(name);
        All.Remove(name);
        changed.Add(name);
    }

    public static void DeleteAll()
    {
        (values, isCleared) = (new PreferenceValues(), true);
        changed.Clear();
    }

    /// <summary>Writes all changes to the disk, or none.</summary>
    /// <returns>False, and a report, if the disk doesn't take them. They are kept for the next time.</returns>
    public static bool Save()
    {
        if (changed.Count == 0 && !isCleared)
            return true;

        try
        {
            using var _ = SafeFile.Lock(FilePath);
            SafeFile.RemoveHalvesOf(FilePath);
            var all = Load(out var isGood);
            if (isCleared)
                all = new PreferenceValues();
            foreach (var name in changed)
                all.Take(name, All);
            SafeFile.Write(FilePath, Encoding.UTF8.GetBytes(Json.Write(all)), isGood ? LastGood : SetAside());
            (values, isCleared) = (all, false);
            changed.Clear();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, "the preferences can't be saved");
            return false;
        }
    }

    internal static void Reset()
    {
        (values, isCleared) = (null, false);
        changed.Clear();
    }

    /// <param name="isGood">False if something in the file can't be read. Then what was saved before fills the gaps.</param>
    private static PreferenceValues Load(out bool isGood)
    {
        var found = new PreferenceValues();
        isGood = !Path.Exists(FilePath) || TryRead(FilePath, found);
        if (isGood)
            return found;

        found = new PreferenceValues();
        var hasLast = TryRead(LastGood, found);
        TryRead(FilePath, found);
        if (values == null) // else it has been said
            Log.Error($"{FilePath} is damaged. The client goes on with what can be read{(hasLast ? " and what was saved before" : "")}.");
        return found;
    }

    private static bool TryRead(string file, PreferenceValues values)
    {
        try
        {
            return values.TryTake(File.ReadAllBytes(file));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Finds a place where what is damaged is kept, for whoever can mend it. It goes there when another file takes its place.</summary>
    private static string SetAside()
    {
        var kept = FilePath + ".damaged";
        for (var number = 2; Path.Exists(kept); number++)
            kept = $"{FilePath}.damaged{number}";

        try
        {
            File.OpenRead(FilePath).Dispose();
        }
        catch (UnauthorizedAccessException)
        {
            Directory.Move(FilePath, kept); // a folder, or somebody else's: there is nothing to lose meanwhile
        }

        return kept;
    }
}
