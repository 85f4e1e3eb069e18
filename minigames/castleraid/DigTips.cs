using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CastleRaid;

/// <summary>Shows from where to dig on: up from the first soldier or, if their enemy is below, to him.</summary>
public sealed class DigTips : Component
{
    private const float Reach = 1150;
    private const float Top = 520; // of the grass

    public PointingHand Hand = null!;

    private Transform from = null!;
    private Transform to = null!;

    protected override void OnCreate()
    {
        from = Scene.Create("From", Object.Parent).Transform;
        to = Scene.Create("To", Object.Parent).Transform;
    }

    protected override void OnEnable()
    {
        var controller = Scene.Find<GrassGameController>();
        if (controller == null || controller.FristSodier == null || controller.FristEnemy == null)
            return;

        var (start, end) = (controller.FristSodier.Transform.Position, controller.FristEnemy.Transform.Position);
        from.Position = start;
        to.Position = end.Y < start.Y ? end : new Vector3(start.X, MathF.Min(start.Y + Reach, Top), 0);
        Hand.Show(from, to);
    }
}
