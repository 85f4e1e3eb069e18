using System.Numerics;
using Engine;
using Races;
using WheelScribble;

namespace MiniGames.Tests.WheelScribble;

public sealed class WheelScribbleTests : GameTest
{
    private const float Abyss = -3;

    private static readonly Vector2[] ring = Curve(24, static turn => 200);
    private static readonly Vector2[] spiral = Curve(36, static turn => turn * 108, turns: 2);
    private static readonly Vector2[] plus = [On(-220, 0), On(220, 0), On(0, 0), On(0, 220), On(0, -220)];

    private static MyGameManager Race => MyGameManager.Instance;

    /// <summary>Whoever changes his wheels with the land can win, and never waits for long; from the ninth race on, no one wheel does, not even a spiral.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(8)]
    [InlineData(9)]
    [InlineData(11)]
    [InlineData(15)]
    [InlineData(17)]
    [InlineData(22)]
    [InlineData(23)]
    [InlineData(24)]
    [InlineData(29)]
    [InlineData(31)]
    [InlineData(32)]
    [InlineData(36)]
    [InlineData(38)]
    [InlineData(42)]
    [InlineData(45)]
    [InlineData(46)]
    [InlineData(48)]
    [InlineData(49)]
    [InlineData(50)]
    public void New_wheels_for_each_land_win(int level)
    {
        Assert.Contains(true, Enumerable.Range(1, 4).Select(seed => Ride(level, seed, changes: true)));
        if (level >= 9)
            Assert.False(Ride(level, seed: 1, changes: false));
    }

    [Theory]
    [InlineData(18, 3)]
    [InlineData(44, 3)]
    [InlineData(46, 1)]
    public void Nobody_falls_off_at_a_lift(int level, int seed) => Assert.NotNull(Ride(level, seed, changes: true));

    /// <summary>The first race has no rival.</summary>
    [Fact]
    public void Whatever_rolls_wins_the_first_race() => Assert.True(Ride(level: 1, seed: 1, changes: false));

    [Fact]
    public void A_race_is_the_same_at_any_frame_rate()
    {
        var places = new[] { 30, 60, 144 }.Select(static rate =>
        {
            using var game = Play<WheelScribbleEnter>(level: 4);
            game.Draw(ring);
            while (!Race.isgame)
                Game.RunFrame(1f / rate);
            for (var frame = 0; frame < rate * 8; frame++)
                Game.RunFrame(1f / rate);
            return Race.changjcaozuo.Z;
        }).ToList();
        Assert.InRange(places.Max() - places.Min(), 0, 3);
    }

    [Theory]
    [InlineData("ring", 1)]
    [InlineData("zigzag", 7)]
    [InlineData("line", 7)]
    [InlineData("dot", 0)]
    public void Shapes_have_their_speed_class(string shape, int expected)
    {
        List<Vector2> line = shape switch
        {
            "ring" => [.. ring.Select(static point => (point - On(0, 0)) / 0.8f)],
            "zigzag" => [new(-240, -86), new(-125, 106), new(0, -86), new(125, 106), new(240, -86)],
            "line" => [.. Enumerable.Range(-4, 9).Select(static i => new Vector2(i * 60, 0))],
            _ => [new(0, 0), new(5, 0), new(10, 5)],
        };
        WheelShape.Centre(line);
        Assert.Equal(expected, WheelShape.CheckShape(line));
    }

    [Fact]
    public void Old_wheels_roll_away_in_their_own_shape()
    {
        using var game = Play<WheelScribbleEnter>();
        game.Draw(ring);
        var before = CornersOf(Race.changjcaozuo.lun1.Get<DrawnWheel>().Right);
        game.Draw(plus);
        Assert.Equal(before, CornersOf(Scene.FindAll<MeshRenderer>().Find(static look => look.Object.Name == "Old wheel")!));

        static int CornersOf(MeshRenderer look) => look.Mesh!.Vertices.Count;
    }

    /// <summary>Where one pad follows soon after another, as in level 41.</summary>
    [Fact]
    public void A_second_dash_lasts_as_long_as_the_first()
    {
        using var game = Play<WheelScribbleEnter>(level: 1);
        Race.end.Transform.Position += new Vector3(0, 0, 1000); // else he is there too soon
        game.Draw(ring);
        while (!Race.isgame)
            game.Run(0.1f);
        TakePad();
        game.Run(5);
        TakePad();
        game.Run(4);
        Assert.Equal(Land.Dash, Race.changjcaozuo.Land);
        game.Run(4);
        Assert.Equal(Land.Ground, Race.changjcaozuo.Land);

        void TakePad()
        {
            var pad = Scene.Create("Pad");
            pad.Transform.Position = Race.changjcaozuo.Car.Transform.Position;
            (pad.Add<BoxCollider3D>().Size, pad.Get<BoxCollider3D>().IsTrigger) = (new Vector3(4), true);
            pad.Add<PowerDash>();
            game.Run(0.1f);
        }
    }

    /// <summary>A tap makes no wheels, and fire halves them until few pieces are left.</summary>
    [Fact]
    public void Wheels_come_from_strokes_and_burn()
    {
        using var game = Play<WheelScribbleEnter>();
        game.Tap(On(0, 0));
        Assert.False(Race.changjcaozuo.startmove);
        game.Draw(ring);
        var slate = Scene.Get<Drawline>().Line;
        var whole = slate.Points.Count;
        var axle = Race.changjcaozuo.lun1;
        var boxes = new List<int>();
        for (var i = 0; i < 5; i++)
        {
            boxes.Add(axle.FindAll<BoxCollider3D>(In.AllChildren).Count);
            Assert.Equal(boxes[i] > 8, axle.Burn());
        }

        Assert.Equal([36, 18, 9, 4, 4], boxes);
        game.RunFrames();
        Assert.InRange(slate.Points.Count, 2, whole / 4);
    }

    /// <summary>A flat line for a wheel pushes him on by a sixth of a unit a second.</summary>
    [Fact]
    public void The_hand_also_helps_who_only_creeps()
    {
        using var game = Play<WheelScribbleEnter>(level: 9);
        game.Draw([On(-200, 0), On(200, 0)]);
        while (!Race.isgame)
            game.Run(0.1f);
        game.Run(7);
        Assert.NotEmpty(Scene.Get<UIGuide>().hand.Way);
    }

    [Fact]
    public void A_bicycle_on_its_back_turns_over()
    {
        using var game = Play<WheelScribbleEnter>(level: 1);
        game.Draw(ring);
        while (!Race.isgame)
            game.Run(0.1f);
        game.Run(1);

        var rider = Race.changjcaozuo;
        var middle = rider.Car.Transform.Position;
        var over = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI);
        foreach (var body in (Body3D[])[rider.Car, rider.lun1.Body, rider.lun2.Body])
        {
            body.Transform.Position = middle + Vector3.Transform(body.Transform.Position - middle, over) + new Vector3(0, 0.1f, 0);
            body.Transform.Rotation = over * body.Transform.Rotation;
        }

        game.Run(0.1f);
        Assert.True(rider.Car.Transform.Up.Y < 0);
        game.Run(0.5f);
        Assert.True(rider.Car.Transform.Up.Y > 0.5f);
    }

    private static bool? Ride(int level, int seed, bool changes)
    {
        using var game = Play<WheelScribbleEnter>(level);
        Chance.State = (ulong)seed * 7919;
        var worn = changes ? ring : spiral;
        var drawn = 0f;
        game.Draw(worn);
        for (var time = 0f; time < 70 && game.Won == null; time += 0.25f)
        {
            game.Run(0.25f);
            if (!changes || !Race.isgame)
                continue;

            var player = Race.changjcaozuo;
            foreach (var rider in Scene.FindAll<Rider>())
                Assert.True(rider.Car.Transform.Position.Y > Abyss, $"{rider} has fallen off");
            var isBurnt = player.Land == Land.Magma && time - drawn > 1.3f;
            var best = player.Land is Land.Water or Land.Wall or Land.Flight or Land.Ice ? spiral
                : player.Stood > 2.5f ? worn == ring ? plus : ring
                : worn == plus ? plus : ring;
            if (best == worn && !isBurnt)
                continue;

            (worn, drawn) = (best, time);
            game.Draw(worn);
        }

        Assert.Empty(game.Errors);
        return game.Won;
    }

    private static Vector2[] Curve(int points, Func<float, float> radius, int turns = 1) =>
        [.. Enumerable.Range(0, points + 1).Select(i =>
        {
            var turn = (float)i * turns / points;
            return On(MathF.Sin(turn * MathF.Tau) * radius(turn), MathF.Cos(turn * MathF.Tau) * radius(turn));
        })];

    /// <summary>Where a point of the slate is on the screen.</summary>
    private static Vector2 On(float x, float y) => new Vector2(360, 236) + (new Vector2(x, y) * 0.8f);
}
