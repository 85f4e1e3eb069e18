using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CastleRaid;

/// <summary>Shows how to dig on: from the first soldier along the way that takes the castle.</summary>
public sealed class DigTips : Component
{
    private const float Reach = 1150; // what is farther up may not be seen yet

    public PointingHand Hand = null!;

    private readonly List<Transform> way = [];

    protected override void OnEnable()
    {
        var main = DrawThenArmyMain.instance;
        var field = main != null ? main.gameController : null;
        if (field == null || field.FristSodier == null || field.FristEnemy == null)
            return;

        foreach (var mark in way)
            mark.Object.Destroy();
        way.Clear();

        var start = Flat(field.FristSodier);
        Add(start);
        foreach (var place in main!.Way)
            if (place.Y > start.Y && place.Y < start.Y + Reach)
                Add(place);

        if (way.Count == 1)
            Add(Flat(field.FristEnemy)); // they have passed him
        Hand.Show([.. way]);
    }

    private static Vector2 Flat(Component figure) => new(figure.Transform.Position.X, figure.Transform.Position.Y);

    private void Add(Vector2 place)
    {
        var mark = Scene.Create("Way", Object.Parent);
        mark.Transform.Position = new Vector3(place, 0);
        way.Add(mark.Transform);
    }
}
