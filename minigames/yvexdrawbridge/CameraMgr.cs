using System.Numerics;
using Bridges;
using Engine;

namespace YvexDrawBridge;

/// <summary>Sees as much of a level as the table of levels says. Where that is very much, it comes nearer while a prop is drawn, and goes along with the finger.</summary>
public sealed class CameraMgr : Bridges.CameraMgr
{
    /// <summary>In degrees, around what the table counts.</summary>
    private const float Margin = 2.5f;

    /// <summary>The most that is seen while a prop is drawn.</summary>
    private const float LargestNearView = 65;

    /// <summary>How far the view goes along with a finger that crosses the screen.</summary>
    private const float Drift = 10;

    private (Vector3 Place, float Size)? before; // it came nearer

    protected override float RestSize => BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!.config.baseFov + Margin;

    public override void Show(SpanLevel level)
    {
        before = null;
        base.Show(level);
    }

    /// <summary>What is seen below the finger stays there.</summary>
    public void ComeNear(Vector2 finger)
    {
        if (MathF.Min(ViewSize, RestSize) <= LargestNearView)
            return;

        before = (camMain.Transform.Position, ViewSize);
        var distance = -camMain.Transform.Position.Z;
        var seen = camMain.ScreenToWorld(finger, distance);
        SetViewSize(LargestNearView);
        camMain.Transform.Position += (seen - camMain.ScreenToWorld(finger, distance)) with { Z = 0 };
    }

    /// <param name="way">The finger's, on the screen.</param>
    public void GoAlong(Vector2 way)
    {
        if (before != null)
            camMain.Transform.Position += new Vector3(way * Drift / Screen.Width, 0);
    }

    public void GoBack()
    {
        if (before is { } view)
            (camMain.Transform.Position, camMain.FieldOfView) = view;
        before = null;
    }
}
