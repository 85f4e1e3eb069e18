using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;

namespace Pack.Rigs;

/// <summary>A figure of rigid pictures on joints, as its file has it. Lengths are units of the pictures, y goes up.</summary>
internal sealed class Rig
{
    public string About = "";

    /// <summary>From back to front.</summary>
    public RigPart[] Parts = [];

    /// <summary>By name, what takes the place of which hue or picture. The first is the figure as drawn.</summary>
    public Dictionary<string, Dictionary<string, string>> Colours = [];

    /// <summary>By name, which parts wear which pictures.</summary>
    public Dictionary<string, Dictionary<string, string>> Gear = [];

    public Dictionary<string, RigClip> Clips = [];

    public RigPart Get(string name) =>
        Array.Find(Parts, part => part.Name == name) ?? throw new InvalidDataException($"there is no part \"{name}\"{Spelling.Guess(name, Parts.Select(static part => part.Name))}");

    /// <summary>The way to a part from the top, as in "hips/body/head".</summary>
    public string PathOf(RigPart part)
    {
        var names = new List<string> { part.Name };
        for (var joint = part; joint.In != null; joint = Get(joint.In))
        {
            if (names.Contains(joint.In))
                throw new InvalidDataException($"\"{joint.In}\" hangs on itself");
            names.Insert(0, joint.In);
        }

        return string.Join('/', names);
    }
}

/// <summary>A joint, with or without a picture that hangs on it.</summary>
internal sealed class RigPart
{
    public string Name = "";

    /// <summary>The part on which it hangs.</summary>
    public string? In;

    public float[] At = [0, 0];
    public float Turn;
    public float[] Size = [1, 1];
    public string? Picture;

    /// <summary>Multiplies the picture's colours, to darken what is on the far side.</summary>
    public string Tint = "#FFFFFF";
}

/// <summary>A movement of the whole figure.</summary>
internal sealed class RigClip
{
    /// <summary>In seconds.</summary>
    public float Time;

    public bool Loop;

    /// <summary>How fast the ground passes below the feet.</summary>
    public float[]? Speed;

    public NameKey[] Events = [];
    public Dictionary<string, RigMoves> Parts = [];
}

/// <summary>How a part moves, in keys whose times are shares of the clip: added to its rest, its size multiplied.</summary>
internal sealed class RigMoves
{
    public NumberKey[]? Turn;
    public NumberKey[]? Move;
    public NumberKey[]? Size;
    public NameKey[]? Picture;

    /// <summary>Another part that does the same, so much earlier.</summary>
    public string? Like;

    public float Late;
}

/// <param name="IsCorner">Whether the movement changes its direction at once.</param>
[JsonConverter(typeof(NumberKeyFormat))]
internal sealed record NumberKey(float Time, float[] Values, bool IsCorner);

[JsonConverter(typeof(NameKeyFormat))]
internal sealed record NameKey(float Time, string Name);

/// <summary>[time, number, ...], and perhaps "corner" at the end.</summary>
internal sealed class NumberKeyFormat : JsonConverter<NumberKey>
{
    public override NumberKey Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var parts = JsonSerializer.Deserialize<JsonElement[]>(ref reader, options)!;
        var numbers = parts.TakeWhile(part => part.ValueKind == JsonValueKind.Number).Select(part => part.GetSingle()).ToArray();
        var isCorner = parts[^1].ValueKind == JsonValueKind.String && parts[^1].GetString() == "corner";
        if (numbers.Length < 2 || numbers.Length + (isCorner ? 1 : 0) != parts.Length)
            throw new JsonException("A key is a time with its numbers, and perhaps \"corner\".");
        return new NumberKey(numbers[0], numbers[1..], isCorner);
    }

    public override void Write(Utf8JsonWriter writer, NumberKey value, JsonSerializerOptions options) => throw new NotSupportedException();
}

/// <summary>[time, "name"]</summary>
internal sealed class NameKeyFormat : JsonConverter<NameKey>
{
    public override NameKey Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize<JsonElement[]>(ref reader, options) is [{ ValueKind: JsonValueKind.Number } time, { ValueKind: JsonValueKind.String } name]
            ? new NameKey(time.GetSingle(), name.GetString()!)
            : throw new JsonException("A key is a time with a name.");

    public override void Write(Utf8JsonWriter writer, NameKey value, JsonSerializerOptions options) => throw new NotSupportedException();
}
