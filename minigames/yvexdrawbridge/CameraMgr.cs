using System.Numerics;
using Bridges;
using Engine;

namespace YvexDrawBridge;

/// <summary>Sees as much of a level as the table of levels says. Where that is very much, it comes nearer while a prop is drawn.</summary>
public sealed class CameraMgr : Bridges.CameraMgr
{
    /// <summary>In degrees, around what the table counts.</summary>
    private const float Margin = 2.5f;

    /// <summary>The most that is seen once it is near.</summary>
    private const float LargestNearView = 65;

    /// <summary>How much of a prop is drawn until then.</summary>
    private const float WayNear = 8;

    private const float SecondsBack = 0.3f;

    private (Vector3 Place, float Size)? rest; // where it came from, until it is back

    protected override float RestSize => BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!.config.baseFov + Margin;

    public override void Show(SpanLevel level)
    {
        rest = null;
        base.Show(level);
    }

    /// <summary>What lies below the finger stays there, so that a line goes where it would from afar.</summary>
    /// <param name="drawn">How long the prop is so far.</param>
    public void ComeNear(Vector2 finger, float drawn)
    {
        if (MathF.Min(ViewSize, RestSize) <= LargestNearView)
            return;

        rest = (camMain.Transform.Position, ViewSize);
        var afar = FindBelow(finger);
        SetViewSize(float.Lerp(ViewSize, LargestNearView, MathF.Min(drawn / WayNear, 1)));
        camMain.Transform.Position += afar - FindBelow(finger);
    }

    /// <summary>At once, since the finger is to aim from there.</summary>
    public void GoBack()
    {
        if (rest is not { } view)
            return;

        Tweens.Kill(camMain.Transform);
        SetViewSize(view.Size);
        camMain.Transform.Position = view.Place;
        rest = null;
    }

    public void GlideBack()
    {
        if (rest is not { } view)
            return;

        TweenFov(view.Size, SecondsBack);
        camMain.Transform.MoveTo(view.Place, SecondsBack).OnComplete(() => rest = null);
    }

    private Vector3 FindBelow(Vector2 finger)
    {
        var ray = camMain.RayThrough(finger);
        return ray.Origin + (ray.Direction * ((BraskGame.GetMgr<Bridges.BarCreatorUIMgr>()!.depth - ray.Origin.Z) / ray.Direction.Z));
    }
}
