using System.Text;

namespace Engine;

/// <summary>
/// Named numbers and texts that outlive the run. They are written by <see cref="Save"/>, and when the game ends or pauses.
/// Several clients may run at once: each writes only what it has changed.
/// </summary>
public static class Preferences
{
    private static readonly HashSet<string> changed = [];
    private static Values? values;
    private static bool isCleared;

    private static string FilePath => Path.Combine(Folders.Persistent, "preferences.json");

    private static string LastGood => FilePath + ".last";

    private static Values All => values ??= TryLoad();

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
        All.Texts[name] = value;
    }

    public static bool Has(string name) => All.Ints.ContainsKey(name) || All.Floats.ContainsKey(name) || All.Texts.ContainsKey(name);

    public static void Delete(string name)
    {
        changed.Add(name);
        All.Remove(name);
    }

    public static void DeleteAll()
    {
        (values, isCleared) = (new Values(), true);
        changed.Clear();
    }

    /// <summary>Writes all changes to the disk, or none.</summary>
    public static void Save()
    {
        if (changed.Count == 0 && !isCleared)
            return;

        using var _ = SafeFile.Lock(FilePath);
        var all = isCleared ? new Values() : Load();
        foreach (var name in changed)
            all.Take(name, All);
        if (File.Exists(FilePath))
            File.Copy(FilePath, LastGood, overwrite: true);
        Write(all);
        (values, isCleared) = (all, false);
        changed.Clear();
    }

    internal static void Reset()
    {
        (values, isCleared) = (null, false);
        changed.Clear();
    }

    private static Values TryLoad()
    {
        try
        {
            return Load();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, "the preferences");
            return new Values();
        }
    }

    private static Values Load()
    {
        if (!File.Exists(FilePath))
            return new Values();
        if (Json.Read<Values>(File.ReadAllText(FilePath)) is { } found)
            return found;

        var kept = FilePath + ".damaged";
        File.Copy(FilePath, kept, overwrite: true);
        var last = File.Exists(LastGood) ? Json.Read<Values>(File.ReadAllText(LastGood)) : null;
        Log.Error($"{FilePath} is damaged. The client goes on with {(last != null ? "what was saved before" : "no preferences")}, and the file is kept as {kept}.");
        Write(last ?? new Values());
        return last ?? new Values();
    }

    private static void Write(Values all) => SafeFile.Write(FilePath, Encoding.UTF8.GetBytes(Json.Write(all)));

    internal sealed class Values
    {
        public Dictionary<string, int> Ints = [];
        public Dictionary<string, float> Floats = [];
        public Dictionary<string, string> Texts = [];

        public void Remove(string name)
        {
            Ints.Remove(name);
            Floats.Remove(name);
            Texts.Remove(name);
        }

        /// <summary>Makes one value that of others, or removes it if they have none.</summary>
        public void Take(string name, Values others)
        {
            Remove(name);
            if (others.Ints.TryGetValue(name, out var number))
                Ints[name] = number;
            else if (others.Floats.TryGetValue(name, out var real))
                Floats[name] = real;
            else if (others.Texts.TryGetValue(name, out var text))
                Texts[name] = text;
        }
    }
}
