using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>The preferences as they are stored.</summary>
internal sealed class PreferenceValues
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
    public void Take(string name, PreferenceValues others)
    {
        Remove(name);
        if (others.Ints.TryGetValue(name, out var number))
            Ints[name] = number;
        else if (others.Floats.TryGetValue(name, out var real))
            Floats[name] = real;
        else if (others.Texts.TryGetValue(name, out var text))
            Texts[name] = text;
    }

    /// <summary>Takes each value of a file that can be read, up to where the file breaks off.</summary>
    /// <returns>Whether that was all.</returns>
    public bool TryTake(byte[] file)
    {
        var reader = new Utf8JsonReader(file, StoredNode.Lenient);
        try
        {
            var isWhole = reader.Read() && reader.TokenType == JsonTokenType.StartObject;
            var (kind, name) = ("", "");
            while (reader.Read())
            {
                if (reader.TokenType == JsonTokenType.PropertyName && reader.CurrentDepth == 1)
                    kind = StoredNode.TextOf(ref reader);
                else if (reader.TokenType == JsonTokenType.PropertyName)
                    name = StoredNode.TextOf(ref reader);
                else if (reader.CurrentDepth == 1)
                    isWhole &= reader.TokenType is JsonTokenType.StartObject or JsonTokenType.EndObject;
                else if (reader.CurrentDepth == 2)
                    isWhole &= TryTake(kind, name, reader.TokenType is JsonTokenType.String or JsonTokenType.Number ? StoredNode.TextOf(ref reader) : null);
            }

            return isWhole;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    private bool TryTake(string kind, string name, string? value)
    {
        switch (kind)
        {
            case nameof(Ints) when int.TryParse(value, CultureInfo.InvariantCulture, out var number):
                Ints[name] = number;
                return true;
            case nameof(Floats) when float.TryParse(value, CultureInfo.InvariantCulture, out var real) && float.IsFinite(real):
                Floats[name] = real;
                return true;
            case nameof(Texts) when value != null:
                Texts[name] = value;
                return true;
            default:
                return false;
        }
    }
}
