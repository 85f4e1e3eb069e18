/*
 * Cuts strokes out of a CutCollider2D and draws what is left. Digger follows Way in fixed steps
 * and listens to the mouse only when the way is done; both go through DigTo, which cuts from the
 * last place to the new one. Rim reads the outlines of the same collider later in the frame.
 */
using System.Numerics;
using Engine;

namespace Showcase.Physics2D;

/// <summary>Digs along a way by itself, and wherever the mouse is held.</summary>
public sealed class Digger : Component
{
    public float Width = 0.65f;
    public float Speed = 6;
    public List<Vector2> Way = [];

    /// <summary>Dug from the beginning.</summary>
    public List<Vector2> Holes = [];

    private CutCollider2D ground = null!;
    private Vector2 finger;
    private int next;

    protected override void OnStart()
    {
        ground = Get<CutCollider2D>();
        foreach (var hole in Holes)
            ground.Cut(hole, hole, Width);
        // Way needs at least one point, as digging starts there.
        finger = Way[0];
    }

    protected override void OnFixedUpdate()
    {
        if (next < Way.Count)
        {
            var way = Way[next] - finger;
            // Never goes past the point: at a step of 0.02 s it moves 0.12 at most.
            var step = MathF.Min(way.Length(), Speed * Time.Step);
            // The comparison is exact because Min hands back the same length. A way of length zero
            // counts as done too, as happens at the first point.
            next += step == way.Length() ? 1 : 0;
            // A way of zero length has no direction, and normalizing it would give NaN.
            DigTo(step > 0 ? finger + (Vector2.Normalize(way) * step) : finger);
        }
        else if (Input.IsHeld(Key.MouseLeft))
        {
            var seen = Camera.Main!.ScreenToWorld(Input.Pointer, 10);
            var place = new Vector2(seen.X, seen.Y);
            // A new press begins at the pointer, or a trench would lead there from the last place.
            finger = Input.WasPressed(Key.MouseLeft) ? place : finger;
            DigTo(place);
        }
    }

    private void DigTo(Vector2 place)
    {
        ground.Cut(finger, place, Width);
        finger = place;
    }
}

/// <summary>Draws a line around what is left of the ground, and tells how much is gone.</summary>
public sealed class Rim : Component
{
    public SceneObject Line = null!;
    public TextMesh Share = null!;

    private readonly List<LineRenderer> lines = [];

    protected override void OnLateUpdate()
    {
        var ground = Get<CutCollider2D>();
        var outlines = ground.Outlines;
        while (lines.Count < outlines.Count)
            lines.Add(Scene.Create(Line, Object).Get<LineRenderer>());
        // Goes through all lines, not all outlines: those left over are emptied and kept for
        // later.
        for (var i = 0; i < lines.Count; i++)
        {
            lines[i].Points.Clear();
            if (i < outlines.Count)
                foreach (var point in outlines[i])
                    lines[i].Points.Add(Transform.PointToWorld(new Vector3(point, -0.1f)));
        }

        Share.Content = $"{ground.Cleared:P0}";
    }
}
