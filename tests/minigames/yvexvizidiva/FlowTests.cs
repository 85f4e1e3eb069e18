using Engine;
using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

public sealed class FlowTests : WormTest
{
    [Fact]
    public void A_loss_counts_unless_it_is_taken_back()
    {
        using var game = PlayMap("210 ", "### ");
        Steer(game, "RRRB");
        Assert.Equal("running", Flow.state);
        Assert.Equal(new Cell(4, 1), Cells[0]);
        game.Run(seconds: 3);
        Assert.Null(game.Won);

        Steer(game, "R");
        game.Save("lost");
        game.RunToEnd(seconds: 3);
        Assert.False(game.Won);

        game.Game.Reset(); // where it stands
        game.Run(seconds: 1);
        Assert.Equal(new Cell(2, 1), Cells[0]);
        Assert.Equal("running", Flow.state);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_win_can_be_made_a_loss_until_it_is_reported()
    {
        using var game = PlayMap("210E", "####");
        BraskGame.Instance!.ForceLose();
        Assert.Equal("running", Flow.state);

        Steer(game, "R");
        Assert.Equal("win", Flow.state);
        BraskGame.Instance.ForceLose();
        game.Run(seconds: 2);
        Assert.Null(game.Won);
        game.RunToEnd(seconds: 1);
        Assert.False(game.Won);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_win_that_was_made_a_loss_can_be_taken_back(bool beginsAgain)
    {
        using var game = PlayMap("210E", "####");
        game.Tap("Right");
        game.Run(seconds: 1.3f); // it has crawled out, and looks back
        BraskGame.Instance!.ForceLose();
        if (beginsAgain)
            game.Game.Reset();
        else
            game.Tap("Back");
        game.Run(seconds: 1);
        Assert.Equal(("running", new Cell(2, 1)), (Flow.state, Cells[0]));
        Assert.All(Worm.partList, static part => Assert.Equal((true, part.Transform.Position), (part.render.Enabled, part.rotator.Position)));
    }

    [Fact]
    public void A_step_of_the_tutorial_without_a_button_allows_all()
    {
        using var game = PlayMap("210  ", "#####");
        var screen = Scene.Get<UIMgr>();
        screen.keyList = [new() { key = EUIKey.Nothing, tutKey = "eat" }, new() { key = EUIKey.Right, tutKey = "eat" }];
        screen.keyListPointer = -1;
        screen.NextKey();
        game.Run(seconds: 0.5f);
        Steer(game, "R");
        Assert.Equal((new Cell(3, 1), screen.right), (Cells[0], screen.curBtnHighlighted));
    }

    [Fact]
    public void Words_follow_the_player_who_changes_the_language()
    {
        using var game = new PlayedLevel("yvexvizidiva", level: 1).Load();
        var screen = Scene.Get<UIMgr>();
        screen.ShowTut("eat");
        Device.LanguageTag = "zh";
        Vesk.MiniGameBase.Translations.Refresh();
        Assert.Equal(("关卡 1", "吃东西会变长。"), (screen.levelLabal.Content, screen.tutText.Content));
        Device.LanguageTag = "en";
    }

    [Fact]
    public void What_is_noted_of_the_player_is_there_the_next_time()
    {
        using var game = Play<YvexViziDivaEnter>();
        Scene.Get<ConfigMgr>().playerData!.isCompletedTutorialOne = true;
        Scene.Get<ConfigMgr>().SavePlayerConfig();
        game.Game.Close();
        game.RunFrames();
        game.Open();
        game.Load();
        Assert.True(Scene.Get<ConfigMgr>().playerData!.isCompletedTutorialOne);
    }

    [Fact]
    public void A_won_level_can_be_played_again()
    {
        using var game = PlayMap("210E", "####");
        Steer(game, "R");
        game.RunToEnd(seconds: 2);
        Assert.True(game.Won);

        game.Game.Reset();
        game.Load();
        Assert.Equal("running", Flow.state);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_tutorial_lets_only_its_button_through()
    {
        using var game = Play<YvexViziDivaEnter>(level: 1);
        var head = Cells[0];
        Steer(game, "LB");
        Assert.Equal(head, Cells[0]);

        Steer(game, "R");
        Assert.Equal(head + Cell.Right, Cells[0]);
        game.Tap("Up");
        game.Run(seconds: 0.1f);
        game.Tap("Right"); // too early
        game.Run(seconds: 1);
        Assert.Equal(head + Cell.Right + Cell.Up, Cells[0]);

        game.Save("tutorial");
        Steer(game, "RR");
        Assert.Null(Scene.Get<UIMgr>().curBtnHighlighted);
        game.RunToEnd(seconds: 2);
        Assert.True(game.Won);
    }

    [Fact]
    public void A_pause_stops_everything()
    {
        using var game = PlayMap("210 ", "### ");
        Steer(game, "RRR");
        game.Game.Pause();
        game.Run(seconds: 5);
        Assert.Null(game.Won);
        game.Game.Resume();
        game.Run(seconds: 3);
        Assert.False(game.Won);
    }

    [Fact]
    public void A_quiet_level_allocates_nothing()
    {
        using var game = Play<YvexViziDivaEnter>(level: 8);
        game.Run(seconds: 4);
        Assert.Equal(0, game.BytesOfFrames(30));
    }
}
