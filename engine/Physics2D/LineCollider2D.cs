using System.Numerics;
using System.Runtime.InteropServices;
using nkast.Aether.Physics2D.Dynamics;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;

namespace Engine;

/// <summary>Lines without an inside. When some of their points change, all other pieces stay as they are, so that long lines can change all the time.</summary>
public abstract class LineCollider2D : Collider2D
{
    private const float Smallest = 0.0001f;

    private readonly List<Vector2> line = [];
    private readonly List<LinePiece> pieces = [];
    private readonly HashSet<Fixture> gone = [];
    private Dictionary<LinePiece, (Fixture? First, Fixture? Second)> made = [];
    private Dictionary<LinePiece, (Fixture? First, Fixture? Second)> kept = [];
    private float radius;

    /// <summary>Makes each line a band of twice that width, with round ends.</summary>
    [Stored]
    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    /// <summary>Adds its lines.</summary>
    private protected abstract void ListLines();

    /// <summary>If it ends where it begins, it is a loop.</summary>
    private protected void AddLine(List<Vector2> points)
    {
        line.Clear();
        foreach (var point in points)
            if (line.Count == 0 ? float.IsFinite(point.X + point.Y) : AreApart(point, line[^1]))
                line.Add(point);
        if (line.Count == 0)
            return;

        var isLoop = line.Count > 3 && !AreApart(line[0], line[^1]);
        if (radius > 0 && !isLoop)
            pieces.Add(new LinePiece(line[0], line[0], null, null));
        for (var i = 1; i < line.Count; i++)
        {
            // Each piece of a thin line knows its neighbours, so that nothing trips over the joints between them.
            Vector2? before = radius > 0 ? null : i > 1 ? line[i - 2] : isLoop ? line[^2] : null;
            Vector2? after = radius > 0 ? null : i + 1 < line.Count ? line[i + 1] : isLoop ? line[1] : null;
            pieces.Add(new LinePiece(line[i - 1], line[i], before, after));
        }
    }

    private protected sealed override void Fill(List<NativeShape> shapes)
    {
        if (Fixtures.Count == 0)
            made.Clear();
        pieces.Clear();
        ListLines();
        foreach (var piece in pieces)
        {
            ref var here = ref CollectionsMarshal.GetValueRefOrAddDefault(kept, piece, out var isTwice);
            if (isTwice || made.Remove(piece, out here))
                continue;

            shapes.Clear();
            Physics2D.Shapes.AddPiece(piece, Offset, radius * Physics2D.Shapes.LargerScale);
            here = (shapes.Count > 0 ? Add(shapes[0]) : null, shapes.Count > 1 ? Add(shapes[1]) : null);
        }

        foreach (var (first, second) in made.Values)
        {
            if (first != null)
                gone.Add(first);
            if (second != null)
                gone.Add(second);
        }

        Remove(gone);
        gone.Clear();
        made.Clear();
        (made, kept) = (kept, made);
    }

    private static bool AreApart(Vector2 a, Vector2 b) => (a - b).Length() > Smallest;
}

/// <summary>A piece of a line between two points; if they are one, only the round end of a band.</summary>
/// <param name="Before">The neighbours of a thin one.</param>
internal readonly record struct LinePiece(Vector2 Start, Vector2 End, Vector2? Before, Vector2? After);
