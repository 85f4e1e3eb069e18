using System.Numerics;

namespace Engine;

/// <summary>Shows only as much of everything below its object as lies in its rectangle; the rest can't be touched either.</summary>
[Needs(typeof(UiRect))]
public sealed class RectMask : Component, IRaycastFilter
{
    /// <summary>How much smaller than the rectangle the opening is: left, lower, right and upper edge.</summary>
    public Vector4 Padding;

    internal RectMask? Outer { get; set; }

    /// <summary>The opening on the screen, as measured last.</summary>
    internal Bounds Opening { get; private set; }

    public bool Accepts(Vector2 screenPoint)
    {
        var rect = (UiRect)Transform;
        return rect.LocalPoint(screenPoint) is { } point && rect.Rect.Shrink(Padding).Contains(point);
    }

    internal void Measure(Camera? camera)
    {
        var rect = (UiRect)Transform;
        Opening = Bounds.Of(rect.Rect.Shrink(Padding), rect.ToWorld, camera);
        if (Outer != null)
            Opening = Opening.Cut(Outer.Opening);
    }

    private protected override void Switched() => CanvasTree.SetDirty();
}

/// <summary>The upright rectangle that something takes on the screen.</summary>
internal readonly record struct Bounds(Vector2 Min, Vector2 Max)
{
    public bool IsEmpty => Min.X >= Max.X || Min.Y >= Max.Y;

    public static Bounds Of(Rect rect, in Matrix4x4 toWorld, Camera? camera)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in (ReadOnlySpan<Vector2>)[rect.Min, rect.Max, new(rect.Min.X, rect.Max.Y), new(rect.Max.X, rect.Min.Y)])
        {
            var seen = Vector3.Transform(new Vector3(corner, 0), toWorld);
            if (camera != null)
                seen = camera.WorldToScreen(seen);
            (min, max) = (Vector2.Min(min, new Vector2(seen.X, seen.Y)), Vector2.Max(max, new Vector2(seen.X, seen.Y)));
        }

        return new Bounds(min, max);
    }

    public Bounds Cut(Bounds other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));

    public Rect ToRect() => new(Min, Max - Min);
}
