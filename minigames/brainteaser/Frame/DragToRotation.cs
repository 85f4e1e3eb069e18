using System.Numerics;
using Engine;
using VeskBrainTeaser.Scripts.Level;
using Touch = VeskBrainTeaser.Scripts.Level.Touch;

namespace VeskBrainTeaser.SampleFrame02.Scripts.Activity._2D;

/// <summary>Turns something while the finger goes round the middle of the screen.</summary>
public sealed class DragToRotation : Component, IHandled
{
    /// <summary>0 holds it.</summary>
    public float speed = 1;
    public Transform target = null!;

    private Vector2 last;

    protected override void OnMouseDown() => last = Input.Pointer;

    protected override void OnMouseDrag()
    {
        var now = Input.Pointer;
        var way = (now - last) * (Touch.UnitsPerPixel * speed * 0.5f); // degrees
        last = now;
        target.LocalAngles += new Vector3(0, 0, (now.Y > Screen.Height / 2f ? -way.X : way.X) + (now.X < Screen.Width / 2f ? -way.Y : way.Y));
    }
}
