using System.Numerics;
using CrowdRope;
using Engine;

namespace MiniGames.Tests.CrowdRope;

public sealed class CrowdRopeTests : GameTest
{
    /// <summary>Where the finger leads the rope before it comes to the pole: so that the level is won, and lost.</summary>
    public static TheoryData<int, Vector2[], Vector2[]?> Ropes => new()
    {
        { 1, [new(0, 4.5f)], null },
        { 2, [new(-1.6f, 4.4f), new(-0.8f, 2.6f)], [] },
        { 3, [new(0.9f, 6.7f), new(1.9f, 5)], [new(-1.6f, 4.4f), new(-0.8f, 2.6f)] },
        { 4, [new(0.6f, 6.8f), new(1.8f, 5)], [] },
        { 5, [new(-1.7f, 4.2f), new(-0.9f, 3.2f), new(0.1f, 4.2f), new(1, 5.7f), new(1.8f, 4.6f)], [new(1, 5.7f), new(1.8f, 4.6f)] },
        { 6, [new(-0.4f, 6.5f), new(0.9f, 6.5f), new(1.9f, 5)], [] },
        { 7, [new(-1.7f, 4.2f), new(-0.9f, 3.1f), new(0.1f, 4.2f), new(1, 5.6f), new(1.8f, 4.4f), new(1.6f, 3.5f)], null },
        { 8, [new(1, 5.7f), new(1.9f, 4.6f)], [new(-1.7f, 4.2f), new(-0.9f, 3.2f)] },
        { 9, [new(-1.7f, 4.2f), new(-0.9f, 3.2f), new(0.1f, 4.2f), new(1, 5.9f), new(1.9f, 4.8f)], [new(1, 5.9f), new(1.9f, 4.8f)] },
        { 10, [new(-0.4f, 6.5f), new(0.9f, 6.5f), new(1.9f, 5)], [] },
        { 11, [new(-1.9f, 5.3f), new(-1, 4.2f), new(0.1f, 5.3f), new(1, 6.3f), new(1.7f, 5.3f), new(0.8f, 4.4f), new(-0.1f, 3.3f), new(0.3f, 2.4f)], [new(-1.9f, 5.3f), new(-1, 4.2f), new(-0.1f, 3.3f), new(0.3f, 2.4f)] },
    };

    [Theory]
    [MemberData(nameof(Ropes))]
    public void A_level_can_be_won_and_lost(int level, Vector2[] good, Vector2[]? bad)
    {
        Assert.Equal([true, 51], Draw(level, good));
        if (bad != null)
            Assert.Equal([false, 51], Draw(level, bad));
    }

    [Fact]
    public void A_gate_counts_everybody_once()
    {
        using var game = Play<CrowdRopeEnter>(level: 4);
        game.Run(0.5f);
        Draw(game, [new(0.6f, 6.8f), new(1.8f, 5)]);
        var most = 0;
        for (var frame = 0; frame < 900; frame++)
        {
            game.RunFrames();
            most = Math.Max(most, NPCMgr.Own.GetOwnList().Count);
        }

        Assert.Equal(5 * 2, most);
    }

    [Fact]
    public void A_torn_about_rope_stays_outside_the_logs_and_lies_the_same_each_time()
    {
        var rope = TearAbout();
        Assert.Equal(rope, TearAbout());
    }

    [Fact]
    public void A_rope_at_its_full_length_follows_the_finger_back()
    {
        using var game = Play<CrowdRopeEnter>(level: 8);
        game.Run(0.5f);
        var end = Scene.Get<PlayerDrag>().m_targetObj.Transform;
        game.Press(Seen(Flat(end)));
        foreach (var goal in new Vector2[] { new(-1.7f, 4.2f), new(-0.9f, 3.2f), new(0.1f, 4.2f), new(1, 5.7f), new(1.8f, 4.6f), new(2, 2) })
            MoveTo(goal);
        Assert.InRange(end.Position.Y, 3.5f, 4); // it gets no longer

        MoveTo(new Vector2(1, 5.7f));
        Assert.Equal(0, Vector2.Distance(Flat(end), new Vector2(1, 5.7f)), 0.05f);

        void MoveTo(Vector2 goal)
        {
            game.MoveTo(Seen(goal));
            game.Run(1);
        }
    }

    [Fact]
    public void A_finger_that_is_called_off_at_the_pole_ties_nothing()
    {
        using var game = Play<CrowdRopeEnter>(level: 1);
        game.Run(0.5f);
        game.Press(Seen(Flat(Scene.Get<PlayerDrag>().m_targetObj.Transform)));
        foreach (var goal in new Vector2[] { new(0, 4.5f), Flat(Scene.Get<Pole>().Transform) })
        {
            game.MoveTo(Seen(goal));
            game.Run(1);
        }

        Input.CancelTouches();
        game.Run(2);
        Assert.False(GameMgr.Instance.IsAttach);
    }

    /// <param name="answer">What the host has kept; null if it doesn't say.</param>
    [Theory]
    [InlineData(null, null)]
    [InlineData("{ broken", null)]
    [InlineData("", """{"gold":100,"score":0,"lineLevel":1,"lightLevel":0,"gearLeve":0,"switchLevel":0}""")]
    [InlineData("""{ "gold": 7, "gearLeve": 1 }""", """{"gold":7,"score":0,"lineLevel":1,"lightLevel":0,"gearLeve":1,"switchLevel":0}""")]
    public void A_lesson_is_noted_in_the_record_that_the_host_keeps(string? answer, string? expected)
    {
        using var game = Play<CrowdRopeEnter>(level: 1);
        string? kept = null;
        CrowdRopeEnter.Instance.SetupNetAPI((_, record, _) => kept = record, (_, tell) =>
        {
            if (answer != null)
                tell(answer);
        });
        game.Game.Reset();
        game.Load();
        GameMgr.Instance.GameWin();
        Assert.Equal(expected, kept);
    }

    /// <summary>The finger jumps from side to side, much faster than the rope can follow.</summary>
    private static Vector3[] TearAbout()
    {
        using var game = Play<CrowdRopeEnter>(level: 5);
        game.Run(0.5f);
        var rope = Scene.Get<ParticleRope>();
        var logs = Scene.FindAll<CapsuleCollider3D>().FindAll(static log => log.Object.Name.StartsWith("Log", StringComparison.Ordinal));
        Assert.Equal(2, logs.Count);
        game.Press(Seen(new Vector2(-1.5f, 5.5f)));
        for (var i = 0; i < 300; i++)
        {
            if (i % 20 == 0)
                game.MoveTo(Seen(new Vector2(i % 40 == 0 ? -2.3f : 2.3f, 2 + (i * 7 % 5))));
            game.RunFrames();
            foreach (var particle in rope.Positions)
                foreach (var log in logs)
                    Assert.True(Vector2.Distance(new Vector2(particle.X, particle.Y), Flat(log.Transform)) > 0.3f, $"It is in {log.Object.Name} at frame {i}.");
        }

        return rope.Positions.ToArray();
    }

    private static object[] Draw(int level, Vector2[] way)
    {
        using var game = Play<CrowdRopeEnter>(level);
        game.Run(0.5f);
        if (Scene.Find<BeClickFixedObj>() is var hollow && hollow != null)
            game.Tap(Seen(Flat(hollow.Transform)));
        Draw(game, way);
        game.RunToEnd(40);
        Assert.Empty(game.Errors);
        return game.Results.SingleOrDefault() ?? [];
    }

    /// <summary>Leads the rope to the pole at the speed of a calm finger, and lets it go there.</summary>
    private static void Draw(PlayedLevel game, Vector2[] way)
    {
        var finger = Flat(Scene.Get<PlayerDrag>().m_targetObj.Transform);
        game.Press(Seen(finger));
        foreach (var goal in way)
            Lead(goal);
        game.Run(0.5f); // lamps may have brought up the pole
        Lead(Flat(Scene.Get<Pole>().Transform));
        game.Release();

        void Lead(Vector2 goal)
        {
            var (from, steps) = (finger, MathF.Ceiling(Vector2.Distance(finger, goal) / 0.07f));
            for (var part = 1; part <= steps; part++)
                game.MoveTo(Seen(finger = Vector2.Lerp(from, goal, part / steps)));
            game.Run(0.3f);
        }
    }

    private static Vector2 Flat(Transform place) => new(place.Position.X, place.Position.Y);

    private static Vector2 Seen(Vector2 place) => PlayedLevel.PointOf(new Vector3(place, 0));
}
