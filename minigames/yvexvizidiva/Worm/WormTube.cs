using System.Numerics;
using Engine;

namespace YvexViziDiva;

/// <summary>
/// The worm's trunk while it crawls: a tube that goes through all the cells where its head has been, and so never comes apart
/// at a bend. Whenever it rests, it is shown by its segments again.
/// </summary>
public sealed class WormTube : Component
{
    private const int PointsPerCell = 6;
    private const float TailRing = 0.18f; // from the middle of its cell
    private const float RingLength = 0.36f;

    /// <summary>From the outline inwards.</summary>
    public List<LineRenderer> Layers = [];

    /// <summary>One stripe across; the others are copies.</summary>
    public LineRenderer Ring = null!;

    private readonly List<Vector3> way = []; // cells, from the head to where the tail has been
    private readonly List<LineRenderer> rings = [];
    private List<WormPart> parts = [];
    private float timePerCell;
    private float behind; // cells that are still to be gone
    private bool isLeaving;

    internal void Dress(IReadOnlyList<Color> colors)
    {
        for (var i = 0; i < Layers.Count; i++)
            Layers[i].SetColors(colors[i], colors[i]);
        Ring.SetColors(colors[^1], colors[^1]);
    }

    /// <summary>Sends the head into a cell, and everybody else after it.</summary>
    /// <param name="isLeaving">Who is there disappears.</param>
    internal void Crawl(List<WormPart> parts, Vector3 goal, float timePerCell, bool isLeaving = false)
    {
        (this.parts, this.timePerCell, this.isLeaving) = (parts, timePerCell, isLeaving);
        if (behind == 0)
        {
            way.Clear();
            foreach (var part in parts)
                way.Add(part.Transform.Position);
        }

        way.Insert(0, goal);
        behind++;
        for (var i = 0; i < parts.Count; i++)
            parts[i].StepTo(way[i]);
        Show();
    }

    /// <summary>All are where they belong.</summary>
    internal void Arrive()
    {
        if (behind == 0)
            return;

        behind = 0;
        parts[0].rotator.Position = parts[0].Transform.Position;
        Show();
    }

    protected override void OnUpdate()
    {
        if (behind == 0)
            return;

        behind -= Time.Step / timePerCell;
        if (behind <= 0.001f)
            Arrive();
        else
            Show();
    }

    private void Show()
    {
        var isSeen = behind > 0;
        Object.Active = isSeen;
        for (var i = 1; i < parts.Count; i++)
            parts[i].render.Enabled = !isSeen && !isLeaving;
        if (!isSeen)
            return;

        parts[0].rotator.Position = Vector3.Lerp(way[0], way[1], Math.Min(behind, 1));
        var line = Layers[0].Points;
        line.Clear();
        line.Add(parts[0].rotator.Position);
        var last = parts.Count - 1 + behind;
        for (var place = behind + (0.5f / PointsPerCell); place < last; place += 1f / PointsPerCell)
            line.Add(PointAt(place));
        line.Add(PointAt(last));
        for (var i = 1; i < Layers.Count; i++)
        {
            Layers[i].Points.Clear();
            Layers[i].Points.AddRange(line);
        }

        ShowRings();
    }

    private void ShowRings()
    {
        while (rings.Count < parts.Count - 1)
            rings.Add(Scene.Create(Ring.Object, Object).Get<LineRenderer>());
        for (var i = 0; i < rings.Count; i++)
        {
            var ring = rings[i];
            ring.Object.Active = i < parts.Count - 1;
            if (!ring.Object.Active)
                continue;

            var place = i + 1 + behind - (i == parts.Count - 2 ? TailRing : 0);
            var ahead = PointAt(place - 0.1f) - PointAt(place + 0.1f);
            var side = ahead == Vector3.Zero ? ahead : Vector3.Normalize(new Vector3(-ahead.Y, ahead.X, 0)) * RingLength / 2;
            ring.Points.Clear();
            ring.Points.Add(PointAt(place) + side);
            ring.Points.Add(PointAt(place) - side);
        }
    }

    /// <param name="place">In cells behind the first one. Corners are rounded as in the pictures of the segments.</param>
    private Vector3 PointAt(float place)
    {
        var cell = Math.Clamp((int)MathF.Round(place), 0, way.Count - 1);
        var middle = way[cell];
        var before = cell > 0 ? way[cell - 1] : middle + middle - way[1];
        var after = cell + 1 < way.Count ? way[cell + 1] : middle + middle - before;
        var part = Math.Clamp(place - cell + 0.5f, 0, 1);
        var (from, to) = ((before + middle) / 2, (middle + after) / 2);
        return Vector3.Lerp(Vector3.Lerp(from, middle, part), Vector3.Lerp(middle, to, part), part);
    }
}
