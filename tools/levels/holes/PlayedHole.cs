using System.Numerics;
using Engine;
using HoleGame;
using MiniGames.Tests;

namespace Levels;

/// <summary>Lets a player gather things in the game itself.</summary>
internal static class PlayedHole
{
    private const float Step = 0.1f;
    private const float Header = 150; // what lies behind it isn't seen

    private static readonly Vector2 finger = new(360, 240);

    private static GameManager Manager => GameManager.Getinstance;

    /// <returns>How much of the boss's life they gather.</returns>
    public static float Play(string game, int level, Player player)
    {
        using var played = new PlayedLevel(game, level, isFilmed: false).Load();
        played.Press(finger);
        while (Manager.countDown.fcountime > 0)
        {
            var way = player.Steer(PlaceOf(Manager.playerMove.Transform), Manager.blackHole.Radius, Manager.playerMove.Object.Children[0].Transform.LocalScale.X, Look, Step);
            played.MoveTo(finger + (Vector2.Normalize(way) * 60));
            played.Run(Step);
        }

        if (played.Errors.Count > 0)
            throw new InvalidDataException(played.Errors[0]);
        return Manager.getScore.fprogress / LevelData.GetData().nBossLife;
    }

    private static List<Player.Food> Look() =>
        [.. Manager.levelManager.Object.Children[1].Children.ToArray()
            .Where(static thing => thing.Active && thing.Transform.Position.Y > -0.03f && Manager.playerMove.fSizeLevel >= Weapons.SizeFor(Weapons.KindOf(thing.Tag)))
            .Select(static thing => new Player.Food(PlaceOf(thing.Transform), Weapons.PointsOf(Weapons.KindOf(thing.Tag)), IsSeen(thing.Transform.Position)))];

    private static bool IsSeen(Vector3 place) => PlayedLevel.PointOf(place) is { X: > 0 and < 720, Y: > 0 and < 1280 - Header };

    private static Vector2 PlaceOf(Transform thing) => new(thing.Position.X, thing.Position.Z);
}
