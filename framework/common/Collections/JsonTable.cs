using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Engine;

namespace War.Base;

/// <summary>JSON objects as scripts know them: tables of texts, truth values, whole numbers of 64 bits, others, lists and tables.</summary>
internal static class JsonTable
{
    private static readonly JsonSerializerOptions plain = new() { IncludeFields = true, Converters = { new PlainValues() } };

    /// <summary>Null, and an error in the log, if the text is no JSON object. Null for no text.</summary>
    public static Dictionary<string, object?>? Parse(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return null;

        try
        {
            using var read = JsonDocument.Parse(text, new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            if (read.RootElement.ValueKind == JsonValueKind.Object)
                return ToTable(read.RootElement);

            Log.Error("A JSON object was expected, not " + read.RootElement.ValueKind);
        }
        catch (Exception error) // whatever a server has written there: texts that are none, numbers that are too long
        {
            Log.Error("This is no JSON object: " + error.Message);
        }

        return null;
    }

    /// <summary>Reads a value of any class. Where that leaves something open, it comes as scripts know it.</summary>
    public static T? Read<T>(string text) => JsonSerializer.Deserialize<T>(text, plain);

    /// <summary>An entry as text; "" if there is none.</summary>
    public static string TextOf(this Dictionary<string, object?>? table, string key) =>
        table != null && table.TryGetValue(key, out var value) ? Convert.ToString(value, CultureInfo.InvariantCulture) ?? "" : "";

    /// <summary>An entry that is a whole number, or written like one.</summary>
    public static long? NumberOf(this Dictionary<string, object?>? table, string key) =>
        long.TryParse(table.TextOf(key), CultureInfo.InvariantCulture, out var number) ? number : null;

    public static bool IsTrue(this Dictionary<string, object?>? table, string key) => table.TextOf(key).Equals("true", StringComparison.OrdinalIgnoreCase);

    /// <summary>The texts of an entry that is a list.</summary>
    public static string[] TextsOf(this Dictionary<string, object?>? table, string key) =>
        table?.GetValueOrDefault(key) is List<object?> list ? [.. list.Select(static item => Convert.ToString(item, CultureInfo.InvariantCulture)).OfType<string>()] : [];

    private static Dictionary<string, object?> ToTable(JsonElement json)
    {
        var table = new Dictionary<string, object?>();
        foreach (var entry in json.EnumerateObject())
            table[entry.Name] = ToValue(entry.Value);
        return table;
    }

    private static object? ToValue(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.Object => ToTable(json),
        JsonValueKind.Array => json.EnumerateArray().Select(ToValue).ToList(),
        JsonValueKind.String => json.GetString(),
        JsonValueKind.Number => json.TryGetInt64(out var whole) && json.GetRawText().AsSpan().IndexOfAny('.', 'e', 'E') < 0 ? whole : (object)json.GetDouble(),
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        _ => null,
    };

    private sealed class PlainValues : JsonConverter<object>
    {
        public override object? Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            using var read = JsonDocument.ParseValue(ref reader);
            return ToValue(read.RootElement);
        }

        public override void Write(Utf8JsonWriter writer, object value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
