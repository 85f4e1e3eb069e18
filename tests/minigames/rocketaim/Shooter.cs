using System.Numerics;

namespace MiniGames.Tests.RocketAim;

/// <summary>Aims with a finger, and lifts it.</summary>
public static class Shooter
{
    /// <param name="shots">Where the finger is lifted, shot by shot.</param>
    /// <returns>Whether he has won, and with how many of them.</returns>
    public static (bool Won, int Shots) Play(int level, params ReadOnlySpan<Vector2> shots)
    {
        using var game = new PlayedLevel("rocketaim", level, isFilmed: false).Load();
        game.Run(0.5f);
        var fired = 0;
        foreach (var shot in shots)
        {
            if (game.Won != null)
                break;

            Shoot(game, shot);
            fired++;
            game.RunToEnd(3.5f);
        }

        game.RunToEnd(4);
        return (game.Won == true, fired);
    }

    public static void Shoot(PlayedLevel game, Vector2 finger)
    {
        game.Press(new(300, 400));
        game.MoveTo(finger);
        game.RunFrames(2);
        game.Release();
    }
}
