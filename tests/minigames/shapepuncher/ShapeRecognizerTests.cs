using System.Numerics;
using ShapePuncher;

namespace MiniGames.Tests.ShapePuncher;

public sealed class ShapeRecognizerTests
{
    private const float Enough = 0.75f;

    private static readonly Dictionary<string, Vector2[]> shapes = new()
    {
        ["Circle"] = [.. Enumerable.Range(0, 40).Select(static i => new Vector2(MathF.Cos(i * MathF.Tau / 40), MathF.Sin(i * MathF.Tau / 40)))],
        ["Triangle"] = [new(-1, -0.8f), new(0, 0.9f), new(1, -0.8f)],
        ["TriangleDown"] = [new(-1, 0.8f), new(0, -0.9f), new(1, 0.8f)],
    };

    /// <summary>Drawn by unsteady fingers: leaning, squeezed, begun anywhere, either way round, not quite closed or drawn past the start.</summary>
    [Theory]
    [InlineData("Circle")]
    [InlineData("Triangle")]
    [InlineData("TriangleDown")]
    public void A_hundred_scribbles_are_read_rightly(string shape)
    {
        var read = Enumerable.Range(0, 100).Select(seed => Read(Scribble(shapes[shape], new Random(seed)))).CountBy(static id => id).ToDictionary();
        Assert.True(read.GetValueOrDefault(shape) >= 95, string.Join(", ", read));
        Assert.All(shapes.Keys.Where(other => other != shape), other => Assert.True(read.GetValueOrDefault(other) <= 2, string.Join(", ", read)));
    }

    /// <summary>What people draw to steer must not be taken for a blow.</summary>
    [Theory]
    [InlineData(new float[] { 0, 0, 100, 300 })]
    [InlineData(new float[] { 0, 0, 0, 200, 200, 200 })]
    [InlineData(new float[] { 0, 0, 150, 150, 0, 300, 150, 450 })]
    [InlineData(new float[] { 0, 0, 300, 10, 0, 20, 300, 30 })]
    [InlineData(new float[] { 0, 0, 200, 200, 0, 200, 200, 0 })]
    [InlineData(new float[] { 5, 5 })]
    public void Other_lines_are_nothing(float[] line) =>
        Assert.Equal("None", Read([.. line.Chunk(2).Select(static point => new Vector2(point[0], point[1]))]));

    private static string Read(Vector2[] stroke) => ShapeRecognizer.Recognize(stroke) is var (id, score) && score >= Enough ? id : "None";

    private static Vector2[] Scribble(Vector2[] shape, Random chance)
    {
        float Between(float least, float most) => least + ((most - least) * chance.NextSingle());

        var lean = Matrix3x2.CreateRotation(Between(-0.2f, 0.2f));
        var size = new Vector2(Between(60, 200), 0);
        size.Y = size.X * Between(0.75f, 1.3f);
        var (start, length, back) = (chance.NextSingle(), Between(0.92f, 1.08f), chance.Next(2) == 0);
        var stroke = new List<Vector2>();
        for (var part = 0f; part < length; part += 0.02f)
        {
            var at = (start + (back ? -part : part) + 2) % 1 * shape.Length;
            var corner = Vector2.Lerp(shape[(int)at % shape.Length], shape[((int)at + 1) % shape.Length], at % 1);
            stroke.Add((Vector2.Transform(corner, lean) * size) + new Vector2(Between(-0.06f, 0.06f), Between(-0.06f, 0.06f)) * size.X);
        }

        return [.. stroke];
    }
}
