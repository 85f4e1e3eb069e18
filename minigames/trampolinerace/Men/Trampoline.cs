using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>One of a row. Those ahead of a man swallow the balls that would come to lie on them.</summary>
public sealed class Trampoline : Component
{
    private const float Depth = 0.3f;
    private const float Swing = 0.6f;

    public bool isAI;
    public Transform Mat = null!;

    /// <summary>The zone in which balls vanish.</summary>
    public SceneObject Collider = null!;

    private Vector3 rest;

    public bool canStopBall { get; private set; } = true;

    public void setCanStopBall(bool canstop) => Collider.Active = canStopBall = canstop;

    /// <summary>Somebody has landed on it.</summary>
    public void Dip()
    {
        Tweens.Kill(Mat);
        Mat.LocalPosition = rest;
        Mat.PunchPosition(new Vector3(0, -Depth, 0), Swing, 3, 0.6f);
    }

    protected override void OnCreate() => rest = Mat.LocalPosition;
}

public sealed class TrampolineStopColloder : Component
{
    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Name.Contains("Ball"))
            other.Object.Destroy();
    }
}
