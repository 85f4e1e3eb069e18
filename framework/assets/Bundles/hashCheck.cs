using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;
using War.Common;

namespace War.Base;

/// <summary>Begins to load a bundle from a list's source into its record.</summary>
public delegate void HashCheckLoadFunc(hashCheck hc, string assetBundleName, LoadedAssetBundle la, bool isLoadingAssetBundleManifest, bool isEncry);

/// <summary>
/// A resource list: for each bundle of one source its version, hash, size and checksums, all as texts. Any thread may use it.
/// </summary>
public sealed class hashCheck
{
    public bool isDirty;
    public Dictionary<string, string?[]>? list;

    /// <summary>The groups of bundles that a resource key selects; those of "allmarks" are the usual ones.</summary>
    public Dictionary<string, string[]>? key2mark;
    public Dictionary<string, string[]>? mark2list;
    public Dictionary<string, string[]>? langkey2mark;
    public Dictionary<string, string[]>? langmark2list;
    public string[]? acc;

    [JsonIgnore] public Dictionary<string, Dictionary<string, string?[]>> more_minigamesFiles = [];

    /// <summary>Where a bundle lies in this source: a path or an address.</summary>
    [JsonIgnore] public Func<string, string?>? pathFunc;
    [JsonIgnore] public HashCheckLoadFunc? loadFunc;
    [JsonIgnore] public string? name;

    /// <summary>The SHA-256 of each bundle as the developers have signed it; null if nobody has signed the list.</summary>
    internal Dictionary<string, string>? Sums;

    private const string AllMarks = "allmarks";
    private const int VersionColumn = 0;
    private const int HashColumn = 1;
    private const int SizeColumn = 2;
    private const int CheckSumColumn = 3;
    private const int EngineCrcColumn = 4;
    private const int LazyEngineCrcColumn = 5;

    private static readonly JsonSerializerOptions compact = new() { IncludeFields = true, TypeInfoResolver = ListFormat.Default };
    private static readonly JsonSerializerOptions indented = new(compact) { WriteIndented = true };

    private readonly Lock gate = new();
    private readonly List<string> listKeys = [];

    /// <summary>The hash of a bundle, or "".</summary>
    public string this[string? key] => Column(key, HashColumn) ?? "";

    /// <summary>A list that is there counts as true.</summary>
    public static implicit operator bool(hashCheck? hc) => hc is not null;

    /// <summary>Reads a list and keeps what the keys select. Null, and a warning, if it can't be read.</summary>
    public static hashCheck? Parse(string? s, params string?[]? res_keys)
    {
        if (string.IsNullOrEmpty(s))
            return null;

        hashCheck? read = null;
        try
        {
            read = JsonSerializer.Deserialize<hashCheck>(s, compact);
            read?.RemoveStray();
            return read == null ? null : ChooseMark(read, res_keys ?? []);
        }
        catch (Exception error) // whatever a server has written there, the start must go on
        {
            Log.Warning($"{error}|{error.StackTrace}");
            return read;
        }
    }

    /// <summary>Reads what <see cref="ToBytes"/> made.</summary>
    public static hashCheck? Parse(byte[]? bs, int index, int size)
    {
        if (bs == null)
            return null;

        try
        {
            var read = JsonSerializer.Deserialize<hashCheck>(bs.AsSpan(index, Math.Min(bs.Length - index, size)), compact);
            read?.RemoveStray();
            return read;
        }
        catch (Exception error) // as above
        {
            Log.Error($"Deserialize error:{error.StackTrace}{error}");
            return null;
        }
    }

    /// <summary>Removes the bundles of all groups that none of the keys selects.</summary>
    public static hashCheck ChooseMark(hashCheck n, params string?[] keys)
    {
        if (n.key2mark == null)
            return n;

        var kept = new HashSet<string>();
        n.Keep(n.HookedMainKey(keys.Length > 0 && !string.IsNullOrEmpty(keys[0]) ? keys[0]! : AllMarks), kept);
        if (keys.Length > 1 && n.HookedChannelKey() is { } channelKey)
            n.Keep(channelKey, kept);
        foreach (var key in keys.Skip(1))
            if (!string.IsNullOrEmpty(key))
                n.Keep(key, kept);

        foreach (var mark in n.key2mark.Values.SelectMany(static marks => marks).Distinct())
            if (!kept.Contains(mark) && n.mark2list?.GetValueOrDefault(mark) is { } dropped)
                foreach (var bundle in dropped)
                    n.list?.Remove(bundle);
        return n;
    }

    public static hashCheck ChooseMark(hashCheck n, string? key) => ChooseMark(n, [key]);

    /// <summary>Keeps the entries of every resource key for a later <see cref="ChangeMinigameFiles"/>.</summary>
    public static void SetMoreMinigameDatas(hashCheck? jsonData)
    {
        if (jsonData?.key2mark == null)
        {
            Log.Info("key2mark is null");
            return;
        }

        foreach (var (key, marks) in jsonData.key2mark)
        {
            if (key == AllMarks)
                continue;

            var entries = jsonData.more_minigamesFiles[key] = [];
            foreach (var bundle in marks.SelectMany(mark => jsonData.mark2list?.GetValueOrDefault(mark) ?? []))
                if (jsonData.GetListKeyContent(bundle) is { } entry)
                    entries[bundle] = entry;
        }
    }

    public bool ChangeMinigameFiles(string targetMinigameKey)
    {
        if (!more_minigamesFiles.TryGetValue(targetMinigameKey, out var entries))
        {
            Log.Error("can not change minigame to target key:" + targetMinigameKey);
            return false;
        }

        foreach (var (bundle, entry) in entries)
            Update(bundle, entry);
        return true;
    }

    /// <summary>The version of all that it lists: that of the bundle which has changed last.</summary>
    internal long Newest => GetListKeys().Select(name => NumberIn(name, VersionColumn)).DefaultIfEmpty().Max();

    public string GetVer(string? key) => Column(key, VersionColumn) ?? "current";

    public int GetSize(string? key) => (int)NumberIn(key, SizeColumn);

    /// <summary>The CRC-32 of the file as it is stored.</summary>
    public long GetCheckSum(string? key) => NumberIn(key, CheckSumColumn);

    public string GetCheckSumStr(string? key) => Column(key, CheckSumColumn) ?? "0";

    /// <summary>The CRC-32 of the plain bundle.</summary>
    public long GetEngineCrc(string? key) => NumberIn(key, EngineCrcColumn);

    public long GetLazyEngineCrc(string? key) => NumberIn(key, LazyEngineCrcColumn);

    public bool CheckSame(string key, string?[]? hashR)
    {
        lock (gate)
            return hashR != null && list?.GetValueOrDefault(key) is { } entry && entry.AsSpan().SequenceEqual(hashR);
    }

    /// <returns>False for names that no bundle can have.</returns>
    public bool Update(string? key, string?[]? hashR)
    {
        if (hashR == null || !IsBundleName(key))
            return false;

        key = MapFileInfo.GetFileKey(key!, this);
        lock (gate)
        {
            (list ??= [])[key] = hashR;
            isDirty = true;
        }

        return true;
    }

    public bool Remove(string? abname)
    {
        if (string.IsNullOrEmpty(abname))
            return false;

        abname = MapFileInfo.GetFileKey(abname, this);
        lock (gate)
        {
            list?.Remove(abname);
            isDirty = true;
        }

        return true;
    }

    public string ToJson() => Write(compact);

    public byte[] ToBytes()
    {
        lock (gate)
            return JsonSerializer.SerializeToUtf8Bytes(this, compact);
    }

    /// <summary>All bundles. The list is filled anew by the next call.</summary>
    public List<string> GetListKeys()
    {
        lock (gate)
        {
            listKeys.Clear();
            listKeys.AddRange(list?.Keys ?? Enumerable.Empty<string>());
            return listKeys;
        }
    }

    public string?[]? GetListKeyContent(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return null;

        key = MapFileInfo.GetFileKey(key, this);
        lock (gate)
            return list?.GetValueOrDefault(key);
    }

    /// <summary>Whether a download may be used: only what is signed, if this build knows the developers.</summary>
    internal bool IsSigned(string key, string? sum) => !ListProof.IsWanted || (sum != null && Sums?.GetValueOrDefault(key) == sum);

    internal Dictionary<string, string?[]> Copy()
    {
        lock (gate)
            return new(list ?? []);
    }

    internal string ToIndentedJson() => Write(indented);

    internal static bool IsBundleName(string? name) => FileEd.StaysBelow(name);

    private string Write(JsonSerializerOptions form)
    {
        lock (gate)
            return JsonSerializer.Serialize(this, form);
    }

    private string? Column(string? key, int column) => GetListKeyContent(key) is { } entry && entry.Length > column ? entry[column] : null;

    private long NumberIn(string? key, int column) =>
        long.TryParse(Column(key, column), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Leaves out what no list should have, but what somebody may have written there.</summary>
    private void RemoveStray()
    {
        foreach (var stray in list?.Where(static entry => entry.Value == null || !IsBundleName(entry.Key)).Select(static entry => entry.Key).ToArray() ?? [])
        {
            Log.Error($"The resource list names \"{stray}\", which can't be a bundle.");
            list!.Remove(stray);
        }

        foreach (var groups in new[] { key2mark, mark2list, langkey2mark, langmark2list })
            foreach (var name in groups?.Keys.ToArray() ?? [])
                groups![name] = [.. (groups[name] ?? []).OfType<string>()];
    }

    private void Keep(string key, HashSet<string> marks) => marks.UnionWith(key2mark!.GetValueOrDefault(key) is { Length: > 0 } listed ? listed : [key]);

    /// <summary>A stored preference can put another mini-game in the place of the usual resources.</summary>
    private string HookedMainKey(string key)
    {
        if (key2mark!.Keys.FirstOrDefault(static mark => Preferences.GetInt("mgame_" + mark) == 1) is not { } hooked)
            return key;

        Log.Error($"hook res_key {key} to {hooked}");
        return Config.HookResKey = hooked;
    }

    private string? HookedChannelKey()
    {
        if (key2mark!.Keys.FirstOrDefault(static mark => Config.IsChResName(mark) && Preferences.GetInt("ch_res_" + mark) == 1) is not { } hooked)
            return null;

        Log.Info($"hook ch_res_key {Config.HookChResKey} to {hooked}");
        return Config.HookChResKey = hooked;
    }
}

/// <summary>How a list is read, found out while the client is built: at the start, that would take longer than the reading.</summary>
[JsonSourceGenerationOptions(IncludeFields = true)]
[JsonSerializable(typeof(hashCheck))]
internal sealed partial class ListFormat : JsonSerializerContext;
