using System.Numerics;
using DrawProtectB;
using Engine;
using MiniGames.Tests.DrawProtect;

namespace MiniGames.Tests.DrawProtectB;

public sealed class DrawProtectBTests : ProtectTest<DrawProtectBEnter>
{
    /// <summary>A wall that holds, the one that has to follow, and a wall that doesn't hold.</summary>
    public static TheoryData<int, Vector2[], Vector2[]?, Vector2[]?> Walls => new()
    {
        { 1, [new(-0.6f, 0.72f), new(0, 0.74f), new(0.6f, 0.72f)], null, null },
        { 2, [new(-1, 0.62f), new(0, 0.66f), new(1, 0.62f)], null, [new(-0.4f, 0.5f), new(0, 0.62f), new(0.4f, 0.5f)] },
        { 3, [new(-0.7f, 0.75f), new(-0.7f, -0.8f), new(-0.6f, -1), new(0.6f, -1), new(0.7f, -0.8f), new(0.7f, 0.75f)], null, [new(-0.7f, 0.7f), new(-0.7f, -0.7f)] },
        { 4, [new(-0.75f, 0.5f), new(-0.5f, 0.9f), new(0, 1), new(0.5f, 0.9f), new(0.75f, 0.5f)], null, [new(-0.5f, 0.1f), new(-0.3f, 0.28f), new(0, 0.31f), new(0.3f, 0.28f), new(0.5f, 0.1f)] },
        { 5, [new(0, 1.38f), new(0.5f, 1.48f), new(0.6f, 2), new(0.4f, 2.45f), new(0, 2.55f), new(-0.4f, 2.45f), new(-0.6f, 2), new(-0.5f, 1.48f), new(-0.05f, 1.38f)], null, [new(-0.6f, 0.4f), new(-0.3f, 0.7f), new(0, 0.75f), new(0.3f, 0.7f), new(0.6f, 0.4f)] },
        { 6, [new(-1.05f, 0.45f), new(0, 0.55f), new(1.05f, 0.45f)], null, [new(-1, 1.1f), new(0, 1.15f), new(1, 1.1f)] },
        { 7, [new(-0.95f, 0.1f), new(-0.6f, 0.24f), new(0, 0.42f), new(0.6f, 0.24f), new(0.95f, 0.1f)], null, [new(-0.7f, 0.3f), new(-0.4f, 0.8f), new(0, 1), new(0.4f, 0.8f), new(0.7f, 0.3f)] },
        { 8, [new(0, 0.82f), new(0.6f, 0.82f), new(0.85f, 0.5f), new(0.75f, -0.2f), new(0.5f, -0.85f), new(0, -1), new(-0.5f, -0.85f), new(-0.75f, -0.2f), new(-0.85f, 0.5f), new(-0.6f, 0.82f), new(-0.05f, 0.82f)], null, null },
        { 9, [new(-0.6f, 0.46f), new(0, 0.48f), new(0.6f, 0.46f)], [new(-0.6f, -0.46f), new(0, -0.48f), new(0.6f, -0.46f)], [new(-0.6f, 0.46f), new(0, 0.48f), new(0.6f, 0.46f)] },
        { 10, [new(-0.8f, 0.4f), new(-0.5f, 0.85f), new(0, 0.92f), new(0.5f, 0.85f), new(0.72f, 0.4f), new(0.74f, -0.3f), new(0.74f, -1)], null, null },
    };

    [Theory]
    [MemberData(nameof(Walls))]
    public void A_level_is_won_by_a_good_wall(int level, Vector2[] good, Vector2[]? then, Vector2[]? bad) => Check(level, good, then, bad);

    [Theory]
    [Levels(11, 48, Every = 12)]
    public void A_later_level_is_won_by_the_wall_that_it_tells(int level) => CheckHint(level);

    [Fact]
    public void A_line_goes_around_what_it_brushes_against() => CheckEdge(level: 4, new(0, 0.62f), 0.25f);

    [Fact]
    public void A_quiet_level_allocates_nothing() => CheckQuiet();

    [Fact]
    public void Walls_that_cross_stay_where_they_are()
    {
        using var game = Play<DrawProtectBEnter>(level: 5);
        WallPlayer.Draw(game, [new(-0.5f, -1.2f), new(0.5f, -1.2f)]);
        WallPlayer.Draw(game, [new(0, -0.9f), new(0, -1.5f)]);
        game.Run(1);
        Assert.All(Scene.Find("Walls")!.Children, static wall => Assert.Equal(-1.2f, wall.Get<Body3D>().CenterOfMass.Z, 0.01f));
    }
}
