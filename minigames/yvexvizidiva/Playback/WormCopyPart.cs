using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>A segment of the shadow.</summary>
public sealed class WormCopyPart : BraskNode<BraskGame>
{
    private const float StepTime = 0.05f;

    public Transform rotator = null!;
    public SpriteRenderer render = null!;

    private VisualMove? visible;

    private VisualMove Visible => visible ??= new VisualMove(this, rotator);

    public void Sync(WormPartCopyData data, bool animate)
    {
        rotator.Rotation = data.rotation;
        render.Sprite = data.Sprite;
        render.Transform.LocalPosition = data.faceLocalPostion;
        if (animate)
            RenderMoveTo(data.position, 0, StepTime);
        else
            Transform.Position = data.position;
    }

    public void RenderMoveTo(Vector3 point, float delay, float duration) => Visible.Start(point, delay, duration);

    public void KillCo() => Visible.Stop();
}
