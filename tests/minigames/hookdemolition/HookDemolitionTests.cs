using System.Numerics;
using Engine;
using HookDemolition;

namespace MiniGames.Tests.HookDemolition;

public sealed class HookDemolitionTests : GameTest
{
    /// <summary>Where the hook has to hit, seen from the building's foot.</summary>
    [Theory]
    [InlineData(1, 0, 1.2), InlineData(2, 0, 1.2), InlineData(3, 0, 2.6), InlineData(4, 0, 1.2), InlineData(5, 0.5, 3)]
    [InlineData(6, 0, 3.6), InlineData(7, 0, 1.6), InlineData(8, 0, 4.6), InlineData(9, 0, 4.6), InlineData(10, 1, 3.6)]
    public void Every_level_can_be_won(int level, float x, float y)
    {
        using var game = Play<HookDemolitionEnter>(level);
        Hit(game, new Vector3(x, y, 4));
        game.RunToEnd(seconds: 25);
        Assert.True(game.Won);
        game.Run(seconds: 1.5f);
    }

    [Fact]
    public void ZShares()
    {
        var level = int.Parse(Environment.GetEnvironmentVariable("SHARE")!);
        var won = ""; var wins = 0; var hits = 0;
        foreach (var y in new[] { 0.6f, 1.6f, 2.6f, 3.6f, 4.6f, 5.6f })
        {
            foreach (var x in new[] { -1.6f, -0.8f, 0f, 0.8f, 1.6f })
            {
                using var game = Play<HookDemolitionEnter>(level);
                Hit(game, new Vector3(x, y, 4));
                var hook = Scene.Get<HookController>();
                if (!hook.OnBuild) { won += "."; continue; }
                hits++;
                for (var i = 0; i < 16 * 60 && game.Won == null && !Scene.Get<GameManager>().hadStartGoSuccess; i++) game.RunFrames();
                var b = Scene.Get<BuilderBroken>();
                var w = Scene.Get<GameManager>().hadStartGoSuccess;
                wins += w ? 1 : 0; won += w ? "W" : $"{b.completeNumber * 10 / b.fragmentNumber}";
            }
            won += " ";
        }
        File.AppendAllText("/tmp/rings/shares", $"{level}: {wins}/{hits} = {100 * wins / Math.Max(hits, 1)}%  {won}\n");
    }

    /// <summary>The finger steers until the hook holds on, and stays down.</summary>
    private static void Hit(PlayedLevel game, Vector3 goal)
    {
        var finger = new Vector2(360, 400);
        game.Press(finger);
        var manager = Scene.Get<GameManager>();
        var hook = Scene.Get<HookController>();
        for (var frame = 0; frame < 1000 && manager.currentGameState != GameState.MoveCar; frame++)
        {
            if (manager.currentGameState == GameState.MoveHooking)
            {
                var (way, now) = (goal - hook.Transform.Position, hook.Transform.Forward);
                finger += Vector2.Clamp(new Vector2(MathF.Atan2(way.X, way.Z) - MathF.Atan2(now.X, now.Z), way.Y / way.Length() - now.Y) * 60, new Vector2(-20), new Vector2(20));
            }

            game.MoveTo(finger);
        }
    }
}
