using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02.Scripts.Utilities.Utilities;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Shows a line from where the finger pressed to where it is.</summary>
public sealed class LineControll : Component, IHandled
{
    private const float LengthOfLine = 5.4f; // of the picture

    public Transform line = null!;

    private Vector3 start;

    private static Vector3 Here => Utilities.GetWorldMousePos() with { Z = 0 };

    protected override void OnMouseDown()
    {
        start = Here;
        OnMouseDrag();
        line.Object.Active = true;
    }

    protected override void OnMouseDrag() => Utilities2D.VectorStretch(start, Here, line, LengthOfLine);

    protected override void OnMouseUp() => line.Object.Active = false;
}
