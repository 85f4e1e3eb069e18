using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Pack.Solids;

/// <summary>Lines that a shape follows: a list of points, or the text of an SVG path, which has curves of its own.</summary>
[JsonConverter(typeof(DrawingReader))]
internal sealed record Drawing(IReadOnlyList<IReadOnlyList<Vector3>> Lines, bool IsPath)
{
    /// <summary>Its lines as closed outlines.</summary>
    public IEnumerable<Contour> Outlines => Lines.Select(line => new Contour(Flat(IsRing(line) ? line.SkipLast(1) : line), true));

    /// <summary>Its first line as the profile of something round, closed at the axis if it isn't a ring.</summary>
    public Contour Profile
    {
        get
        {
            var line = Lines[0].Select(point => point with { X = MathF.Abs(point.X) }).ToList();
            if (IsRing(line))
                return new Contour(Flat(line.SkipLast(1)), true).Counterclockwise();

            var points = Flat(line);
            if (points[0].X > 0)
                points.Insert(0, points[0] with { X = 0 });
            if (points[^1].X > 0)
                points.Add(points[^1] with { X = 0 });
            var profile = new Contour(points, false);
            return profile.Turning < 0 ? profile.Reversed() : profile;
        }
    }

    public static bool IsRing(IReadOnlyList<Vector3> line) => line.Count > 2 && line[0] == line[^1];

    /// <summary>The same, centred, its longer side as given.</summary>
    public Drawing Fitted(float size)
    {
        var points = Lines.SelectMany(line => line).ToList();
        Vector3 low = points.Aggregate(Vector3.Min), high = points.Aggregate(Vector3.Max), extent = high - low;
        var scale = size / MathF.Max(extent.X, MathF.Max(extent.Y, extent.Z));
        return this with { Lines = Lines.Select(line => line.Select(point => (point - ((low + high) / 2)) * scale).ToList()).ToList() };
    }

    private static List<Vector2> Flat(IEnumerable<Vector3> line) => line.Select(point => new Vector2(point.X, point.Y)).ToList();
}

internal sealed class DrawingReader : JsonConverter<Drawing>
{
    public override Drawing Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.String)
            return new Drawing(SvgPath.Read(reader.GetString()!).Select(Upright).ToList(), IsPath: true);

        var points = JsonSerializer.Deserialize<float[][]>(ref reader, options)!;
        return new Drawing([points.Select(point => new Vector3(point[0], point[1], point.ElementAtOrDefault(2))).ToList()], IsPath: false);
    }

    // With y upwards, and the right way round for someone who looks at the solid's front.
    private static List<Vector3> Upright(List<Vector2> line) => line.Select(point => new Vector3(-point, 0)).ToList();

    public override void Write(Utf8JsonWriter writer, Drawing value, JsonSerializerOptions options) => throw new NotSupportedException();
}
