using System.Numerics;
using Engine;
using HoleGame;
using MiniGames.Tests;

namespace Levels;

/// <summary>Plays a level in the game itself, as people do: they see only the screen, need a moment for each decision, and steer inexactly.</summary>
internal static class PlayedHole
{
    public const float Reaction = 0.2f;
    public const float Patience = 0.7f; // then they look again

    private const float Step = 0.1f;
    private const float Slip = 0.03f;
    private const float Astray = 0.25f; // where they remember something
    private const float Header = 150; // what lies behind it isn't seen

    private static readonly Vector2 finger = new(360, 240);

    private static GameManager Manager => GameManager.Getinstance;

    /// <returns>How much of the boss's life they gather.</returns>
    /// <param name="thinks">Else they go to what is nearest.</param>
    public static float Play(string game, int level, bool thinks, int seed)
    {
        using var played = new PlayedLevel(game, level, isFilmed: false).Load();
        var chance = new Random(seed);
        var (way, goal, patience) = (Vector2.UnitY, (Vector2?)null, 0f);
        played.Press(finger);
        while (Manager.countDown.fcountime > 0)
        {
            var hole = PlaceOf(Manager.playerMove.Transform);
            if (patience > Reaction && goal is { } near && Vector2.Distance(near, hole) < MathF.Max(0.02f, Manager.blackHole.Radius * 0.45f))
                patience = Reaction; // they go on the same way until they know better
            if (patience <= 0)
                (goal, patience) = (Choose(hole, thinks, chance), Patience);
            if (goal is { } target && patience > Reaction)
                way = target - hole;
            played.MoveTo(finger + (Vector2.Normalize(way) * 60));
            played.Run(Step);
            patience -= Step;
        }

        if (played.Errors.Count > 0)
            throw new InvalidDataException(played.Errors[0]);
        return Manager.getScore.fprogress / LevelData.GetData().nBossLife;
    }

    private static Vector2? Choose(Vector2 hole, bool thinks, Random chance)
    {
        var food = Manager.levelManager.Object.Children[1].Children.ToArray()
            .Where(static thing => thing.Active && thing.Transform.Position.Y > -0.03f && Manager.playerMove.fSizeLevel >= Weapons.SizeFor(Weapons.KindOf(thing.Tag)))
            .Select(static thing => (Place: PlaceOf(thing.Transform), Points: Weapons.PointsOf(Weapons.KindOf(thing.Tag)), IsSeen: IsSeen(thing.Transform.Position)))
            .Where(thing => Vector2.Distance(thing.Place, hole) > MathF.Max(Slip, Manager.blackHole.Radius * 0.6f)) // else it falls already
            .ToList();
        if (food.Count == 0)
            return null;

        var seen = food.FindAll(static thing => thing.IsSeen);
        if (seen.Count == 0)
            return Nearest(food) + Aside(Astray);

        var reach = 0.1f * Manager.playerMove.Object.Children[0].Transform.LocalScale.X;
        return (thinks ? seen.MaxBy(thing => GuessOf(thing.Place)).Place : Nearest(seen)) + Aside(Slip);

        float GuessOf(Vector2 place) =>
            seen.Where(thing => Vector2.Distance(thing.Place, place) < reach).Sum(static thing => thing.Points) / (0.1f + Vector2.Distance(place, hole)) * (0.6f + (0.8f * chance.NextSingle()));

        Vector2 Nearest(List<(Vector2 Place, int Points, bool IsSeen)> things) => things.MinBy(thing => Vector2.Distance(thing.Place, hole)).Place;

        Vector2 Aside(float most) => new Vector2((2 * chance.NextSingle()) - 1, (2 * chance.NextSingle()) - 1) * most;
    }

    private static bool IsSeen(Vector3 place) => PlayedLevel.PointOf(place) is { X: > 0 and < 720, Y: > 0 and < 1280 - Header };

    private static Vector2 PlaceOf(Transform thing) => new(thing.Position.X, thing.Position.Z);
}
