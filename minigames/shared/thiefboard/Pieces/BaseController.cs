using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ThiefBoard;

/// <summary>A piece, or whatever else stands on a place of the board.</summary>
public abstract class BaseController : Component
{
    private const float MoveTime = 0.5f;
    private const float RefusalReach = 10;

    public MovePoint NowPoint = null!;

    private Figure? figure;

    public UiRect UiRect => (UiRect)Transform;

    public virtual void move(MovePoint point)
    {
        Tweens.Kill(Transform);
        UiRect.MoveAnchorTo(point.Place, MoveTime).Ease(Ease.InOutQuad);
        Run(point.Place - NowPoint.Place, MoveTime);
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

    /// <summary>What its figure does while it stands, by the name of a clip.</summary>
    internal void Feel(string clip)
    {
        if (figure != null)
            figure.Feel(clip);
    }

    internal void Run(Vector2 way, float seconds)
    {
        if (figure != null)
            figure.Go(way, seconds);
    }

    /// <summary>It shakes its head.</summary>
    internal void Refuse()
    {
        if (figure != null)
            Refusal.Show(Object.Children[0], RefusalReach);
    }

    protected override void OnCreate()
    {
        NowPoint.isEnpty = false;
        figure = Find<Figure>(In.AllChildren);
    }
}
