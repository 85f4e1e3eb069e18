using System.Text.Json;
using System.Text.RegularExpressions;
using Engine;

namespace Pack;

/// <summary>The colours of everything, by name: "sun.light", "ground.sky-far"; "sun" alone is its base.</summary>
internal sealed partial class Palette
{
    private const string File = "common/palette.json";

    private static readonly string[] steps = ["light", "base", "shade", "edge"];

    private readonly JsonElement root;

    public Palette(Job job) => root = job.ReadJson<JsonElement>(File);

    public string Get(string name) => Find(name) ?? throw new InvalidDataException($"the palette has no colour \"{name}\"{Spelling.Guess(name, root.EnumerateObject().Select(static hue => hue.Name))}");

    public string? Find(string name)
    {
        var entry = root;
        foreach (var part in (name.Contains('.') ? name : name + ".base").Split('.'))
            if (!entry.TryGetProperty(part, out entry))
                return null;
        return entry.GetString();
    }

    /// <summary>Whether it names a colour with all its steps.</summary>
    public bool IsHue(string name) => Array.TrueForAll(steps, step => Find($"{name}.{step}") != null);

    /// <summary>Exchanges a hue for another in a text, step by step.</summary>
    public string Exchange(string text, IReadOnlyDictionary<string, string> hues)
    {
        var exchanged = new Dictionary<string, string>();
        foreach (var (from, to) in hues)
            foreach (var step in steps)
                exchanged[Get($"{from}.{step}")] = Get($"{to}.{step}");
        return Hex().Replace(text, color => exchanged.GetValueOrDefault(color.Value, color.Value));
    }

    [GeneratedRegex("#[0-9A-Fa-f]{6}")]
    private static partial Regex Hex();
}
