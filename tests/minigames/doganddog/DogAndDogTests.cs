using System.Globalization;
using System.Numerics;
using DogAndDog;
using Engine;

namespace MiniGames.Tests.DogAndDog;

public sealed class DogAndDogTests : GameTest
{
    /// <summary>The ways that bring the friends together, pair by pair, and then those on which strangers meet.</summary>
    public static TheoryData<int, string[], string[]?> Levels => new()
    {
        { 1, ["0.0,2.6 0.0,-1.6"], null },
        { 1, ["-0.2,2.1 0.2,-1.0"], null }, // past the middles of both holes
        { 2, ["-1.6,2.0 -1.4,1.8 -0.2,1.4 | 1.6,2.0 -0.2,1.4"], null },
        { 3, ["-1.6,2.8 -1.6,-1.8", "1.6,2.8 1.6,-1.8"], null },
        { 4, ["-0.4,3.0 -0.4,-1.2 0.2,-1.4", "-1.8,-0.6 -1.8,-2.4 -1.4,-2.6 -0.2,-3.0 | 2.4,-1.4 2.4,-2.0 2.2,-2.2 -0.2,-3.0"], ["0.2,-1.3 -0.4,3.1", "-1.8,-0.6 2.3,-1.5"] },
        { 5, ["0.8,2.4 0.8,1.6 0.6,1.4 0.2,1.2 0.2,1.0 0.0,0.8 0.0,0.6 -0.2,0.4 -0.2,-1.2 0.4,-1.4", "1.2,0.2 1.8,0.0 1.8,-3.4 1.2,-3.6"], ["0.8,2.4 0.5,-1.4", "1.1,-3.6 1.3,0.2"] },
        { 6, ["1.6,1.2 1.6,0.2 1.4,0.0 1.0,-0.2 1.0,-0.4 0.8,-0.6 0.8,-0.8 0.6,-1.0 0.6,-2.6", "-1.8,-2.6 -1.8,-3.4 -1.6,-3.6 0.2,-4.2 | 2.2,-1.2 2.2,-3.4 2.0,-3.6 0.2,-4.2"], ["-1.9,-2.6 2.1,-1.2", "1.6,1.2 0.6,-2.5"] },
        { 7, ["-1.6,2.0 -1.6,1.6 -2.0,1.4 -2.0,1.2 -2.2,1.0 -2.2,-1.2 -1.8,-1.4", "-0.8,0.6 -0.6,0.4 -0.6,0.2 -0.4,0.0 -0.4,-0.2 -0.2,-0.4 0.4,-0.6 1.6,-1.2 2.2,-1.4", "0.0,3.0 0.0,-1.8"], ["-0,-1.9 -0.1,3.1", "-1.9,-1.5 -1.6,2.1", "2.2,-1.5 -0.8,0.5"] },
        { 8, ["0.6,2.0 0.6,-0.6 0.8,-0.8 1.4,-1.0 1.8,-1.2 1.8,-1.4 2.0,-1.6 2.0,-1.8 2.2,-2.0 2.2,-3.6 1.6,-3.8", "-1.6,-0.8 -1.6,-1.2 -0.4,-1.6 0.0,-1.8 0.0,-2.0 0.2,-2.2 0.2,-2.4 | 0.8,-2.2 0.2,-2.4", "-1.8,1.0 -1.8,-2.6 -1.2,-2.8"], ["0.6,2 1.7,-3.7", "-1.1,-2.8 -1.9,1", "-1.6,-0.8 0.7,-2.2"] },
        { 9, ["2.4,-3.4 2.4,-3.6 2.0,-3.8 0.8,-4.2 | -1.6,-3.4 0.8,-4.2", "0.8,2.0 0.8,1.6 -1.6,0.8 -2.0,0.6 -2.0,0.4 -2.2,0.2 -2.2,0.0 -2.4,-0.2 -2.4,-2.6 -2.0,-2.8 -0.8,-3.2 | 0.0,-2.2 -0.4,-2.4 -0.4,-2.6 -0.6,-2.8 -0.6,-3.0 -0.8,-3.2", "1.6,-1.0 1.6,-1.2 | -0.8,-0.4 1.6,-1.2"], ["1.6,-0.9 -0.9,-0.4", "0.9,2.1 0.1,-2.1", "2.3,-3.4 -1.5,-3.4"] },
        { 10, ["1.0,1.2 1.0,1.0 0.6,0.8 0.0,0.6 | -1.8,1.2 0.0,0.6", "2.4,-0.4 2.4,-2.4 -0.6,-3.4 | -1.8,-3.0 -0.6,-3.4"], ["1,1.3 -1.8,1.3", "2.3,-0.4 -1.9,-2.9"] },
        { 11, ["0.4,-1.0 0.4,-1.6 -0.2,-1.8 -1.0,-2.2 -1.0,-2.4 -1.2,-2.6 -1.2,-3.6 -1.6,-3.8", "-0.6,1.8 -0.6,0.6 -0.2,0.4 0.2,0.0 0.2,-3.2"], ["-1.6,-3.7 0.4,-1", "-0.6,1.7 0.2,-3.1"] },
        { 12, ["2.2,-0.4 2.2,-0.8 -0.2,-2.1 | -2.0,-1.4 -0.2,-2.1", "1.6,3.0 1.6,-3.4 1.4,-3.6 0.8,-3.8", "-2.2,1.4 -2.2,-3.4 -1.6,-3.6"], ["1.6,2.9 0.7,-3.7", "-2.2,1.4 -1.6,-3.6", "2.1,-0.4 -2.1,-1.3"] },
    };

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_level_can_be_won_and_lost(int level, string[] good, string[]? bad)
    {
        Assert.Equal([true, 51], Dig(level, good));
        if (bad != null)
            Assert.Equal([false, 51], Dig(level, bad));
    }

    [Fact]
    public void A_lost_level_starts_over_in_whole_ice()
    {
        using var game = Play<UxelDogAndDogEnter>(level: 8);
        Dig(game, [new(-1.9f, 1), new(-1.6f, -0.8f)]);
        game.RunToEnd(10);
        game.Run(1);
        Assert.False(Scene.Get<LevelEnter>().IsCanOperiation);
        Assert.InRange(Scene.Get<CutCollider2D>().Cleared, 0.1f, 0.9f);

        game.Game.Reset();
        game.Run(0.5f);
        Assert.True(Scene.Get<LevelEnter>().IsCanOperiation);
        Assert.InRange(Scene.Get<CutCollider2D>().Cleared, 0.05f, 0.13f); // the holes
        Assert.Equal(6, Scene.FindAll<PetController>().Count);
        Assert.Equal([[false, 51]], game.Results);
    }

    [Fact]
    public void After_giving_up_in_a_pause_nobody_finds_a_friend()
    {
        using var game = Play<UxelDogAndDogEnter>();
        game.Game.Pause();
        game.Game.Fail();
        Assert.False(Scene.Get<LevelEnter>().IsCanOperiation);
    }

    [Fact]
    public void A_bit_between_two_ways_crumbles()
    {
        using var game = Play<UxelDogAndDogEnter>(level: 2);
        var inner = Bow(1);
        Dig(game, inner);
        Dig(game, [inner[0], .. Bow(2.25f), inner[^1]]);
        game.Run(0.1f);
        Assert.Equal(4, Scene.Get<CutCollider2D>().Outlines.Count); // around the ice, both holes and the ways

        static Vector2[] Bow(float radius) => [.. Enumerable.Range(0, 13).Select(i => (new Vector2(-MathF.Cos(MathF.PI * i / 12), MathF.Sin(MathF.PI * i / 12)) * radius) - new Vector2(0, 2.5f))];
    }

    [Fact]
    public void Ice_full_of_ways_leaves_no_garbage()
    {
        using var game = Play<UxelDogAndDogEnter>();
        Dig(game, [.. Enumerable.Range(0, 24).Select(static i => new Vector2(i % 2 == 0 ? -2.6f : 2.6f, 2 - (i * 0.3f)))]);
        game.Run(3);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    private static object[] Dig(int level, string[] ways)
    {
        using var game = Play<UxelDogAndDogEnter>(level);
        game.Run(0.5f);
        foreach (var pair in ways)
        {
            foreach (var way in pair.Split(" | "))
                if (game.Won == null)
                    Dig(game, [.. way.Split(' ').Select(Read)]);
            for (var frame = 0; frame < 150 && game.Won == null; frame++)
                game.RunFrames();
        }

        game.RunToEnd(10);
        Assert.Empty(game.Errors);
        return game.Results.SingleOrDefault() ?? [];
    }

    /// <summary>Digs along a way, at the speed of a calm finger.</summary>
    private static void Dig(PlayedLevel game, Vector2[] way)
    {
        game.Press(Seen(way[0]));
        for (var i = 1; i < way.Length; i++)
        {
            var steps = MathF.Ceiling(Vector2.Distance(way[i - 1], way[i]) / 0.1f);
            for (var part = 1; part <= steps; part++)
                game.MoveTo(Seen(Vector2.Lerp(way[i - 1], way[i], part / steps)));
        }

        game.Release();
    }

    private static Vector2 Read(string point) =>
        new(float.Parse(point.Split(',')[0], CultureInfo.InvariantCulture), float.Parse(point.Split(',')[1], CultureInfo.InvariantCulture));

    /// <summary>Points are places in the ice.</summary>
    private static Vector2 Seen(Vector2 place) => PlayedLevel.PointOf(Scene.Get<LevelEnter>().Transform.PointToWorld(new Vector3(place, 0)));
}
