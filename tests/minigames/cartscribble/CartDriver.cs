using System.Numerics;
using CartScribble;
using Axis = CartScribble.Axis;

namespace MiniGames.Tests.CartScribble;

/// <summary>Draws wheels with a finger, and drives.</summary>
public static class CartDriver
{
    /// <returns>Whether he wins a level on such wheels.</returns>
    public static bool Race(int level, string wheel)
    {
        using var game = new PlayedLevel("cartscribble", level, isFilmed: false).Load();
        Draw(game, wheel);
        Start(game);
        game.RunToEnd(60);
        return game.Won == true;
    }

    public static void Draw(PlayedLevel game, string wheel) =>
        Draw(game, axis => [PointOf(axis, 0, 0), .. KnownWheels.Make(wheel).Select(bar => PointOf(axis, bar.To.X, bar.To.Y))]);

    /// <summary>Rings round the axles, as a hand draws them: a little bent, and beside the middle.</summary>
    public static void DrawRings(PlayedLevel game, float radius, Vector2 off) => Draw(game, axis => [.. Enumerable.Range(0, 19).Select(i =>
    {
        var turn = MathF.Tau * i / 18;
        var reach = radius * (1 + (0.06f * MathF.Sin(3 * turn)));
        return PointOf(axis, (reach * MathF.Cos(turn)) + off.X, (reach * MathF.Sin(turn)) + off.Y);
    })]);

    /// <summary>Presses the button, and then holds the pedal.</summary>
    public static void Start(PlayedLevel game)
    {
        game.Run(0.2f);
        game.Tap("/Game(Clone)/Screen/Page/Go");
        if (!GameManager.instance.isDrawing)
            game.Press(new Vector2(360, 400));
    }

    public static Vector2 PointOf(Axis axis, float ahead, float above) =>
        PlayedLevel.PointOf(axis.Transform.Position + new Vector3(0.98f, above, ahead));

    private static void Draw(PlayedLevel game, Func<Axis, Vector2[]> line)
    {
        game.Run(1); // the camera arrives
        foreach (var axis in GameManager.instance.charactor.axises)
        {
            if (!axis.IsConnected)
                game.Draw(line(axis));
        }
    }
}
