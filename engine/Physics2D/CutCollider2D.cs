using System.Numerics;
using Clipper2Lib;

namespace Engine;

/// <summary>
/// An area from which pieces are cut, like ground that is dug. Its outlines are lines to stand on, and its
/// <see cref="Mask"/> hides what is gone from the picture.
/// </summary>
public sealed class CutCollider2D : LineCollider2D
{
    private const double Steps = 1 << 17; // in which its longer side is measured
    private const double Crumb = 1e-6; // of its size: smaller pieces are gone too
    private const int StampPoints = 32;

    /// <summary>What shows it. Its material needs the shader "Cut".</summary>
    public Renderer? Look;

    /// <summary>The pixels of the mask's longer side.</summary>
    public int MaskSize = 512;

    private readonly Paths64 stamps = []; // yet to be taken away
    private readonly List<List<Vector2>> outlines = [];
    private List<Vector2> points = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0.5f, 0.5f), new(-0.5f, 0.5f)];
    private Paths64 left = [];
    private double whole;
    private Rect place;
    private double scale;
    private Texture? mask;
    private (Matrix4x4 ToWorld, Vector2 Offset, Rect Place) shown;

    public CutCollider2D() => Restore();

    /// <summary>Its outline before anything was cut. Setting it makes it whole again.</summary>
    [Stored]
    public List<Vector2> Points
    {
        get => points;
        set
        {
            points = [.. value];
            Restore();
        }
    }

    /// <summary>What is left of one that was cut, so that its copies have the cuts, too.</summary>
    [Stored]
    internal List<List<Vector2>>? Left
    {
        get => Cleared > 0 ? outlines : null;
        set
        {
            if (value == null)
                return;

            left = [.. value.Select(Trace)];
            Outline();
            ChangeSome();
        }
    }

    /// <summary>The share of it that is gone, from 0 to 1.</summary>
    public float Cleared
    {
        get
        {
            TakeAway();
            return whole > 0 ? Math.Clamp((float)(1 - (Clipper.Area(left) / whole)), 0, 1) : 0;
        }
    }

    /// <summary>The closed lines around what is left and around its holes, seen from the object. They change with the next cut.</summary>
    public IReadOnlyList<IReadOnlyList<Vector2>> Outlines
    {
        get
        {
            TakeAway();
            return outlines;
        }
    }

    /// <summary>Grows with each change of the outlines.</summary>
    internal int Changes { get; private set; }

    /// <summary>White where it was cut, without colour where it is whole. It covers the rectangle around the points.</summary>
    public Texture Mask => mask != null ? mask : mask = MakeMask();

    /// <summary>Makes it whole again.</summary>
    public void Restore()
    {
        var min = points.Aggregate(new Vector2(float.PositiveInfinity), Vector2.Min);
        place = new Rect(min, points.Aggregate(new Vector2(float.NegativeInfinity), Vector2.Max) - min);
        scale = Steps / MathF.Max(MathF.Max(place.Width, place.Height), 1e-6f);
        left = Clipper.Union([Trace(points)], FillRule.NonZero);
        whole = Clipper.Area(left);
        stamps.Clear();
        Outline();
        if (mask != null)
        {
            mask.Fill(Color.Clear);
            mask.Apply();
        }

        ChangeSome();
    }

    /// <summary>Takes away all that is as near to a line as that. Points and distance are those of the world.</summary>
    public void Cut(Vector2 from, Vector2 to, float distance)
    {
        Span<Vector2> stamp = stackalloc Vector2[StampPoints];
        var ahead = MathF.Atan2(to.Y - from.Y, to.X - from.X);
        for (var i = 0; i < StampPoints; i++)
        {
            // The first half goes round the end, the other one round the start.
            var isAtEnd = i < StampPoints / 2;
            var turn = ahead - (MathF.PI / 2) + (MathF.PI * (isAtEnd ? i : i - 1) / ((StampPoints / 2) - 1));
            stamp[i] = (isAtEnd ? to : from) + (new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * distance);
        }

        Cut(stamp);
    }

    /// <summary>Takes away all that lies within an outline in the world.</summary>
    public void Cut(ReadOnlySpan<Vector2> stamp)
    {
        if (!Matrix4x4.Invert(Transform.ToWorld, out var toLocal))
            return;

        var outline = new List<Vector2>(stamp.Length);
        foreach (var point in stamp)
            outline.Add(Vector2.Transform(point, toLocal) - Offset);
        var path = Trace(outline);
        if (Clipper.Area(path) < 0)
            path.Reverse(); // else two that overlap would cancel each other out
        stamps.Add(path);
        if (mask != null)
            Paint(mask, path);
        ChangeSome();
    }

    protected internal override void OnLateUpdate()
    {
        var now = (Transform.ToWorld, Offset, place);
        if (Look == null || (mask != null && shown == now))
            return;

        shown = now;
        Matrix4x4.Invert(Transform.ToWorld, out var toMask);
        toMask *= Matrix4x4.CreateTranslation(-Offset.X - place.X, -Offset.Y - place.Max.Y, 0);
        toMask *= Matrix4x4.CreateScale(1 / place.Width, -1 / place.Height, 1); // textures begin at the top
        Look.Values.Set("_Mask", Mask);
        Look.Values.Set("_ToMask", toMask);
    }

    private protected override void ListLines()
    {
        TakeAway();
        foreach (var outline in outlines)
            AddLine(outline);
    }

    private protected override void DestroyOwn()
    {
        base.DestroyOwn();
        if (mask != null)
            mask.DestroyNow();
    }

    private Path64 Trace(List<Vector2> outline)
    {
        var path = new Path64(outline.Count);
        foreach (var point in outline)
            if (float.IsFinite(point.X + point.Y))
                path.Add(new Point64((point.X - place.X) * scale, (point.Y - place.Y) * scale));
        return path;
    }

    private void TakeAway()
    {
        if (stamps.Count == 0)
            return;

        left = Clipper.Difference(left, stamps, FillRule.NonZero);
        stamps.Clear();
        left.RemoveAll(path => Math.Abs(Clipper.Area(path)) < whole * Crumb);
        Outline();
    }

    private void Outline()
    {
        Changes++;
        outlines.Clear();
        foreach (var path in left)
        {
            var outline = new List<Vector2>(path.Count + 1);
            foreach (var point in path)
                outline.Add(place.Min + new Vector2((float)(point.X / scale), (float)(point.Y / scale)));
            outline.Add(outline[0]);
            outlines.Add(outline);
        }
    }

    private Texture MakeMask()
    {
        var pixel = MathF.Max(place.Width, place.Height) / MaskSize;
        var made = new Texture(Math.Max((int)(place.Width / pixel), 1), Math.Max((int)(place.Height / pixel), 1));
        TakeAway();
        foreach (var path in Clipper.Difference([Trace(points)], left, FillRule.NonZero))
            Paint(made, path);
        return made;
    }

    private void Paint(Texture onto, Path64 path)
    {
        var (x, y) = (onto.Width / (place.Width * scale), onto.Height / (place.Height * scale));
        var outline = new List<Vector2>(path.Count);
        foreach (var point in path)
            outline.Add(new Vector2((float)(point.X * x), (float)(point.Y * y)));
        Stamp.Paint(onto, outline);
    }
}
