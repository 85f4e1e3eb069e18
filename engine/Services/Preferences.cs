using System.Text;

namespace Engine;

/// <summary>Named numbers and texts that outlive the run. They are written by <see cref="Save"/>, and when the game ends or pauses.</summary>
public static class Preferences
{
    private static Values? values;
    private static bool isChanged;

    private static string FilePath => Path.Combine(Folders.Persistent, "preferences.json");

    private static Values All => values ??= Load();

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
        isChanged = true;
        All.Ints.Remove(name);
        All.Floats.Remove(name);
        All.Texts.Remove(name);
    }

    public static void DeleteAll()
    {
        isChanged = true;
        values = new Values();
    }

    /// <summary>Writes all of them to the disk, or none.</summary>
    public static void Save()
    {
        if (!isChanged)
            return;

        SafeFile.Write(FilePath, Encoding.UTF8.GetBytes(Json.Write(All)));
        isChanged = false;
    }

    internal static void Reset()
    {
        values = null;
        isChanged = false;
    }

    private static Values Load() => (File.Exists(FilePath) ? Json.Read<Values>(File.ReadAllText(FilePath)) : null) ?? new Values();

    internal sealed class Values
    {
        public Dictionary<string, int> Ints = [];
        public Dictionary<string, float> Floats = [];
        public Dictionary<string, string> Texts = [];
    }
}
