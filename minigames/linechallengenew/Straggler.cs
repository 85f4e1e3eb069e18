using System.Numerics;
using Engine;

namespace LineChallengeNew;

/// <summary>An enemy on the way to the others. A line that falls down the road takes him along.</summary>
public sealed class Straggler : Component
{
    private const float FallTime = 1;
    private const float Below = 1300; // the picture

    public EnemyCtrl Enemies = null!;

    private bool isGone;

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (isGone || other.Find<LineByRenderer>() == null)
            return;

        isGone = true;
        Enemies.LoseStraggler();
        SoundManager.Ins.PlaySoundByType(SoundType.dajia);
        Transform.MoveLocalTo(Transform.LocalPosition - new Vector3(0, Below, 0), FallTime).Ease(Ease.InQuad);
        Transform.TurnLocalTo(new Vector3(0, 0, Transform.LocalPosition.X > 0 ? -300 : 300), FallTime);
    }
}

/// <summary>Lets the crowd set out, straight ahead, when the line has fallen out of the picture.</summary>
[Needs(typeof(LineByRenderer))]
public sealed class Departure : Component
{
    private const float Below = -9;

    public PlayerCtrl Crowd = null!;

    private bool isOver;

    protected override void OnUpdate()
    {
        if (isOver || Transform.Position.Y > Below)
            return;

        isOver = true;
        var (start, end) = (Crowd.Transform.LocalPosition, Crowd.EnemyCtrlCom.Transform.LocalPosition);
        Crowd.PlayerMove([new Vector2(start.X, start.Y), new Vector2(end.X, end.Y)]);
    }
}
