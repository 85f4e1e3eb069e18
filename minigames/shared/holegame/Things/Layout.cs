using System.Numerics;
using Engine;

namespace HoleGame;

public enum Form
{
    /// <summary>On a circle, or on a part of it.</summary>
    Ring,

    /// <summary>From the middle outwards.</summary>
    Spiral,

    /// <summary>In rows of equal length.</summary>
    Block,

    /// <summary>On a line, which may wind.</summary>
    Snake,

    /// <summary>Round, and evenly filled.</summary>
    Disc,

    /// <summary>On the outline of a picture, as on a circle.</summary>
    Triangle,

    /// <inheritdoc cref="Triangle"/>
    Square,

    /// <inheritdoc cref="Triangle"/>
    Star,

    /// <inheritdoc cref="Triangle"/>
    Flower,

    /// <inheritdoc cref="Triangle"/>
    Heart,
}

/// <summary>Things that lie together.</summary>
public sealed class Shape
{
    // From Form.Triangle on.
    private static readonly Vector2[][] outlines =
    [
        Draw(3, static _ => 1),
        Draw(4, static _ => 1),
        Draw(10, static corner => corner % 2 == 0 ? 1 : 0.5f),
        Draw(40, static corner => 0.8f + (0.2f * MathF.Cos(corner * MathF.Tau / 8))),
        Draw(36, static corner => HeartAt(corner * MathF.Tau / 36)),
    ];

    /// <summary>Of several, each comes in turn.</summary>
    public SceneObject[] Things = [];

    public Form Form;
    public Vector2 At;
    public int Count = 1;

    /// <summary>From one thing to the next.</summary>
    public float Gap = 0.06f;

    /// <summary>The radius of a ring or an outline, and that at which a spiral or a disc begins; how far a snake winds to either side; the length of a block's rows.</summary>
    public float Size;

    /// <summary>In degrees to the right.</summary>
    public float Turn;

    /// <summary>How the things stand in it, in degrees.</summary>
    public float Facing;

    /// <summary>Of the things, where it isn't their own.</summary>
    public float Scale;

    /// <summary>Around an outline whose furthest corner is one from the middle.</summary>
    public static float LengthOf(Form outline)
    {
        var corners = OutlineOf(outline);
        return corners.Zip([.. corners[1..], corners[0]], Vector2.Distance).Sum();
    }

    /// <summary>Where each thing goes, and to where it looks.</summary>
    public IEnumerable<(Vector2 Place, float Angle)> GetPlaces()
    {
        var turn = Matrix3x2.CreateRotation(-Turn * MathF.PI / 180);
        for (var i = 0; i < Count; i++)
        {
            var (place, angle) = PlaceOf(i);
            yield return (At + Vector2.Transform(place, turn), angle + Turn + Facing);
        }
    }

    private (Vector2 Place, float Angle) PlaceOf(int i)
    {
        switch (Form)
        {
            case Form.Ring:
                return OnCircle(Size, i * Gap / Size);
            case Form.Spiral:
                // It is as far from one turn to the next as from thing to thing.
                var start = Size * MathF.Tau / Gap;
                var angle = MathF.Sqrt((start * start) + (2 * MathF.Tau * i));
                return OnCircle(Gap * angle / MathF.Tau, angle);
            case Form.Block:
                var columns = Math.Max(1, (int)MathF.Round(Size / Gap));
                var rows = (Count + columns - 1) / columns;
                return (new Vector2((i % columns) - ((columns - 1) / 2f), (i / columns) - ((rows - 1) / 2f)) * Gap, 0);
            case Form.Snake:
                var along = i * Gap * (Size > 0 ? 0.7f : 1);
                return (new Vector2(Size * MathF.Sin(along * 9), along), 0);
            case Form.Disc:
                const float goldenAngle = 2.399963f;
                return OnCircle(MathF.Sqrt((Size * Size) + (Gap * Gap * 0.3136f * (i + 0.5f))), i * goldenAngle);
            default:
                return OnOutline(OutlineOf(Form), i * Gap / Size);
        }
    }

    private (Vector2 Place, float Angle) OnOutline(Vector2[] corners, float way)
    {
        for (var i = 0; ; i = (i + 1) % corners.Length)
        {
            var (from, to) = (corners[i], corners[(i + 1) % corners.Length]);
            var length = Vector2.Distance(from, to);
            if (way <= length)
                return (Vector2.Lerp(from, to, way / length) * Size, MathF.Atan2(to.X - from.X, to.Y - from.Y) * 180 / MathF.PI);
            way -= length;
        }
    }

    private static Vector2[] OutlineOf(Form form) => outlines[form - Form.Triangle];

    /// <summary>Corners all around, each so far from the middle.</summary>
    private static Vector2[] Draw(int corners, Func<int, float> distance) =>
        [.. Enumerable.Range(0, corners).Select(i => OnCircle(distance(i), i * MathF.Tau / corners).Place)];

    /// <summary>From the notch around to the notch.</summary>
    private static float HeartAt(float angle)
    {
        var side = MathF.Abs(angle - MathF.PI) / MathF.PI; // 0 at the tip, 1 in the notch
        return side < 0.7f ? 1 - (0.35f * MathF.Sin(side * MathF.PI / 0.7f)) : 1 - (0.6f * MathF.Pow((side - 0.7f) / 0.3f, 2));
    }

    private static (Vector2 Place, float Angle) OnCircle(float radius, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return (new Vector2(sin, cos) * radius, (angle * 180 / MathF.PI) + 90);
    }
}

/// <summary>Fills a part of a level with what lies or stands there. Where shapes overlap, the first one stays whole; what has a scale of its own stands close together.</summary>
public sealed class Layout : Component
{
    public List<Shape> Shapes = [];

    /// <summary>What lies there after all, each with the number of its shape.</summary>
    public static List<(int Shape, Vector2 Place, float Angle)> Arrange(IReadOnlyList<Shape> shapes)
    {
        var things = new List<(int Shape, Vector2 Place, float Angle)>();
        foreach (var (i, shape) in shapes.Index())
        {
            var others = things.Count;
            foreach (var (place, angle) in shape.GetPlaces())
                if (shape.Scale > 0 || !things.Take(others).Any(other => Vector2.Distance(other.Place, place) < (shapes[other.Shape].Gap + shape.Gap) * 0.48f))
                    things.Add((i, place, angle));
        }

        return things;
    }

    protected override void OnCreate()
    {
        foreach (var (i, (number, place, angle)) in Arrange(Shapes).Index())
        {
            var shape = Shapes[number];
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180);
            var thing = Scene.Create(shape.Things[i % shape.Things.Length], new Vector3(place.X, 0, place.Y), turn, Object);
            if (shape.Scale > 0)
                thing.Transform.LocalScale = new Vector3(shape.Scale);
        }
    }
}
