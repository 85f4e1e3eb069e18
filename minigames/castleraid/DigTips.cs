using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CastleRaid;

/// <summary>Shows how to dig on: from the first soldier along the way that takes the castle, or to an enemy whom they have passed.</summary>
public sealed class DigTips : Component
{
    private const float Reach = 1150; // what is farther up may not be seen yet

    public PointingHand Hand = null!;

    private readonly List<Transform> marks = [];

    protected override void OnEnable()
    {
        var main = DrawThenArmyMain.instance;
        if (main == null || main.gameController == null)
            return;

        var (soldier, enemy) = (main.gameController.FristSodier, main.gameController.FristEnemy);
        if (soldier == null || enemy == null)
            return;

        foreach (var mark in marks)
            mark.Object.Destroy();
        marks.Clear();

        var start = soldier.Transform.Position;
        Mark(start);
        var end = MathF.Min(start.Y + Reach, enemy.Transform.Position.Y);
        foreach (var place in main.Way)
            if (place.Y > start.Y && place.Y < end)
                Mark(new Vector3(place, 0));
        if (marks.Count == 1)
            Mark(enemy.Transform.Position);

        Hand.Show([.. marks]);
    }

    private void Mark(Vector3 place)
    {
        var mark = Scene.Create("Mark", Object.Parent).Transform;
        mark.Position = place;
        marks.Add(mark);
    }
}
