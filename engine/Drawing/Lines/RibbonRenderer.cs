using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A flat band along some points that turns its broad side to the camera.</summary>
public abstract class RibbonRenderer : Renderer
{
    public float Width = 0.1f;

    /// <summary>The part of the width along the band, from 0 at its start to 1 at its end; all of it if there are no keys.</summary>
    public Curve Widths = new();

    /// <summary>The colours along the band.</summary>
    public Gradient Colors = new();

    /// <summary>The picture on it, from one end to the other.</summary>
    public Texture? Texture;

    /// <summary>The length after which the picture begins anew, if that is more than 0.</summary>
    public float TextureLength;

    /// <summary>The steps in which corners and ends are rounded; 0 leaves them sharp.</summary>
    [Stored]
    public int Rounding { get; set => field = Limit.Keep(value, 0, 100, "RibbonRenderer.Rounding"); }

    private readonly Ribbon ribbon = new();

    public override Box Bounds
    {
        get
        {
            var bounds = Box.Of(GetWorldPoints());
            return bounds.IsEmpty ? bounds : new Box(bounds.Min - new Vector3(Width), bounds.Max + new Vector3(Width));
        }
    }

    /// <summary>Sets the colours of both ends.</summary>
    public void SetColors(Color start, Color end)
    {
        Colors.Keys.Clear();
        Colors.Keys.Add(new GradientKey { Time = 0, Color = start });
        Colors.Keys.Add(new GradientKey { Time = 1, Color = end });
    }

    /// <summary>Sets the widths of both ends.</summary>
    public void SetWidths(float start, float end)
    {
        Width = Math.Max(start, end);
        Widths = Width > 0 ? Curve.Straight(0, start / Width, 1, end / Width) : new Curve();
    }

    protected internal override void Draw(DrawList list)
    {
        if (TextureLength > 0 && Texture != null)
            Texture.RepeatUnlessTold();
        var shape = ribbon.Fill(this, GetWorldPoints(), list);
        list.Add(shape, Texture, Material, Matrix4x4.Identity, Color.White);
    }

    private protected abstract ReadOnlySpan<Vector3> GetWorldPoints();
}

/// <summary>A line through some points.</summary>
public sealed class LineRenderer : RibbonRenderer
{
    /// <summary>To be read and changed at any time.</summary>
    public List<Vector3> Points = [];

    /// <summary>Whether the points are places in the world; if not, they move with the object.</summary>
    public bool InWorldSpace = true;

    /// <summary>Whether the last point is joined to the first.</summary>
    public bool Loop;

    private readonly List<Vector3> inWorld = [];

    private protected override ReadOnlySpan<Vector3> GetWorldPoints()
    {
        if (InWorldSpace && !Loop)
            return CollectionsMarshal.AsSpan(Points);

        inWorld.Clear();
        var toWorld = InWorldSpace ? Matrix4x4.Identity : Transform.ToWorld;
        foreach (var point in Points)
            inWorld.Add(Vector3.Transform(point, toWorld));
        if (Loop && inWorld.Count > 2)
            inWorld.Add(inWorld[0]);
        return CollectionsMarshal.AsSpan(inWorld);
    }
}

/// <summary>A band that the object leaves behind where it has been.</summary>
public sealed class TrailRenderer : RibbonRenderer
{
    /// <summary>How long it stays, in seconds.</summary>
    public float Lifetime = 1;

    /// <summary>How far the object must go before the trail gets another point.</summary>
    public float PointDistance = 0.1f;

    public bool IsEmitting = true;

    private readonly List<Vector3> points = []; // the newest last, which follows the object
    private readonly List<float> times = [];

    /// <summary>Where it lies, from its old end to the object.</summary>
    public ListView<Vector3> Points => new(points);

    public void Clear()
    {
        points.Clear();
        times.Clear();
    }

    protected internal override void OnEnable() => Clear();

    protected internal override void OnLateUpdate()
    {
        var old = 0;
        while (old < times.Count && times[old] < Time.Now - Lifetime)
            old++;
        points.RemoveRange(0, old);
        times.RemoveRange(0, old);
        if (!IsEmitting)
            return;

        var place = Transform.Position;
        if (points.Count > 1 && Vector3.Distance(points[^2], place) < PointDistance)
        {
            (points[^1], times[^1]) = (place, Time.Now);
            return;
        }

        points.Add(place);
        times.Add(Time.Now);
    }

    private protected override ReadOnlySpan<Vector3> GetWorldPoints() => CollectionsMarshal.AsSpan(points);
}
