using Engine;
using MiniGames.Tests;
using War.Script;

namespace Client.Tests;

public sealed class StartTests
{
    [Fact]
    public void What_fails_in_the_first_screen_is_told_by_itself()
    {
        using var play = new PlayedGame();
        Start.Open(Options.Read(["--content", Content.Packed])!);
        for (var frame = 0; frame < 600 && play.Errors.Count == 0; frame++)
        {
            play.RunFrames();
            LuaEnvironment.LuaState?.Run("if package.loaded.screens then package.loaded.screens.open = function() error('Oh.') end end");
        }

        Assert.StartsWith("chunk:1: Oh.", Assert.Single(play.Errors)); // no asset before it, though one had just been loaded
    }
}
