using System.Numerics;
using CastleRaid;
using Engine;

namespace MiniGames.Tests.CastleRaid;

public sealed class CastleRaidTests : GameTest
{
    private const float TimeToSee = 4; // the castle, and then the den

    private static readonly Vector2 den = new(0, -640);
    private static readonly Vector2 lowDen = new(0, -1440); // of fields of two pictures' height
    private static readonly Vector2 castle = new(0, 540);

    /// <summary>A way that takes the castle, and one that doesn't.</summary>
    public static TheoryData<int, Vector2[], Vector2[]?> Ways => new()
    {
        { 1, [den, castle], null },
        { 2, [den, new(0, -420), new(-260, -150), new(-260, 200), castle], null },
        { 3, [den, new(0, -420), new(270, -150), new(270, 250), castle], null },
        { 4, [den, new(0, -420), new(330, -260), new(330, -20), new(0, 130), castle], [den, castle] },
        { 5, [den, new(0, -420), new(-230, -310), new(-230, -240), new(230, -100), new(230, -30), new(-230, 110), new(-230, 180), new(0, 340), castle], [den, castle] },
        { 5, [den, new(-230, -250), new(230, -40), new(-230, 170), new(0, 340), castle], null }, // straight from friend to friend
        { 6, [den, new(0, -420), new(-330, -330), new(-350, 0), new(-330, 90), new(330, 250), new(330, 370), castle], [den, castle] },
        { 7, [den, new(0, 210), new(-310, 330), new(-310, 420), castle], [den, castle] },
        { 8, [lowDen, new(0, -1220), new(330, -1130), new(350, -860), new(330, -720), new(-330, -420), new(-420, -200), new(-420, 100), new(0, 290), castle], [lowDen, castle] },
        { 9, [lowDen, new(0, -1220), new(-330, -1130), new(-350, -860), new(-330, -700), new(0, -500), new(330, -350), new(330, -200), new(110, -120), new(110, 60), new(0, 240), castle], [lowDen, castle] },
        { 10, [lowDen, new(0, -1220), new(-330, -1100), new(-350, -740), new(-330, -620), new(300, -470), new(300, -240), new(-300, -80), new(-300, 100), new(-380, 250), new(-380, 450), new(0, 600)], [lowDen, castle] },
        { 11, [lowDen, new(0, -1220), new(-330, -1100), new(-350, -860), new(-330, -700), new(0, -500), new(330, -240), new(345, -60), new(345, 60), new(0, 250), castle], [lowDen, castle] },
        { 11, [lowDen, new(0, -1220), new(-330, -1100), new(-350, -860), new(-330, -700), new(160, -240), new(310, 0), new(310, 110), new(0, 400), castle], null }, // close by the friends
    };

    [Theory]
    [MemberData(nameof(Ways))]
    public void A_level_can_be_won_and_lost(int level, Vector2[] good, Vector2[]? bad)
    {
        Assert.Equal([true, true, 0], Storm(level, good));
        if (bad != null)
            Assert.Equal([false, false, 0], Storm(level, bad));
    }

    [Fact]
    public void Nobody_is_stuck_between_a_pumpkin_and_the_hedge()
    {
        using var game = Play<CastleRaidEnter>(7);
        game.Run(TimeToSee);
        Dig(game, [den, new(-480, -300), new(-480, 0)]);
        game.Run(1);
        Dig(game, [new(-480, -160), new(-180, -110), new(-180, 250)]);
        game.Run(4);
        game.Save("pumpkin");
        Assert.DoesNotContain(Scene.FindAll<GrassSodier>(), static soldier => soldier.Transform.Position.X < -260);
    }

    [Fact]
    public void Soldiers_run_into_the_castle_that_they_have_taken()
    {
        using var game = Play<CastleRaidEnter>(3);
        Dig(game, Ways.ElementAt(2).Data.Item2);
        game.RunToEnd(30);
        game.Run(1.5f);
        game.Save("won");
        Assert.NotEmpty(Scene.FindAll<GrassSodier>()); // some stay outside and cheer
        Assert.All(Scene.FindAll<GrassSodier>(), static soldier => Assert.InRange(soldier.Transform.Position.Y, 580, 660));
    }

    [Fact]
    public void A_field_full_of_ways_leaves_no_garbage()
    {
        using var game = Play<CastleRaidEnter>();
        Dig(game, [.. Enumerable.Range(0, 40).Select(i => new Vector2(i % 2 == 0 ? -450 : 450, -800 + (i * 25)))]);
        DrawThenArmyMain.instance!.Patience = 60; // nobody needs help yet
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    [Fact]
    public void A_friend_joins_once_though_many_meet_him_in_a_long_frame()
    {
        using var game = Play<CastleRaidEnter>(11);
        game.Run(TimeToSee);
        Dig(game, [lowDen, new(0, -1220), new(-330, -1100), new(-350, -800), new(-330, -700), new(0, -500), new(330, -240), new(345, -60)]);
        for (var frame = 0; frame < 80; frame++)
            Game.RunFrame(0.1f);
        Assert.Equal(12, DrawThenArmyMain.instance!.gameController.GetAllSodier().Count); // three times three, and three friends
    }

    /// <summary>The player digs only what he sees, so the camera doesn't stay with somebody who is stuck.</summary>
    [Fact]
    public void The_camera_goes_with_who_is_far_ahead()
    {
        using var game = Play<CastleRaidEnter>(10);
        game.RunFrames(2);
        var main = DrawThenArmyMain.instance!;
        var leader = main.gameController.GetAllSodier()[^1];
        leader.Transform.Position = main.cameraFollow.target!.Position + new Vector3(-100, 500, 0);
        game.RunFrames(2);
        Assert.Same(leader.Transform, main.cameraFollow.target);
    }

    /// <summary>It goes down to the soldiers then, where no gate lies under the button for the pause.</summary>
    [Fact]
    public void A_high_field_begins_at_the_castle()
    {
        const float pauseButton = 128;
        using var game = Play<CastleRaidEnter>(10);
        Assert.InRange(Seen(new Vector2(0, 660)).Y, 0, Screen.Height);

        game.Run(4);
        var gate = Scene.FindAll<DrawThenArmyChangeNum>().Find(gate => gate.num == 4 && gate.pos.X < 0)!;
        Assert.InRange(Seen(gate.pos + new Vector2(0, gate.size.Y * 50)).Y, 0, Screen.Height - pauseButton);
    }

    [Fact]
    public void Who_does_not_wait_for_that_digs_where_the_soldiers_are()
    {
        using var game = Play<CastleRaidEnter>(8);
        game.Run(0.5f);
        game.Press(new Vector2(360, 640));
        var place = Seen(lowDen);
        Assert.InRange(place.Y, 0, 640);
        game.Run(2);
        Assert.Equal(place.Y, Seen(lowDen).Y, 5f);
    }

    [Fact]
    public void The_hand_leads_back_to_those_whom_the_soldiers_have_passed()
    {
        using var game = Play<CastleRaidEnter>(10);
        game.RunFrames(2);
        var main = DrawThenArmyMain.instance!;
        foreach (var enemy in Scene.FindAll<GrassEnemy>().FindAll(static enemy => enemy.Transform.Position.Y > 500))
            enemy.ChangeState(EnumCharacterState.eDie); // the castle is empty
        main.gameController.FristSodier!.Transform.Position = Vector3.Zero;
        game.RunFrames(2);
        main.Dispatch(EventName.tipsopen);
        var tips = Scene.Get<DigTips>();
        Assert.Equal(main.gameController.FristEnemy!.Transform.Position, tips.Hand.Way[^1].Position);

        Scene.FindAll<GrassEnemy>().ForEach(static enemy => enemy.ChangeState(EnumCharacterState.eDie));
        Assert.False(tips.Object.Active); // there is nobody left to whom it could lead
    }

    [Fact]
    public void No_leaves_fly_when_the_castle_is_taken_in_the_middle_of_a_stroke()
    {
        using var game = Play<CastleRaidEnter>();
        game.Run(TimeToSee);
        game.Press(Seen(den));
        for (var i = 0; game.Won == null; i++)
            game.MoveTo(Seen(new Vector2(i % 2 * 20, MathF.Min(den.Y + (i * 20), castle.Y))));
        Assert.DoesNotContain(Scene.FindAll<GrassEntity>(), static grass => grass.Leaves!.Emits);
    }

    private static object[] Storm(int level, Vector2[] way)
    {
        using var game = Play<CastleRaidEnter>(level);
        game.Run(TimeToSee);
        Dig(game, way);
        game.RunToEnd(45);
        Assert.Empty(game.Errors);
        return game.Results.SingleOrDefault() ?? [];
    }

    /// <summary>Digs at the speed of a calm finger, and waits for the camera where it has to.</summary>
    private static void Dig(PlayedLevel game, ReadOnlySpan<Vector2> way)
    {
        game.Press(Seen(way[0]));
        for (var i = 1; i < way.Length; i++)
        {
            var steps = MathF.Ceiling(Vector2.Distance(way[i - 1], way[i]) / 30);
            for (var part = 1; part <= steps; part++)
            {
                var place = Vector2.Lerp(way[i - 1], way[i], part / steps);
                for (var frames = 0; Seen(place).Y > 1150 && game.Won == null && frames < 1800; frames++)
                    game.RunFrames();
                game.MoveTo(Seen(place));
            }
        }

        game.Release();
    }

    private static Vector2 Seen(Vector2 place) => PlayedLevel.PointOf(new Vector3(place, 0));
}
