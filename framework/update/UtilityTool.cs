using System.Diagnostics;
using Engine;
using War.Common;

namespace War.Base;

/// <summary>Small things for scripts, and what scripts answer for the framework.</summary>
public static class UtilityTool
{
    /// <summary>Whether the screen has a notch; null until scripts set it.</summary>
    public static Func<bool>? HasNotchScreen { get => Now.HasNotchScreen; set => Now.HasNotchScreen = value; }

    /// <summary>A text by its number, in the player's language.</summary>
    public static Func<int, string>? GetLanguage { get => Now.Language; set => Now.Language = value; }

    public static Func<SceneObject, string>? SetLuaFont { get => Now.Font; set => Now.Font = value; }

    public static bool isSetLuaFont { get => Now.HasFont; set => Now.HasFont = value; }

    public static DateTime startTime => Now.Start;

    /// <summary>The package's file of addresses; null until somebody has asked for one.</summary>
    public static Dictionary<string, object?>? assetsReqUrlInfo => Now.Addresses;

    private static State Now => Statics<State>.Now;

    /// <summary>Milliseconds since somebody used this class first.</summary>
    public static int GetTickCount() => (int)Now.Clock.ElapsedMilliseconds;

    public static void SetFont(SceneObject gameObject) => SetLuaFont?.Invoke(gameObject);

    /// <summary>Finds where two texts differ.</summary>
    /// <param name="o1">The middle of the first, up to one letter of the end that both share.</param>
    /// <returns>Where that begins, or -1.</returns>
    public static int GetDiffStr(string v1, string v2, out string o1, out string o2)
    {
        (o1, o2) = ("", "");
        if (v1 == v2)
            return -1;

        var shorter = Math.Min(v1.Length, v2.Length);
        var begin = v1.AsSpan().CommonPrefixLength(v2);
        if (begin == shorter)
            begin = 0;
        var end = 0;
        while (end < shorter && v1[^(end + 1)] == v2[^(end + 1)])
            end++;
        if (end >= shorter)
            end = 0;
        o1 = MiddleOf(v1, begin, end);
        o2 = MiddleOf(v2, begin, end);
        Log.Info($"GetDiffStr:{v1},{v2},{o1},{o2},{begin}");
        return end < begin ? -1 : begin;
    }

    /// <summary>The same for several texts.</summary>
    public static void GetDiffStrs(List<string> l2, out List<string> ol2)
    {
        ol2 = [.. l2.Select(static _ => "")];
        if (l2.Distinct().Count() < 2)
            return;

        var shortest = l2.Min(static text => text.Length);
        var begin = l2.Min(text => text.AsSpan().CommonPrefixLength(l2[0]));
        var end = 0;
        while (end < shortest && l2.TrueForAll(text => text[^(end + 1)] == l2[0][^(end + 1)]))
            end++;
        ol2 = l2.ConvertAll(text => MiddleOf(text, begin < shortest ? begin : 0, end < shortest ? end : 0));
    }

    /// <summary>The names from an object up to another above it, or to the top.</summary>
    public static string CopyPathTo(Transform sel, Transform? root)
    {
        var names = new List<string>();
        for (var member = sel.Object; member != null; member = member.Parent)
        {
            names.Insert(0, member.Name);
            if (root != null && member == root.Object)
                break;
        }

        return string.Join('/', names);
    }

    /// <summary>An address from the package's file of addresses, or null.</summary>
    public static string? GetPackageAssetsPathUrl(string key) => TryGetValue(Now.Addresses ??= ReadAddresses(), key, out string? value) ? value : null;

    public static bool TryGetValue<T>(Dictionary<string, object?>? map, string key, out T? value)
    {
        value = default;
        if (map == null)
            Log.Error("req_url, map 为空");
        else if (map.GetValueOrDefault(key) is T found)
            value = found;
        return map?.ContainsKey(key) == true;
    }

    private static string MiddleOf(string text, int begin, int end) => text.Substring(begin, Math.Clamp(text.Length - begin - end + 1, 0, text.Length - begin));

    private static Dictionary<string, object?>? ReadAddresses()
    {
        var bytes = FileEd.LoadBytes(AssetBundleManager.REQ_URL_CONFIG);
        if (bytes is not { Length: > 0 })
            Log.Info(bytes == null ? "assetUrl No Null" : "assetUrl bytes.Length zero");
        return bytes is { Length: > 0 } ? JsonTable.Parse(AssetsUpdator.ReadMark(bytes)) : [];
    }

    private sealed class State
    {
        public readonly DateTime Start = DateTime.UtcNow;
        public readonly Stopwatch Clock = Stopwatch.StartNew();
        public Func<bool>? HasNotchScreen;
        public Func<int, string>? Language;
        public Func<SceneObject, string>? Font;
        public bool HasFont = true;
        public Dictionary<string, object?>? Addresses;
    }
}
