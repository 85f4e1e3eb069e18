using System.Globalization;
using System.Numerics;
using BalloonRocket;
using Engine;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.BalloonRocket;

public sealed class BalloonRocketTests : GameTest
{
    /// <summary>
    /// What the finger does: "^0" ties a balloon to the first man, "&lt;1" and ">1" a rocket to the second; "^#1" ties to the second loose block.
    /// "x^" taps all balloons, "b" the bomb, numbers are seconds to wait.
    /// </summary>
    [Theory]
    [InlineData(1, true, ">0 6")]
    [InlineData(2, true, "^0 3 >0 1.3 x^ 4")]
    [InlineData(3, true, "<0 3 x< 0.8 >0 5")] // he hangs at the wall by then
    [InlineData(4, true, ">0 0.36 x> 5")]
    [InlineData(4, false, ">0 6")]
    [InlineData(5, true, "^#0 ^#0 3 >0 0.36 x> 5")]
    [InlineData(6, true, "^0 2 >0 6")]
    [InlineData(7, true, "<#0 3 >0 6")]
    [InlineData(8, true, "<1 ^0 2 >0 1 x^ 5")]
    [InlineData(9, true, ">0 2.7 x> 6")]
    [InlineData(9, true, ">0 2.8 x> 3 <0 4")] // as the hand shows it, early or late
    [InlineData(9, true, ">0 6 x> 3 <0 4")]
    [InlineData(10, true, "b 1.5 >0 >1 8")]
    [InlineData(11, true, "^#0 2 <#0 1.5 x^ 1 >0 6")]
    [InlineData(12, true, "<#0 3 >0 >1 6")]
    [InlineData(12, true, "<1 3 >0 3 x< >1 5")] // one helps the other
    [InlineData(13, true, ">0 0.5 x> 3 <1 0.5 x< 3 ^2 0.8 <2 0.5 x< x^ 6")]
    public void Right_tools_at_the_right_time_win(int level, bool wins, string plan)
    {
        using var game = Play<BalloonRocketEnter>(level);
        game.Run(1);
        foreach (var step in plan.Split(' '))
            Do(game, step);

        Assert.Equal(wins, game.Won);
        Assert.Empty(game.Errors);
    }

    /// <summary>From the eighth level on, it takes more than a rocket for each man.</summary>
    [Theory]
    [Levels(8, 13)]
    public void A_rocket_for_each_man_does_not_win(int level)
    {
        using var game = Play<BalloonRocketEnter>(level);
        game.Run(1);
        var tube = LevelEnd.Instance.Transform.Position.X;
        for (var man = 0; man < LevelScript.Instance.Men.Count; man++)
            Do(game, (LevelScript.Instance.Men[man].Transform.Position.X < tube ? ">" : "<") + man);
        game.Run(9);
        Assert.NotEqual(true, game.Won);
    }

    [Fact]
    public void A_tap_beside_a_rocket_bursts_it()
    {
        using var game = Play<BalloonRocketEnter>();
        game.Run(1);
        Do(game, ">0");
        var rocket = Scene.FindAll<ToolScript>().Single(static tool => tool.mState == ToolState.Bind);
        game.Tap(PlayedLevel.PointOf(rocket.Middle.Position + new Vector3(0, 0.5f, 0)));
        Assert.Equal(ToolState.None, rocket.mState);
    }

    [Fact]
    public void The_help_stays_until_a_second_balloon_lifts_the_lid()
    {
        using var game = Play<BalloonRocketEnter>(5);
        game.Run(1);
        var help = GuideManager.Instance.mGuideText.Object.Parent!;
        Do(game, "^#0");
        Assert.True(help.Active);
        Do(game, "^#0");
        Assert.False(help.Active);
    }

    [Fact]
    public void The_help_follows_the_players_language()
    {
        using var game = Play<BalloonRocketEnter>(5);
        game.Run(1);
        var words = GuideManager.Instance.mGuideText;
        Assert.Equal("Lift the lid", words.Content);
        War.Common.GameSchemeProxy.OnGetUseLang = () => "zh";
        Translations.Refresh();
        Assert.Equal("把盖子吊起来", words.Content);
    }

    [Fact]
    public void Whoever_is_stuck_is_also_shown_which_tool_to_burst()
    {
        using var game = Play<BalloonRocketEnter>(8);
        game.Run(12); // until the hand comes
        foreach (var step in (string[])["<1", "3", "^0", "3", ">0", "3"])
            Do(game, step);
        var balloon = Scene.FindAll<ToolScript>().Single(static tool => tool.mToolType == ToolType.Ballon);
        Assert.Equal([balloon.Middle], GuideManager.Instance.mGuideHand.Way);
    }

    /// <summary>The first two levels teach anew; in others, "again" swells.</summary>
    [Theory]
    [InlineData(1, ">0 0.1 x>", false)]
    [InlineData(2, "^0 1 x^", false)]
    [InlineData(2, ">0", false)]
    [InlineData(8, ">0 0.1 x>", true)]
    public void Whoever_has_gone_astray_is_helped_again(int level, string plan, bool swells)
    {
        using var game = Play<BalloonRocketEnter>(level);
        var header = Scene.Create("Header").Add<GameHeader>();
        var again = Scene.Create("Again", header.Object).Transform;
        game.Run(1);
        var lesson = GuideManager.Instance.mGuideHand.Way.ToList();
        foreach (var step in plan.Split(' '))
            Do(game, step);
        Assert.Empty(GuideManager.Instance.mGuideHand.Way);
        game.Run(10.3f);
        Assert.Equal(lesson, GuideManager.Instance.mGuideHand.Way);
        Assert.Equal(swells, again.LocalScale.X > 1);
    }

    private static void Do(PlayedLevel game, string step)
    {
        if (float.TryParse(step, CultureInfo.InvariantCulture, out var seconds))
            game.Run(seconds);
        else if (step == "b")
            game.Tap(PlayedLevel.PointOf(Scene.Get<BmobScript>().Transform.Position));
        else if (step.StartsWith('x'))
            foreach (var tool in Scene.FindAll<ToolScript>().FindAll(tool => tool.mState == ToolState.Bind && tool.mToolType == Kind(step[1])))
            {
                var place = PlayedLevel.PointOf(tool.Middle.Position);
                Assert.InRange(place.X, 0, Screen.Width); // a finger can't tap beside the picture
                game.Tap(place);
            }
        else
            Tie(game, Kind(step[0]), Target(step[1..]));
    }

    private static ToolType Kind(char sign) => sign switch { '^' => ToolType.Ballon, '<' => ToolType.LeftRocket, _ => ToolType.RightRocket };

    private static Vector3 Target(string name) => name[0] == '#'
        ? Scene.FindAll<Body3D>().FindAll(static body => body.Object.Name == "Loose")[int.Parse(name[1..])].Transform.Position
        : LevelScript.Instance.Men[int.Parse(name)].Transform.Position + new Vector3(0, 0.8f, 0);

    private static void Tie(PlayedLevel game, ToolType tool, Vector3 target)
    {
        game.Press(game.PointOf(Scene.FindAll<ButtonListener>().First(button => button.toolType == tool).Object.Path));
        game.MoveTo(PlayedLevel.PointOf(target) - new Vector2(0, 45)); // the thread ends above the finger
        game.RunFrames(2);
        game.Release();
    }
}
