using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CastleRaid;

/// <summary>Shows from where to dig on: up from the first soldier, round what would stop or hurt him, or down to an enemy below.</summary>
public sealed class DigTips : Component
{
    private const float Reach = 1150;
    private const float Top = 520; // of the grass
    private const float Room = 70; // beside what stands in the way

    public PointingHand Hand = null!;

    private readonly Transform[] way = new Transform[3];
    private readonly List<Hit2D> met = [];

    protected override void OnCreate()
    {
        for (var i = 0; i < way.Length; i++)
            way[i] = Scene.Create("Way", Object.Parent).Transform;
    }

    protected override void OnEnable()
    {
        var controller = Scene.Find<GrassGameController>();
        if (controller == null || controller.FristSodier == null || controller.FristEnemy == null)
            return;

        var (start, end) = (controller.FristSodier.Transform.Position, controller.FristEnemy.Transform.Position);
        var top = end.Y < start.Y ? end : new Vector3(start.X, MathF.Min(start.Y + Reach, Top), 0);
        way[0].Position = way[1].Position = start;
        way[2].Position = top;
        var obstacle = FindObstacle(start, top);
        if (obstacle != null)
        {
            // Round it, on the side where it leaves a way up.
            var (middle, half) = (obstacle.Bounds.Center, (obstacle.Bounds.Width / 2) + Room);
            way[1].Position = new Vector3(middle.X + (start.X < middle.X ? -half : half), middle.Y, 0);
            way[2].Position = way[1].Position with { Y = top.Y };
        }

        Hand.Show(way);
    }

    /// <summary>The first tree or trap on a straight way.</summary>
    private Collider2D? FindObstacle(Vector3 start, Vector3 top)
    {
        Physics2D.CastLine(new Vector2(start.X, start.Y), new Vector2(top.X, top.Y), met, LayerSet.Of("Default"));
        foreach (var hit in met)
            if (hit.Collider.Find<DrawThenArmyPlant>() != null
                || DrawThenArmyHelp.GetDTAEntityType(hit.Collider.Object) is DTAEntityType.ChangeNumSUB or DTAEntityType.BlockNumSUB)
                return hit.Collider;
        return null;
    }
}
