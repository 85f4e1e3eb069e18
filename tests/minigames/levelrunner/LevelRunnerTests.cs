using System.Numerics;
using Engine;
using LevelRunner;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.LevelRunner;

public sealed class LevelRunnerTests : GameTest
{
    private const float PerUnit = 48; // pixels of the finger

    private static GameManagerLevelRunner Manager => GameManagerLevelRunner.Instance;

    /// <summary>
    /// A route names the lane for each row of foes, weapons and traps: left, centre or right, small letters between walls,
    /// &lt; and &gt; along the edges of the road.
    /// </summary>
    [Theory]
    [InlineData(1, "CLLLLRR", true)]
    [InlineData(1, "CCCCCCC", true)] // straight ahead
    [InlineData(2, "CCCLCRCR", true)]
    [InlineData(2, "CCC<C>C>", true)]
    [InlineData(2, "RRRRRRRR", false)]
    [InlineData(3, "LCCCRRCLC", true)]
    [InlineData(4, "LLCLRRLRCR", true)]
    [InlineData(5, "LLLRLlllClllRR", true)]
    [InlineData(5, "LLLLLLLLLLLLLL", false)]
    [InlineData(6, "CLCLCLCrrrRlllL", true)]
    [InlineData(6, "<<<<<<<<<<<<<<<", false)]
    [InlineData(7, "LLLrrrCLCLrrrrrrL", true)]
    [InlineData(8, "LCLRRLRlllrrrrrrCR", true)]
    [InlineData(9, "LLCLlllCRrrrrrrClllC", true)]
    [InlineData(9, "RRRRRRRRRRRRRRRRRRRR", false)]
    [InlineData(10, "LLLLRLllllllrrrrrrLC", true)]
    [InlineData(11, "LLLLCrrrLlllLrrrrrrrrrR", true)]
    [InlineData(11, "CCCCCCCCCCCCCCCCCCCCCCC", false)]
    [InlineData(12, "LLLCRrrrlllLllllllrrrRR", true)]
    public void The_right_way_wins(int level, string route, bool won)
    {
        using var game = Play<LevelRunnerEnter>(level);
        game.Run(0.3f);
        Run(game, route, 60);
        Assert.True(game.Errors.Count == 0, string.Join("\n", game.Errors));
        Assert.Equal([won, 51], game.Results[^1]);
    }

    [Theory]
    [InlineData(4, 0)]
    [InlineData(5, 1)]
    [InlineData(12, 2)]
    public void A_level_has_a_place_of_its_own(int level, int place)
    {
        using var game = Play<LevelRunnerEnter>(level);
        Assert.Equal(place, Manager.Scenery.n);
    }

    [Fact]
    public void Time_stands_still_until_the_first_touch()
    {
        using var game = Play<LevelRunnerEnter>(level: 8);
        var hammer = Scene.FindAll<XianJing>().First(static trap => trap.Hammer != null).Hammer!;
        var turn = hammer.LocalRotation;
        game.Run(1);
        Assert.Equal(turn, hammer.LocalRotation);

        var hand = Scene.Get<PointingHand>().Transform;
        game.Game.Pause();
        var place = hand.Position;
        game.Run(0.5f);
        Assert.Equal(place, hand.Position); // which moves, but not in a pause
        game.Game.Resume();
        game.Run(0.5f);
        Assert.NotEqual(place, hand.Position);
        game.Press(new Vector2(360, 200));
        game.Run(1);
        Assert.NotEqual(turn, hammer.LocalRotation);
    }

    /// <summary>On the ground, he slows down to aim.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_axe_shortens_no_jump(bool isTakenInTheAir)
    {
        using var game = Play<LevelRunnerEnter>(level: 7);
        game.Press(new Vector2(360, 200));
        game.RunFrames(2);
        var (player, axe) = (Manager.player, Scene.FindAll<Item>()[0]);
        if (isTakenInTheAir)
            player.Jump(8.2f, 18);
        player.OnTriggerItems(Items.feiFu, axe);
        game.Run(0.2f);
        if (!isTakenInTheAir)
            player.Jump(8.2f, 18);
        game.Run(0.1f);
        Assert.Equal(18, player.playerParentMove.speed);

        game.Run(0.5f); // the axe flies
        Assert.Equal((PlayerState.Jump, 18), (player.state, player.playerParentMove.speed));
    }

    [Fact]
    public void Who_falls_into_a_river_has_lost()
    {
        using var game = Play<LevelRunnerEnter>(level: 5);
        foreach (var thing in Scene.FindAll<Thing>()) // the board before it too
            thing.Object.Destroy();
        game.Press(new Vector2(360, 200));
        game.Run(10);
        Assert.False(game.Won);
        game.Save("river");
        Assert.Equal(-0.75f, Manager.player.Transform.Position.Y, 0.01f); // he has come up again
    }

    /// <summary>Also in a crowd, where one swing fells several.</summary>
    [Fact]
    public void He_swings_to_the_left_and_to_the_right_in_turn()
    {
        using var game = Play<LevelRunnerEnter>();
        game.Tap(new Vector2(360, 200));
        var (player, foes) = (Manager.player, Scene.FindAll<Enemy>().FindAll(static foe => foe.enemies == Enemies.enemy1 && !foe.isEndEnemies));
        player.Gain(100);
        var turns = new List<int>();
        for (var swing = 0; swing < 3; swing++)
        {
            player.AttackPuanDuan(foes[2 * swing]);
            player.AttackPuanDuan(foes[(2 * swing) + 1]);
            game.RunFrames(2);
            turns.Add(MathF.Sign(player.Figure.Forward.X));
            game.Run(0.1f);
        }

        Assert.Equal([1, -1, 1], turns);
    }

    [Theory]
    [InlineData(30, 20)]
    [InlineData(10, 1)] // and not 0, with which nobody can be beaten
    [InlineData(4, 1)]
    public void Spikes_cost_ten_levels_but_not_the_last(int level, int left)
    {
        using var game = Play<LevelRunnerEnter>();
        Manager.player.Gain(level - 1);
        Manager.player.OnTriggerXianJing(XianJings.jianCi, Manager.player.Transform);
        Assert.Equal(left, Manager.player.Level);
    }

    /// <summary>Only those with numbers of three or four digits have one.</summary>
    [Fact]
    public void A_crowd_without_its_boss_is_the_last_to_beat()
    {
        using var game = Play<LevelRunnerEnter>(level: 4);
        Manager.SetMaxLevelEnemy(50, 1);
        Manager.Crowd.SetEndEnemies(gate: 200);
        game.Tap(new Vector2(360, 200));
        Manager.Crowd.Strongest.Death(false, false, false);
        game.Run(1);
        Assert.True(game.Won);
    }

    /// <summary>Through foes, over a river and past a lost fight.</summary>
    [Fact]
    public void A_run_is_the_same_at_any_frame_rate()
    {
        var runs = new[] { 30, 60, 144 }.Select(static rate =>
        {
            using var game = Play<LevelRunnerEnter>(level: 3);
            game.Press(new Vector2(360, 200));
            for (var frame = 0; frame < rate * 9; frame++)
                Game.RunFrame(1f / rate);
            return (Manager.player.Z, Manager.player.Level);
        }).ToList();
        Assert.Single(runs.Select(static run => run.Level).Distinct());
        Assert.InRange(runs.Max(static run => run.Z) - runs.Min(static run => run.Z), 0, 1);
    }

    [Fact]
    public void After_a_pause_he_waits_for_the_finger()
    {
        using var game = Play<LevelRunnerEnter>();
        game.Tap(new Vector2(360, 200));
        game.Run(0.5f);
        game.Game.Pause();
        Time.Scale = 0; // as the client does
        var side = Manager.player.Transform.Position.X;
        game.Draw(new Vector2(360, 200), new Vector2(500, 200));
        Assert.Equal(side, Manager.player.Transform.Position.X);
        game.Game.Resume();
        var place = Manager.player.Z;
        game.Run(1);
        Assert.Equal(place, Manager.player.Z);

        game.Tap(new Vector2(360, 200));
        game.Run(0.5f);
        Assert.True(Manager.player.Z > place + 4);

        Manager.player.SuccessShow(); // from here on, nobody steers him
        game.Game.Pause();
        game.Game.Resume();
        place = Manager.player.Z;
        game.Run(0.5f);
        Assert.True(Manager.player.Z > place + 4);
    }

    [Fact]
    public void A_pause_stops_no_jump()
    {
        using var game = Play<LevelRunnerEnter>();
        game.Tap(new Vector2(360, 200));
        game.Run(0.5f);
        Manager.player.Jump(8, 15);
        game.Game.Pause();
        game.Game.Resume();
        game.RunFrames();
        game.Tap(new Vector2(360, 200));
        game.Run(0.5f);
        Assert.True(Manager.player.Transform.Position.Y > 1);
    }

    private static void Run(PlayedLevel game, string route, float seconds)
    {
        var rows = Scene.FindAll<Thing>().Where(static thing => thing is Item or XianJing or Enemy { isEndEnemies: false })
            .Select(static thing => thing.Transform.Position.Z).Distinct().Order().ToList();
        Assert.Equal(route.Length, rows.Count);

        var finger = new Vector2(360, 200);
        game.Press(finger);
        for (var frame = 0; frame < seconds * 60 && game.Won == null; frame++)
        {
            var player = Manager.player;
            var next = rows.FindIndex(row => row > player.Z - 0.5f);
            if (next >= 0 && player.state != PlayerState.Path)
            {
                var lane = route[next] switch { 'L' => -2.8f, 'l' => -2.4f, 'r' => 2.4f, 'R' => 2.8f, '<' => -4.3f, '>' => 4.3f, _ => 0 };
                finger.X += Math.Clamp(lane - player.Transform.Position.X, -0.5f, 0.5f) * PerUnit;
                if (finger.X is < 5 or > 715) // it takes hold anew
                {
                    game.Release();
                    finger.X = 360;
                    game.Press(finger);
                }

                game.MoveTo(finger);
            }

            game.RunFrames();
        }
    }
}
