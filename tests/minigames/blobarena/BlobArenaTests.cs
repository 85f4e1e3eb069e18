using System.Numerics;
using BlobArena;
using Engine;

namespace MiniGames.Tests.BlobArena;

public sealed class BlobArenaTests : GameTest
{
    private static readonly Vector2 middle = new(360, 640);

    private static WorldManager World => WorldManager.Instance;

    public static TheoryData<int> Levels => [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];

    [Theory]
    [MemberData(nameof(Levels))]
    public void Every_level_can_be_won_by_eating_the_smaller(int level)
    {
        using var game = Play<BlobArenaEnter>(level);
        for (var tries = 0; tries < 8 && game.Won != true; tries++)
        {
            if (tries > 0)
            {
                game.Game.Reset();
                game.Load();
            }

            PlayMatch(game);
        }

        Assert.Equal([true, 51], game.Results[^1]);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Rivals_are_in_sight_from_the_start()
    {
        var seen = 0;
        for (var level = 1; level <= 10; level++)
        {
            using var game = Play<BlobArenaEnter>(level);
            game.Run(4);
            var picture = new Rect(0, 0, Screen.Width, Screen.Height);
            seen += World.Roles.Count(role => !role.IsPlayer && picture.Contains(PlayedLevel.PointOf(role.Transform.Position)));
        }

        Assert.True(seen >= 30, $"There are only {seen} in ten levels.");
    }

    [Fact]
    public void Who_never_steers_loses_and_a_win_can_not_be_given_up()
    {
        using var game = Play<BlobArenaEnter>(level: 6);
        game.Run(4);
        World.Player!.AddCell(World.Player.Place, 1000); // whoever runs into him is eaten
        game.RunToEnd(120);
        Assert.False(game.Won);
        Assert.False(InGameUI.Instance.mFingerAni.Object.Active); // nobody can steer any more

        game.Game.Reset();
        game.Run(4);
        Steer(game, Vector2.UnitX);
        foreach (var rival in World.Roles.Skip(1).ToList())
            World.TriggerEaten(World.Player!, rival);
        game.Run(0.5f);
        Assert.Null(World.Roles.FirstOrDefault(static role => !role.IsPlayer));
        game.Game.Reset(); // while the win is celebrated
        Assert.Equal(EGameState.Over, World.CurGameState);
        game.Game.Fail();
        Assert.Equal([[false, 51], [true, 51]], game.Results);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Nothing_changes_during_a_pause()
    {
        using var game = Play<BlobArenaEnter>(level: 1);
        game.Run(4);
        Steer(game, Vector2.UnitX);
        for (var i = 0; i < 40; i++)
        {
            game.RunFrames(5);
            var before = Read();
            Time.Scale = 0;
            game.RunFrames(3);
            Assert.Equal(before, Read());
            Time.Scale = 1;
        }

        static List<object> Read() => [Chance.State, .. World.Roles.Select(static role => (role.TotalScore, role.mBody.Velocity))];
    }

    [Theory]
    [InlineData(1)] // before the match begins
    [InlineData(4)]
    public void What_the_player_is_called_and_told_follows_his_language(float seconds)
    {
        using var game = Play<BlobArenaEnter>(level: 1);
        game.Run(seconds);
        Assert.Equal("You", World.Player!.PlayerName);
        InGameUI.Instance.PlayEatTip("Tom", Color.White);
        War.Common.GameSchemeProxy.OnGetUseLang = () => "zh";
        Vesk.MiniGameBase.Translations.Refresh();
        Assert.Equal("你吞噬了<color=#ffffff>Tom</color>", InGameUI.Instance.mEatTipTxt.Content);
        game.Run(4);
        Assert.Equal("你", InGameUI.Instance.mMyItem.nameTxt.Content);
        Assert.Contains("你", Scene.FindAll<NameInfoUI>().Select(static tag => tag.PlayerName));
    }

    /// <summary>What head and cells count, and who is left after they have met.</summary>
    [Fact]
    public void Parts_share_the_total_and_the_larger_takes_what_it_meets()
    {
        using var game = Play<BlobArenaEnter>(level: 8);
        var (player, rival) = (World.Player!, World.Roles[1]);
        var size = player.TotalScore;
        player.AddSomeCell(3);
        Assert.Equal((size, 1), (player.TotalScore, player.HeadScore));
        Assert.Equal([.. Enumerable.Repeat(1, size - 1), 0, 0, 0], player.CellList.Select(static cell => cell.Score));

        rival.AddCell(rival.Place, 20);
        var (before, cell) = (rival.TotalScore, rival.CellList[0]);
        World.TriggerCellAndCell(player.CellList[0], cell); // the player loses his
        Assert.Equal((size - 1, size + 1, before), (player.TotalScore, player.CellList.Count, rival.TotalScore));

        player.AddCell(player.Place, before); // now he is larger
        var piece = cell.Score;
        World.TriggerRoleAndCell(player, cell);
        Assert.Equal(before - piece, rival.TotalScore);
        World.TriggerRoleAndRole(rival, player);
        Assert.False(rival.IsAlive);
        Assert.Equal(1, player.EatNum);
        game.Run(2.5f);
        Assert.True(player.TotalScore > before + size - 1); // the pieces have arrived
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_large_jelly_doesnt_hold_itself_up()
    {
        using var game = Play<BlobArenaEnter>(level: 1);
        game.Run(4);
        World.Player!.AddCell(World.Player.Place, 22);
        Steer(game, -World.Player.Place.Unit()); // to the middle
        game.Run(1);
        var start = World.Player.Place;
        game.Run(1);
        Assert.Equal(World.Player.MoveSpeed, Vector2.Distance(start, World.Player.Place), 0.5f);
    }

    [Fact]
    public void The_players_jelly_slides_along_what_stands_in_its_way()
    {
        using var game = Play<BlobArenaEnter>(level: 7);
        game.Run(4);
        foreach (var rival in World.Roles.Skip(2).ToList())
            World.TriggerEaten(World.Player!, rival);
        var biscuit = Scene.FindAll<CircleCollider2D>().First(static wall => wall.Radius == 3.1f).Transform.Position;
        World.Player!.Transform.Position = biscuit - new Vector3(0, 4, 0);
        Steer(game, Vector2.Normalize(new Vector2(0.3f, 1)));
        game.Run(1.3f);
        Assert.True(World.Player.Place.X > biscuit.X + 2);
    }

    [Fact]
    public void Frames_in_which_nobody_is_eaten_allocate_nothing()
    {
        using var game = Play<BlobArenaEnter>(level: 3);
        game.Run(4);
        var least = long.MaxValue;
        for (var i = 0; i < 30; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            game.RunFrames(5);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        Assert.Equal(0, least);
    }

    private static void PlayMatch(PlayedLevel game)
    {
        var before = game.Results.Count;
        for (var end = Time.Now + 150; game.Results.Count == before && Time.Now < end; game.Run(0.3f))
            if (World.Player != null && World.CurGameState == EGameState.Battle)
                Steer(game, FindWay(World.Player));
    }

    private static void Steer(PlayedLevel game, Vector2 way)
    {
        game.Release();
        game.Press(middle);
        game.MoveTo(middle + (way * 60));
    }

    /// <summary>Away from who is larger and near; else to the nearest smaller one or piece.</summary>
    private static Vector2 FindWay(PlayerBehaviour player)
    {
        var flight = Vector2.Zero;
        var (goal, best) = (Vector2.Zero, float.PositiveInfinity);
        foreach (var role in World.Roles)
        {
            var distance = Vector2.Distance(role.Place, player.Place) - role.Extent - player.Extent;
            if (role == player)
                continue;
            if (role.TotalScore > player.TotalScore && distance < 8)
                flight += Vector2.Normalize(player.Place - role.Place) / Math.Max(distance, 0.5f);
            else if (role.TotalScore <= player.TotalScore && distance < best)
                (goal, best) = (role.Place, distance);
        }

        foreach (var drop in Scene.FindAll<Drop>())
        {
            var distance = Vector2.Distance(drop.Transform.Flat(), player.Place) * 1.5f;
            if (!drop.IsAttracting && distance < best)
                (goal, best) = (drop.Transform.Flat(), distance);
        }

        return flight != Vector2.Zero ? flight.Unit() : (goal - player.Place).Unit();
    }
}
