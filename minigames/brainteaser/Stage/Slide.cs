using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Can be pushed along a line.</summary>
public sealed class Slide : Component, IHandled
{
    /// <summary>The ends of the line, in its parent.</summary>
    public Vector3 From;
    public Vector3 To;

    /// <summary>How much lower it is at the end of the line, as a blind that is rolled up.</summary>
    public float Rolled;

    private Vector2 finger;
    private float part;
    private float before;

    protected override void OnMouseDown() => (finger, before) = (Touch.Pointer, part);

    protected override void OnMouseDrag()
    {
        var line = Touch.Flat(To - From);
        part = Math.Clamp(before + (Vector2.Dot(Touch.Pointer - finger, line) / line.LengthSquared()), 0, 1);
        Transform.LocalScale = Transform.LocalScale with { Y = 1 - (Rolled * part) };
        Transform.LocalPosition = Vector3.Lerp(From, To, part) with { Z = Transform.LocalPosition.Z };
    }

    protected override void OnMouseUp()
    {
        if (part > 0.5f)
            Get<Stage>(In.Parents).PutHandAway();
    }
}
