namespace MiniGames.Tests.lib_tarnvo;

/// <summary>Games in Lua leave no managed memory behind in frames in which nothing special happens.</summary>
public sealed class QuietFrameTests
{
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
