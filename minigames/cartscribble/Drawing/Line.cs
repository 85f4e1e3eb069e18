using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>One stroke, as it is seen before the race: on the near side while it is drawn, then on both.</summary>
public sealed class Line : Component
{
    private const float MostShift = 0.4f;
    private const float Spoke = 0.3f; // so long it is left alone, more and more

    private readonly List<Bar> bars = [];
    private Mesh mesh = null!;

    public MeshRenderer Near = null!;
    public MeshRenderer Far = null!;
    public float Radius = 0.1f;
    public Color Color;
    public Color Edge;

    /// <summary>Its points, seen from the middle of the cart.</summary>
    public List<Vector2> posList { get; } = [];

    /// <summary>Those that it runs through.</summary>
    public List<Axis> axisList { get; } = [];

    public ListView<Bar> Bars => new(bars);

    public void Add(Vector2 point)
    {
        if (posList.Count > 0)
            Add(new Bar(posList[^1], point));
        posList.Add(point);
    }

    /// <summary>Nobody draws a ring so exactly that its ends meet.</summary>
    public void Close()
    {
        const int fewest = 6;
        const float gap = 0.45f;
        if (posList.Count > fewest && Vector2.Distance(posList[0], posList[^1]) < gap)
            Add(posList[0]);
    }

    /// <summary>Joins an axle, by a spoke if need be.</summary>
    public void Connect(Axis axis, Vector2 place, Vector2 point)
    {
        axisList.Add(axis);
        Add(point);
        Add(new Bar(place, point));
    }

    /// <summary>
    /// Moves a wheel, but not its spoke, so that the axle is in its middle: nobody draws so exactly, and it would hobble.
    /// </summary>
    public void Center(Vector2 place)
    {
        var (area, middle) = (0f, Vector2.Zero);
        for (var i = 0; i < posList.Count; i++)
        {
            var (from, to) = (posList[i] - place, posList[(i + 1) % posList.Count] - place);
            var part = (from.X * to.Y) - (from.Y * to.X);
            area += part;
            middle += (from + to) * part / 3;
        }

        if (MathF.Abs(area) < 0.1f)
            return;

        var shift = -middle / area;
        shift *= Math.Min(1, MostShift / Math.Max(shift.Length(), MostShift));
        for (var i = 0; i < posList.Count; i++)
            posList[i] = Shift(posList[i]);
        for (var i = 0; i < bars.Count; i++)
            bars[i] = new Bar(Shift(bars[i].From), Shift(bars[i].To));
        mesh.Clear();
        foreach (var bar in bars)
            DrawnBar.Add(mesh, bar, Radius, Color, Edge);
        mesh.Apply();

        Vector2 Shift(Vector2 point) => point + (shift * Math.Min(1, Vector2.Distance(point, place) / Spoke));
    }

    public float ReachFrom(Vector2 place)
    {
        var reach = 0f;
        foreach (var point in posList)
            reach = Math.Max(reach, Vector2.Distance(place, point));
        return reach + Radius;
    }

    /// <summary>Turns to wood: now it is on the other side, too.</summary>
    public void Finish() => Far.Mesh = mesh;

    /// <summary>Whether it runs round a place, at least most of the way.</summary>
    public bool Surrounds(Vector2 place)
    {
        const float most = 0.75f * MathF.Tau;
        var turned = 0f;
        for (var i = 1; i < posList.Count; i++)
        {
            var (from, to) = (posList[i - 1] - place, posList[i] - place);
            turned += MathF.Atan2((from.X * to.Y) - (from.Y * to.X), Vector2.Dot(from, to));
        }

        return MathF.Abs(turned) > most;
    }

    public bool Touches(Line other)
    {
        const float near = 0.25f;
        foreach (var point in posList)
        {
            foreach (var second in other.posList)
            {
                if (Vector2.Distance(point, second) < near)
                    return true;
            }
        }

        return false;
    }

    protected override void OnCreate()
    {
        mesh = new Mesh();
        Near.Mesh = mesh;
    }

    private void Add(Bar bar)
    {
        if (Vector2.Distance(bar.From, bar.To) < 0.02f)
            return;

        bars.Add(bar);
        DrawnBar.Add(mesh, bar, Radius, Color, Edge);
        mesh.Apply();
    }
}
