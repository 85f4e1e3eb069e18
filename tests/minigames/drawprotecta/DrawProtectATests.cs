using System.Numerics;
using DrawProtectA;
using Engine;
using MiniGames.Tests.DrawProtect;
using Vesk.MiniGameBase;
using LateGuide = DrawProtect.LateGuide;
using MonsterMove = DrawProtect.MonsterMove;

namespace MiniGames.Tests.DrawProtectA;

public sealed class DrawProtectATests : ProtectTest<DrawProtectAEnter>
{
    /// <summary>A wall that holds, the one that has to follow, and a wall that doesn't hold.</summary>
    public static TheoryData<int, Vector2[], Vector2[]?, Vector2[]?> Walls => new()
    {
        { 1, [new(-0.8f, 0.75f), new(0, 0.78f), new(0.8f, 0.75f)], null, null },
        { 2, [new(-0.95f, 0.98f), new(0, 0.68f), new(1.1f, 0.36f)], null, [new(-0.22f, 0.55f), new(0.26f, 0.55f)] },
        { 3, [new(-1.15f, -0.6f), new(0, -0.64f), new(1.15f, -0.6f)], null, null },
        { 4, [new(-0.95f, 0.2f), new(-0.7f, 0.5f), new(0, 0.62f), new(0.7f, 0.5f), new(0.95f, 0.2f)], null, [new(0, 0.4f), new(0.35f, 0.1f), new(0, -0.3f), new(-0.35f, 0.1f), new(-0.05f, 0.4f)] },
        { 5, [new(-0.95f, 0.2f), new(-0.6f, 0.32f), new(0, 0.52f), new(0.6f, 0.74f), new(0.95f, 0.8f)], null, [new(-0.4f, 0.9f), new(-0.4f, 0.4f)] },
        { 6, [new(-0.8f, 1.15f), new(-0.3f, 0.92f), new(0.4f, 0.5f), new(1, 0.15f)], null, [new(-0.7f, 0.55f), new(-0.6f, 0.9f), new(0.6f, 0.9f)] },
        { 7, [new(-1.35f, 1.5f), new(0, 1.42f), new(1.35f, 1.5f)], null, [new(-0.6f, -0.6f), new(-0.3f, -0.4f), new(0.3f, -0.4f), new(0.6f, -0.6f)] },
        { 8, [new(-0.5f, 0.62f), new(0.5f, 0.62f)], null, [new(-0.3f, 0.1f), new(0.3f, 0.1f)] },
        { 9, [new(-1, -0.25f), new(-0.6f, -0.2f), new(0, -0.1f), new(0.6f, 0.02f), new(0.9f, 0.2f), new(0.95f, 0.7f)], null, [new(-0.3f, -0.8f), new(0.3f, -0.8f)] },
        { 10, [new(-0.7f, -0.42f), new(0, -0.44f), new(0.7f, -0.42f)], [new(-0.7f, 0.42f), new(0, 0.44f), new(0.7f, 0.42f)], [new(-0.7f, -0.42f), new(0, -0.44f), new(0.7f, -0.42f)] },
    };

    [Theory]
    [MemberData(nameof(Walls))]
    public void A_level_is_won_by_a_good_wall(int level, Vector2[] good, Vector2[]? then, Vector2[]? bad) => Check(level, good, then, bad);

    [Theory]
    [Levels(11, 96, Every = 12)]
    public void A_later_level_is_won_by_the_wall_that_it_tells(int level) => CheckHint(level);

    [Fact]
    public void A_line_goes_around_what_it_brushes_against() => CheckEdge(level: 4, new(-0.62f, 0.15f), 0.18f);

    [Fact]
    public void A_line_that_is_stopped_goes_on_where_the_ring_lies()
    {
        using var game = Play<DrawProtectAEnter>(level: 4);
        var lines = Scene.Get<DrawLines>();
        game.Press(On(-1.1f, 0.15f));
        game.RunFrames();
        Move(-0.6f, 0.15f); // into a bucket
        Assert.True(lines.Ring.Object.Active);
        Move(-0.9f, 0.9f);
        Assert.True(lines.Ring.Object.Active);

        Move(lines.Ring.Position.X, lines.Ring.Position.Z);
        Assert.False(lines.Ring.Object.Active);
        Move(-0.9f, 0.9f);
        game.Release();
        Assert.Equal(0.9f, lines.m_Line.Object.Children[0].Children.Max(static piece => piece.Transform.Position.Z), 0.05f);

        void Move(float x, float z)
        {
            game.MoveTo(On(x, z));
            game.RunFrames(3);
        }

        static Vector2 On(float x, float z) => PlayedLevel.PointOf(new Vector3(x, 0, z));
    }

    [Theory]
    [InlineData(0.12f, 0)]
    [InlineData(0.3f, 1)]
    public void A_finger_that_trembles_makes_no_wall_but_a_short_line_does(float length, int walls)
    {
        using var game = Play<DrawProtectAEnter>(level: 1);
        WallPlayer.Draw(game, [new(0, 0.75f), new(length, 0.75f)]);
        game.Run(0.5f);
        Assert.Equal((walls, walls > 0), (Scene.Get<DrawLines>().m_Line.Object.Children.Count, MonsterMove.canMove));
    }

    [Fact]
    public void Who_has_lost_three_times_is_shown_the_walls_that_hold()
    {
        using var game = Play<DrawProtectAEnter>(level: 10);
        for (var lost = 0; lost < 3; lost++)
        {
            Assert.Empty(Scene.FindAll<LateGuide>());
            WallPlayer.Draw(game, [new(1.4f, 2.5f), new(1.4f, 3.1f)]);
            game.Run(10);
            game.Game.Reset();
            game.Load();
            game.Run(0.5f);
        }

        var hand = Assert.Single(Scene.FindAll<LateGuide>()).Get<PointingHand>();
        Vector2[] first = [.. hand.Way.Select(static point => new Vector2(point.Position.X, point.Position.Z))];
        WallPlayer.Draw(game, first);
        game.RunFrames();
        Assert.Equal([-first[0].Y, -first[^1].Y], [hand.Way[0].Position.Z, hand.Way[^1].Position.Z]); // from the other side
    }

    [Fact]
    public void A_quiet_level_allocates_nothing() => CheckQuiet();
}
