using System.Numerics;
using Engine;
using Pirell.Pool;

namespace BoxRunner;

/// <summary>A coin or packet on its way to the bar.</summary>
public sealed class EfItem : Pooled_BehaviorUnit;

/// <summary>Lets things fly to where they are counted.</summary>
public sealed class EfPool : ItemPool<EfItem>
{
    private const float BurstTime = 0.33f;
    private const float BurstWidth = 130;
    private const int Coin = 0;

    private bool isScaleCoin;

    public static EfPool instance => Scene.Get<EfPool>();

    /// <summary>They burst out of a point, then fly to the target, which pulses.</summary>
    /// <param name="landed">Called for each that has arrived.</param>
    public void CreateUI(int id, Vector3 from, Transform target, int count, Action? landed = null)
    {
        for (var i = 0; i < count; i++)
        {
            var item = Take(id, Object, Vector3.Zero);
            item.Transform.Position = from;
            var (way, angle) = (item.Transform.LocalPosition, MathF.Tau * i / count);
            Tweens.Sequence()
                .Append(item.Transform.MoveLocalTo(way + (BurstWidth * new Vector3(MathF.Sin(angle), MathF.Cos(angle), 0)), BurstTime).Ease(Ease.OutCubic))
                .Append(item.Transform.MoveTo(target.Position, Chance.Range(0.55f, 1.05f)).Ease(Ease.InSine))
                .Call(() => Land(item, target, landed))
                .For(item).InRealTime();
            if (id == Coin)
                item.Transform.TurnLocalTo(new Vector3(0, 180, 0), Chance.Range(0.25f, 0.35f)).Ease(Ease.Linear).Loops(-1).InRealTime();
        }
    }

    private void Land(EfItem item, Transform target, Action? landed)
    {
        if (!isScaleCoin)
        {
            isScaleCoin = true;
            Tweens.Sequence().Append(target.ScaleTo(1.5f, 0.1f)).Append(target.ScaleTo(1, 0.1f)).Call(() => isScaleCoin = false).For(target);
        }

        landed?.Invoke();
        Tweens.Kill(item.Transform);
        itemList0.Remove(item);
        item.restore();
    }
}
