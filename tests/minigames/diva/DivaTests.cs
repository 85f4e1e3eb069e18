using System.Numerics;
using BraskG;
using Diva;
using Engine;
using War.Script;
using Bloom_Opaque = lib_Tarnvo.Bloom_Opaque;

namespace MiniGames.Tests.Diva;

public sealed class DivaTests : GameTest
{
    private static DivaBraskLevel Level => BraskGame.GetMgr<DivaLevelMgr>()!.curLevel!;

    [Theory]
    [Levels(1, 48, Every = 6)]
    public void Every_level_can_be_won_and_lost(int level)
    {
        using var game = Play<DivaEnter>(level);
        var golfer = new Golfer(game);
        golfer.Play();
        Assert.True(game.Won);

        game.Game.Reset();
        game.Load();
        for (var heart = 3; heart > 0; heart--)
        {
            game.Run(1);
            Assert.Equal(heart, Level.ball.lifeCount);
            golfer.Shoot(-90, 0.2f);
            golfer.RunWhile(() => Level.ball.fired && game.Won != false);
        }

        Assert.False(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_short_pull_and_a_moving_ball_shoot_nothing()
    {
        using var game = Play<DivaEnter>();
        game.Run(3);
        var golfer = new Golfer(game);
        golfer.Shoot(90, 0.05f);
        Assert.False(Level.ball.fired);
        Assert.Equal(3, Level.ball.lifeCount);

        Level.ball.SetState(2); // as if a wall had moved against it
        golfer.Shoot(0, 1);
        var velocity = Level.ball.Body.Velocity;
        Assert.Equal(40 / 3f, velocity.Length(), 1f);
        golfer.Shoot(180, 1);
        Assert.True(Level.ball.Body.Velocity.X > 0);
    }

    /// <summary>By the clock on the wall; the ball itself rolls for more than five seconds.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(72)]
    [InlineData(168)]
    public void Nobody_waits_long_for_a_ball_that_has_missed(float angle)
    {
        using var game = Play<DivaEnter>();
        game.Run(1);
        new Golfer(game).Shoot(angle, 1);
        var frames = 0;
        for (; Level.ball.fired; frames++)
            game.RunFrames();
        Assert.Equal(2, Level.ball.lifeCount);
        Assert.InRange(frames / 60f, 0, 4);
        game.RunFrames();
        Assert.Equal(1, Time.Scale);
    }

    [Fact]
    public void Colours_stay_those_of_the_level()
    {
        using var game = Play<DivaEnter>();
        var colors = BraskGame.GetMgr<DivaColorMgr>()!;
        var chance = Chance.State;
        Assert.Same(colors.GetColorPair(99), colors.GetColorPair(99));
        Assert.Equal(chance, Chance.State);
        var faint = DivaColorMgr.ColorToEmission(new Color(1, 0, 0), 1 / 3f); // from red to green
        Assert.Equal((0.222f, 0.333f, 0.222f), (MathF.Round(faint.R, 3), MathF.Round(faint.G, 3), MathF.Round(faint.B, 3)));
    }

    [Fact]
    public void Walls_follow_their_paths()
    {
        using var game = Play<DivaEnter>(level: 12);
        var walls = Level.levelParts[0].Find<DivaLevelCSV>(In.AllChildren)!;
        var (rooms, wedge) = (walls.scpList[0], walls.scpList[1]);
        Assert.Equal((10, 3), (rooms.renders.Count, wedge.renders.Count));

        // An open path has one piece less, and its ends are cut straight.
        rooms.sc.IsClosed = false;
        rooms.sc.Points = [new(0, 0, 0), new(0, 0, 2), new(2, 0, 2)];
        walls.GenerateCore(rooms);
        Assert.Equal(["part-0", "part-1"], rooms.renders.Select(static piece => piece.Object.Name));
        var corners = rooms.renders[0].Mesh!.Vertices;
        Assert.Equal((0, 0.2f), (corners.Min(static corner => corner.Z), corners.Where(static corner => corner.Z < 1).Max(static corner => corner.X)));
        Assert.True(corners.Max(static corner => corner.Z) > 2);

        // A box is longer than its way by the wall's thickness on both sides.
        wedge.scaler = new Vector3(0.2f, 0.3f, 0.2f);
        wedge.sc.Points = [Vector3.Zero, Vector3.UnitX];
        walls.GenerateCore(wedge);
        Assert.Equal(new Vector3(1.4f, 0.3f, 0.2f), wedge.renders[0].Transform.LocalScale);

        // To close what is closed opens it.
        var oval = Level.levelParts[1].Find<DivaLevelCSV>(In.AllChildren)!;
        Assert.True(oval.scpList[0].sc.IsClosed);
        oval.ReSync();
        Assert.False(oval.scpList[0].sc.IsClosed);
    }

    [Fact]
    public void A_glow_swells_fades_and_leaves_all_as_it_was()
    {
        using var game = Play<DivaEnter>();
        var shaker = Scene.Get<BloomShaker>();
        var bloom = shaker.Get<Bloom_Opaque>();
        var feedback = Level.ball.Get<BloomFeedback>();
        var before = (bloom.BloomAmount, bloom.BloomThreshold, shaker.ShakeDuration, shaker.RemapIntensityOne);
        Assert.False(bloom.Enabled);

        feedback.Channel = 1;
        feedback.Play(1, isForward: true);
        Assert.False(shaker.Shaking);

        feedback.Channel = 0;
        feedback.Play(0.5f, isForward: true);
        Assert.Equal(feedback.RemapIntensityOne / 2, shaker.RemapIntensityOne);
        game.Run(feedback.ShakeDuration / 2);
        Assert.Equal(feedback.RemapIntensityOne / 2, bloom.BloomAmount, 0.1f);
        Assert.True(bloom.Enabled);

        game.Run(feedback.ShakeDuration);
        Assert.Equal(before, (bloom.BloomAmount, bloom.BloomThreshold, shaker.ShakeDuration, shaker.RemapIntensityOne));
        Assert.False(bloom.Enabled);

        feedback.Play(1, isForward: true);
        game.Run(feedback.ShakeDuration / 2);
        feedback.Stop();
        Assert.Equal(before, (bloom.BloomAmount, bloom.BloomThreshold, shaker.ShakeDuration, shaker.RemapIntensityOne));
    }

    [Fact]
    public void A_script_can_play_the_level_before_the_first()
    {
        using var game = Play<DivaEnter>();
        BraskGame.Instance!.levelIndex = 0;
        BraskGame.GetMgr<DivaLevelMgr>()!.LoadLevel(0);
        BraskGame.GetMgr<ProgressMgr>()!.ResetLua();
        game.Run(2);
        Assert.True(BraskGame.Running);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_missing_table_costs_no_other_level()
    {
        using var game = Play<DivaEnter>();
        var tables = BraskGame.GetMgr<ConfigMgr>()!.levelCfgTextArr;
        var config = Scene.Create("Config").Add<ConfigMgr>();
        config.levelCfgTextArr = [tables[0], null!, tables[1]];
        game.RunFrames(2);
        Assert.Equal(2, config.levelConfigs.Count);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Scripts_can_note_what_the_player_knows()
    {
        using var game = Play<DivaEnter>();
        LuaEnvironment.LuaState!.Run("""
            local config = Client.Diva.BraskGame.GetMgrByName("ConfigMgr")
            config.playerData.isCompletedTutorialOne = true
            config:SavePlayerConfig()
            """);
        game.Game.Reset();
        game.Load();
        Assert.True(BraskGame.GetMgr<ConfigMgr>()!.playerData!.isCompletedTutorialOne);
    }

    [Fact]
    public void Decoration_moves_without_a_body()
    {
        using var game = Play<DivaEnter>();
        var (from, to, balloon) = (Scene.Create("From"), Scene.Create("To"), Scene.Create("Balloon"));
        to.Transform.Position = new Vector3(4, 0, 0);
        var way = balloon.Add<CObjectPingPong>();
        (way.PositionOnOff, way.startPos, way.endPos) = (true, from.Transform, to.Transform);
        balloon.Add<CObjectRotate>().m_fYRotateSpeed = 90;
        game.Run(0.5f);
        Assert.Equal(2, balloon.Transform.Position.X, 0.2f);
        Assert.Equal(45, balloon.Transform.LocalAngles.Y, 3f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Nothing_glows_while_frames_are_slow()
    {
        using var game = Play<DivaEnter>();
        var rates = BraskGame.GetMgr<DelegateMgr<BraskGame>>()!;
        foreach (var (rate, glows) in new[] { (39, false), (45, false), (51, true) })
        {
            rates.Fire(rate);
            Level.ball.Get<BloomFeedback>().Play(1, isForward: true);
            game.RunFrames(2);
            Assert.Equal(glows, Scene.Get<BloomShaker>().Get<Bloom_Opaque>().Enabled);
        }
    }

    [Fact]
    public void A_quiet_island_allocates_nothing()
    {
        using var game = Play<DivaEnter>(level: 4);
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
    }
}
