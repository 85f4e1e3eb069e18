using Engine;
using lib_Tarnvo;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.lib_tarnvo;

/// <summary>Games in Lua leave no managed memory behind in frames in which nothing special happens.</summary>
public sealed class QuietFrameTests
{
    /// <summary>This component moves its object out of the game's tree.</summary>
    [Fact]
    public void What_a_game_leaves_at_the_top_goes_with_it()
    {
        using var game = new PlayedLevel("duckcrossing", 1).Load();
        var root = ((MiniGameEntry)game.Game).gameObj!;
        var left = Scene.Create("Rate", root);
        left.Add<FrameRateSetup>();
        game.RunFrames(2);
        Assert.Null(left.Parent);
        Assert.Equal(45, Time.TargetFrameRate);

        game.Game.Close();
        Assert.True(left.IsDestroyed);
        Assert.Equal(60, Time.TargetFrameRate);
    }

    [Theory]
    [InlineData("duckcrossing", 5)]
    [InlineData("rescueline", 6)]
    [InlineData("slaprunner", 1)]
    public void Quiet_frames_allocate_nothing(string name, int level)
    {
        using var game = new PlayedLevel(name, level).Load();
        game.Run(seconds: 1);
        var allocated = new long[41];
        for (var i = 0; i < allocated.Length; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            game.RunFrames();
            allocated[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }

        Array.Sort(allocated);
        Assert.Equal(0, allocated[allocated.Length / 2]);
        Assert.Empty(game.Errors);
    }
}
