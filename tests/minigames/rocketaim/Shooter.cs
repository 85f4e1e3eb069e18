using System.Numerics;
using RocketAim;

namespace MiniGames.Tests.RocketAim;

/// <summary>Aims with a finger, and lifts it.</summary>
public static class Shooter
{
    /// <param name="shots">Where the finger is lifted, shot by shot.</param>
    /// <returns>Whether he has won, and how many foes are left.</returns>
    public static (bool Won, int Foes) Play(int level, params ReadOnlySpan<Vector2> shots)
    {
        using var game = new PlayedLevel("rocketaim", level, isFilmed: false).Load();
        game.Run(0.5f);
        foreach (var shot in shots)
        {
            if (game.Won != null)
                break;

            Shoot(game, shot);
            game.RunToEnd(3.5f);
        }

        game.RunToEnd(4);
        return (game.Won == true, RocketAimLevel.Instance.EnemyNum);
    }

    public static void Shoot(PlayedLevel game, Vector2 finger)
    {
        game.Press(new(300, 400));
        game.MoveTo(finger);
        game.RunFrames(2);
        game.Release();
    }
}
