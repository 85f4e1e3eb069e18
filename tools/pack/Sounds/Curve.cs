using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pack.Sounds;

/// <summary>
/// A value that changes while a note lasts: points joined by straight lines. Points without a time stand evenly
/// between their neighbours; a negative time counts from the end.
/// </summary>
[JsonConverter(typeof(CurveReader))]
internal sealed class Curve(float[] values, float?[] times)
{
    public Curve(params float[] values) : this(values, new float?[values.Length]) { }

    public static implicit operator Curve(float value) => new(value);

    public Curve Select(Func<float, float> change) => new(values.Select(change).ToArray(), times);

    public float[] Draw(int samples)
    {
        var line = new float[samples];
        if (values.Length == 1)
        {
            Array.Fill(line, values[0]);
            return line;
        }

        var at = Places(samples);
        for (var p = 0; p + 1 < at.Length; p++)
            DrawPiece(line, at[p], at[p + 1], values[p], values[p + 1]);
        return line;
    }

    private static void DrawPiece(float[] line, int start, int end, float from, float to)
    {
        for (var i = start; i < Math.Min(end, line.Length); i++)
            line[i] = from + ((to - from) * (i - start) / (end - start));
        if (end < line.Length)
            Array.Fill(line, to, end, line.Length - end);
    }

    /// <summary>The sample at which each point stands.</summary>
    private int[] Places(int samples)
    {
        var at = new int[times.Length];
        for (var p = 0; p < at.Length; p++)
            at[p] = Given(p, samples) ?? Between(at[p - 1], p, samples);
        return at;
    }

    /// <summary>Where the recipe puts a point. The first and the last stand at the ends if it says nothing.</summary>
    private int? Given(int point, int samples) => times[point] switch
    {
        { } seconds => Math.Max(0, Audio.Samples(seconds) + (seconds < 0 ? samples : 0)),
        null when point == 0 => 0,
        null when point == times.Length - 1 => samples,
        null => null,
    };

    private int Between(int previous, int point, int samples)
    {
        var next = point + 1;
        while (Given(next, samples) == null)
            next++;
        return previous + ((Given(next, samples)!.Value - previous) / (next - point + 1));
    }
}

/// <summary>Reads 5, [1, 0] or [0, [1, 0.05], 0], where [1, 0.05] is the value 1 after 0.05 seconds.</summary>
internal sealed class CurveReader : JsonConverter<Curve>
{
    public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var json = JsonElement.ParseValue(ref reader);
        var points = json.ValueKind == JsonValueKind.Array ? json.EnumerateArray().ToArray() : [json];
        return new Curve(points.Select(Value).ToArray(), points.Select(Time).ToArray());
    }

    private static float Value(JsonElement point) =>
        point.ValueKind == JsonValueKind.Array ? point[0].GetSingle() : point.GetSingle();

    private static float? Time(JsonElement point) =>
        point.ValueKind == JsonValueKind.Array ? point[1].GetSingle() : null;

    public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options) =>
        throw new NotSupportedException();
}
