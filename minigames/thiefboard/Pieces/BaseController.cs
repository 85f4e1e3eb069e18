using Engine;

namespace ThiefBoard;

/// <summary>A piece, or whatever else stands on a place of the board.</summary>
public abstract class BaseController : Component
{
    private const float MoveTime = 0.5f;

    public MovePoint NowPoint = null!;

    public UiRect UiRect => (UiRect)Transform;

    public virtual void move(MovePoint point)
    {
        Tweens.Kill(Transform);
        UiRect.MoveAnchorTo(point.Place, MoveTime).Ease(Ease.InOutQuad);
        NowPoint.isEnpty = true;
        NowPoint = point;
        point.isEnpty = false;
    }

    /// <summary>Puts it on its place, where it stands with its lower fifth.</summary>
    public void StandUp()
    {
        UiRect.Pivot = new(0.5f, 0.2f);
        UiRect.AnchorOffset = NowPoint.Place;
        Transform.LocalScale = new(0.9f);
    }

    protected override void OnCreate() => NowPoint.isEnpty = false;
}
