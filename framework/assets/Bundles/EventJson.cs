using System.Collections;
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Engine;
using Scripting;

namespace War.Base;

/// <summary>Writes whatever scripts count as JSON: tables in tables, records, and objects by their names.</summary>
internal static class EventJson
{
    private const int LargestDepth = 20; // tables may hold themselves

    private static readonly JsonSerializerOptions compact = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        IncludeFields = true,
        Converters = { new Names() },
    };

    private static readonly JsonSerializerOptions indented = new(compact) { WriteIndented = true };

    public static string Write(object? value, JsonModule module = JsonModule.Indented)
    {
        if (!Enum.IsDefined(module))
            Log.Error($"There is no JSON module {module}; the indented writer is used.");
        return ToNode(value, 0)?.ToJsonString(module == JsonModule.Compact ? compact : indented) ?? "null";
    }

    /// <summary>A script's table as it would be read from JSON. Other values are what they are.</summary>
    public static object? ToPlain(object? value) => value is ScriptTable ? JsonTable.Read<object>(Write(value)) : value;

    private static JsonNode? ToNode(object? value, int depth) => value switch
    {
        null => null,
        _ when depth > LargestDepth => "…",
        JsonNode node => node.DeepClone(),
        string text => text,
        bool flag => flag,
        int number => number,
        double.PositiveInfinity or double.NegativeInfinity or double.NaN or float.PositiveInfinity or float.NegativeInfinity or float.NaN =>
            Convert.ToString(value, CultureInfo.InvariantCulture),
        long number => number,
        double number => number,
        ScriptTable table => FromTable(table, depth),
        EngineObject or Delegate or ScriptReference or Type => value.ToString(),
        IDictionary entries => FromPairs(entries.Keys.Cast<object>().Select(key => (key, entries[key])), depth),
        IEnumerable items => new JsonArray([.. items.Cast<object?>().Select(item => ToNode(item, depth + 1))]),
        _ => FromOther(value),
    };

    /// <summary>A table that counts from 1 is a list.</summary>
    private static JsonNode FromTable(ScriptTable table, int depth)
    {
        var pairs = table.Pairs<object, object?>();
        return pairs.Length > 0 && pairs.Length == table.Length
            ? new JsonArray([.. Enumerable.Range(1, pairs.Length).Select(i => ToNode(table.Find<object>(i), depth + 1))])
            : FromPairs(pairs.Select(static pair => (pair.Key, pair.Value)), depth);
    }

    private static JsonObject FromPairs(IEnumerable<(object Key, object? Value)> pairs, int depth)
    {
        var written = new JsonObject();
        foreach (var (key, value) in pairs)
            written[Convert.ToString(key, CultureInfo.InvariantCulture) ?? ""] = ToNode(value, depth + 1);
        return written;
    }

    private static JsonNode? FromOther(object value)
    {
        try
        {
            var isVector = value.GetType() is { IsValueType: true, IsPrimitive: false, IsEnum: false };
            return isVector ? Convert.ToString(value, CultureInfo.InvariantCulture) : JsonSerializer.SerializeToNode(value, compact);
        }
        catch (Exception error) when (error is JsonException or NotSupportedException or InvalidOperationException or ArgumentException)
        {
            return value.ToString();
        }
    }

    /// <summary>For what a record holds of others.</summary>
    private sealed class Names : JsonConverter<object>
    {
        private static readonly Type[] named = [typeof(EngineObject), typeof(Delegate), typeof(ScriptReference), typeof(Type)];

        public override bool CanConvert(Type typeToConvert) => Array.Exists(named, typeToConvert.IsAssignableTo);

        public override object Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => throw new NotSupportedException();

        public override void Write(Utf8JsonWriter writer, object value, JsonSerializerOptions options) => writer.WriteStringValue(value.ToString());
    }
}
