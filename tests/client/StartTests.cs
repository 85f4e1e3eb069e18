using Engine;
using MiniGames.Tests;
using War.Base;
using War.Script;

namespace Client.Tests;

public sealed class StartTests
{
    [Fact]
    public void What_fails_in_the_first_screen_is_told_by_itself_and_to_the_player()
    {
        using var play = new PlayedGame();
        Start.Open(Options.Read(["--content", Content.Packed])!);
        for (var frame = 0; frame < 600 && play.Errors.Count == 0; frame++)
        {
            play.RunFrames();
            LuaEnvironment.LuaState?.Run("if package.loaded.screens then package.loaded.screens.open = function() error('Oh.') end end");
        }

        play.Run(seconds: 3);
        Assert.Equal(2, play.Errors.Count);
        Assert.Matches("^a tween.*chunk:1: Oh", play.Errors[0]); // it names no asset, though one had just been loaded
        Assert.StartsWith("The game can't start: chunk:1: Oh.", play.Errors[1]);
    }

    [Fact]
    public void Without_servers_scripts_know_the_package_and_its_switches_too()
    {
        using var play = new PlayedGame();
        Start.Open(Options.Read(["--content", Content.Packed])!);
        var known = LuaEnvironment.LuaState!.Run("""
            local Base = Client.War.Base
            return Base.AssetsUpdator.ApkUpdateConfig.version == Base.Config.GetConfigValue("version"), Base.Config.IsTrue("wholepackage"), Base.AssetsUpdator.ExtParams.any
            """);
        Assert.Equal([true, true, null], known);
    }

    /// <summary>As while another program looks through it. What needs the list later tells the player.</summary>
    [Fact]
    public void A_list_that_can_t_be_read_ahead_doesn_t_end_the_client()
    {
        using var play = new PlayedGame();
        var options = Options.Read(["--content", Folders.Temporary + "/content"])!;
        var list = Folders.Temporary + "/content.package/AssetBundles/" + BaseLoader.GetBundlePlatformFolder() + "/files.txt";
        SafeFile.Write(list, []);
        using (new FileStream(list, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Start.ReadAhead(options);
        Assert.Single(play.Errors);
    }
}
