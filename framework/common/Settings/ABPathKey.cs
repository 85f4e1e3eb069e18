using System.Globalization;
using Engine;

namespace War.Common;

/// <summary>Under which names the bundles lie in the package, where these differ from their own.</summary>
public class ABPathKey : DataAsset
{
    /// <summary>The names of the bundles are written backwards.</summary>
    public List<KeyValuePair> keys = [];

    /// <summary>From one changed byte to the next in bundles of the simple encryption, see <see cref="ResKey.CalContent"/>.</summary>
    public int singleEcryptWorker = 1;

    private static readonly Lock gate = new();

    private Dictionary<string, string>? names;

    /// <summary>Null if the package has no such table; then all bundles bear their own names.</summary>
    public static ABPathKey? Instance
    {
        get
        {
            lock (gate)
            {
                if (!Now.IsLoaded)
                    Load();
                return Now.Instance;
            }
        }
    }

    /// <summary>The name of the file that holds the table, after the folder of the package.</summary>
    public static string GarbleABPathLogName =>
        "/garbledABPathLog_.ccmm" + string.Concat(App.Identifier.Split('.').Skip(1).Select(static (part, i) => $"{i + 1}obj{part}"));

    /// <summary>What belongs to a bundle's name, or null.</summary>
    public string? Get(string key)
    {
        var backwards = string.Create(key.Length, key, static (letters, key) =>
        {
            key.CopyTo(letters);
            letters.Reverse();
        });
        lock (gate)
            return (names ??= IndexKeys()).GetValueOrDefault(backwards);
    }

    /// <summary>As above, as whole number; 0 if it is missing or none.</summary>
    public int GetInt(string key) => int.TryParse(Get(key), CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static void Load()
    {
        Now.IsLoaded = true;
        Now.Instance = FileEd.GetABPathKey(Folders.Package + GarbleABPathLogName);
        if (Now.Instance == null)
            Now.Instance = BuiltIn.Find<ABPathKey>("garbleABPath");
        if (Now.Instance == null)
            Log.Warning("ABPathKey Init failed!");
    }

    /// <summary>Of entries with the same key, the first counts.</summary>
    private Dictionary<string, string> IndexKeys()
    {
        var index = new Dictionary<string, string>(keys.Count);
        foreach (var entry in keys)
            index.TryAdd(entry.key, entry.value);
        return index;
    }

    public class KeyValuePair
    {
        public string key = "";
        public string value = "";
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public ABPathKey? Instance;
        public bool IsLoaded;
    }
}
