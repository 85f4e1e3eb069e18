using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using War.UI.InlineSprites;

namespace War.UI;

/// <summary>Where the links of a text are, and the lines below them.</summary>
internal static class LinkShapes
{
    private static readonly Color blue = new(0, 0, 1);

    /// <summary>A box for each line of a link.</summary>
    /// <param name="corners">Four for each letter, from the upper left clockwise.</param>
    public static void FindBoxes(List<Vertex> corners, int first, int last, List<Rect> boxes)
    {
        boxes.Clear();
        var seen = CollectionsMarshal.AsSpan(corners);
        var (min, max) = (Vector2.Zero, Vector2.Zero);
        for (var i = Math.Max(first, 0); i + 3 <= last && i + 3 < seen.Length; i += 4)
        {
            var (upper, lower) = (seen[i].Position, seen[i + 2].Position);
            var isNewLine = boxes.Count == 0 || (upper.X < max.X && (upper.Y + lower.Y) / 2 < min.Y);
            (min, max) = isNewLine
                ? (new Vector2(upper.X, lower.Y), new Vector2(lower.X, upper.Y))
                : (Vector2.Min(min, new Vector2(upper.X, lower.Y)), Vector2.Max(max, new Vector2(lower.X, upper.Y)));
            if (isNewLine)
                boxes.Add(default);
            boxes[^1] = new Rect(min, max - min);
        }
    }

    /// <summary>Adds a blue line, drawn with the middle of an underscore.</summary>
    public static void AddUnderline(Shape shape, Text text, Rect box, float bottom, float top)
    {
        var generator = Pool<TextGenerator>.Get();
        generator.Populate("_", text.SettingsFor(text.UiRect.Rect.Size));
        var middle = (generator.Vertices[0].Uv + generator.Vertices[2].Uv) / 2;
        Pool<TextGenerator>.Release(generator);

        var color = blue.ToBytes();
        var first = shape.Corners.Count;
        shape.Corners.Add(new Vertex(new Vector3(box.X, top, 0), middle, color));
        shape.Corners.Add(new Vertex(new Vector3(box.Max.X, top, 0), middle, color));
        shape.Corners.Add(new Vertex(new Vector3(box.Max.X, bottom, 0), middle, color));
        shape.Corners.Add(new Vertex(new Vector3(box.X, bottom, 0), middle, color));
        shape.AddQuad(first);
    }
}
