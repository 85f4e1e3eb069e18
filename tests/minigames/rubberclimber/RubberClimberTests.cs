using System.Numerics;
using Engine;
using RubberClimber;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.RubberClimber;

public sealed class RubberClimberTests : GameTest
{
    /// <summary>What is dragged where: 1 and 2 are the hands, 3 and 4 the feet; then comes a hold, or 0 for the open air, where a thing falls and comes back to its place. At a crank, the finger goes on in circles; = first catches what falls.</summary>
    [Theory]
    [InlineData(1, "1>3 2>4 1>5 2>6", true)]
    [InlineData(2, "1>3 2>4 1>6 2>5 1>7 2>8", true)]
    [InlineData(3, "3>3 Glove>Lever 3>Pot 1>4 2>5 1>6 2>7", true)]
    [InlineData(4, "1>3 2>1 1>4 2>3 1>5 2>4 2>6", true)]
    [InlineData(5, "3>0 4>0 1>7 2>5 1>6", true)]
    [InlineData(6, "1>3 2>4 1>5 2>7 1>6", true)]
    [InlineData(7, "1>5 2>Loop/Key(Clone) 2>0 2>Loop/Key(Clone) 2>Lock 2>4 1>7 2>8", true)]
    [InlineData(8, "2>3 1>2 1>4 2@Crank 2>5 1>6 2>Jar", true)]
    [InlineData(9, "1>3 2>4 1>5 4>4 2>6 1>7 2>8 4>0 1>9", true)]
    [InlineData(10, "1>4 2>5 1>6 2>7 1>9 2>8 1>10 2>11 1>12 2>13", true)]
    [InlineData(11, "1>5 2>Loop/Bullet(Clone) 2>Gun 2>4 1>7 2>8", true)]
    [InlineData(12, "1>5 2>Loop/Bomb(Clone) 2>Over 2>4 1>7 2>8", true)]
    [InlineData(13, "1>5 2>Loop/Knife(Clone) 2>0 2>Loop/Knife(Clone) 2>Over 2>4 1>7 2>8", true)]
    [InlineData(14, "1>5 2=Gun 2=Gun 2>4 1>7 2>8", true)]
    [InlineData(15, "2>3 1>2 2>4 1>5 1@Crank 1>6 2>Jar", true)]
    [InlineData(11, "2>Loop/Bullet(Clone) 2>Gun 2>3 1>5 2>4 1>7 2>8", true)]
    [InlineData(12, "2>Loop/Bomb(Clone) 2>Over 2>3 1>5 2>4 1>7 2>8", true)]
    [InlineData(13, "2>Loop/Knife(Clone) 2>Over 2>3 1>5 2>4 1>7 2>8", true)]
    [InlineData(4, "2>Cactus1", false)]
    [InlineData(5, "1>5", false)]
    [InlineData(3, "1>4 2>5 1>6 2>7 1>Jar", null)] // past a board that nobody has moved
    [InlineData(8, "2>3 1>2 1>4 1>5 2>4 1>6 2>Jar", null)]
    [InlineData(15, "2>3 1>2 2>4 1>5 1>6 2>Jar", null)]
    public void The_frog_climbs_to_the_biscuits_unless_it_is_stopped_pricked_or_torn(int level, string way, bool? arrives)
    {
        using var game = Play<RubberClimberEnter>(level);
        game.Run(seconds: level == 10 ? 4 : 1.5f); // there the goal is shown first
        foreach (var step in way.Split(' '))
        {
            if (game.Won == null)
                Climb(game, step);
        }

        game.RunToEnd(seconds: 3);
        Assert.Equal(arrives, game.Won);
        game.Run(seconds: 1.5f);
        Assert.DoesNotContain(Scene.FindAll<SoundSource>(), static sound => sound.Loop && sound.IsPlaying);
        if (arrives == true)
            Assert.All(PlayerCtrl.Instance.limbs.GetRange(0, 2), static hand => Assert.True(hand.Transform.Position.Y > PlayerCtrl.Instance.head.Transform.Position.Y, "It holds the jar."));
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_script_that_lets_the_frog_succeed_or_fail_ends_the_level(bool succeeds)
    {
        using var game = Play<RubberClimberEnter>(level: 1);
        if (succeeds)
            GameManager.Instance.GameSucceed();
        else
            GameManager.Instance.GameFailed();
        Assert.Equal(succeeds, game.Won);
    }

    [Fact]
    public void A_finger_need_not_be_exact()
    {
        using var game = Play<RubberClimberEnter>(level: 1);
        game.Run(seconds: 1.5f);
        var foot = PlayerCtrl.Instance.limbs[2];
        game.Press(PlayedLevel.PointOf(foot.Transform.Position + new Vector3(-0.42f, 0.1f, 0)));
        Assert.Same(foot, PlayerCtrl.Instance.ctrlingLimb);
    }

    [Fact]
    public void Who_presses_right_after_another_finger_has_left_takes_what_is_there()
    {
        using var game = Play<RubberClimberEnter>(level: 1);
        game.Run(seconds: 1.5f);
        var feet = PlayerCtrl.Instance.limbs.GetRange(2, 2);
        game.Press(PlayedLevel.PointOf(feet[0].Transform.Position));
        game.Release();
        game.Press(PlayedLevel.PointOf(feet[1].Transform.Position));
        Assert.Same(feet[1], PlayerCtrl.Instance.ctrlingLimb);
    }

    [Theory]
    [InlineData(3, "3>3", "Glove>Lever")]
    [InlineData(7, "1>1", "Limb2>oriPoint")]
    [InlineData(7, "1>2 1>3 1>4 2>5", "Limb1>Lock")] // the left hand has taken the key along
    [InlineData(8, "2>3 1>4 1>5 2>4", "Limb2>Grip")]
    [InlineData(15, "2>3 1>2 1>5", "Limb1>Grip")]
    public void Who_rests_before_a_board_is_shown_what_moves_it(int level, string way, string shown)
    {
        using var game = Play<RubberClimberEnter>(level);
        game.Run(seconds: 1.5f);
        foreach (var step in way.Split(' '))
            Climb(game, step);
        game.Run(seconds: 14);
        Assert.Equal(shown, string.Join('>', Scene.Get<PointingHand>().Way.Take(2).Select(static place => place.Object.Name)));
    }

    [Fact]
    public void Where_the_goal_is_far_up_it_is_seen_before_the_frog()
    {
        using var game = Play<RubberClimberEnter>(level: 10);
        Assert.True(IsSeen(Scene.Get<FinishPoint>().Object));
        game.Run(seconds: 4);
        Assert.True(IsSeen(PlayerCtrl.Instance.head));

        static bool IsSeen(SceneObject thing) => PlayedLevel.PointOf(thing.Transform.Position).Y is > 100 and < 1100;
    }

    [Fact]
    public void At_rest_nothing_trembles_and_the_same_pull_gives_the_same_result()
    {
        Assert.Equal(Hang(), Hang());

        static (Vector3 Head, Vector3 Rope) Hang()
        {
            using var game = Play<RubberClimberEnter>(level: 1);
            Climb(game, "1>3");
            Climb(game, "2>4");
            game.Run(seconds: 5);
            var (player, moved) = (PlayerCtrl.Instance, 0f);
            var (head, rope) = Look();
            for (var frame = 0; frame < 60; frame++)
            {
                game.RunFrames();
                moved = MathF.Max(moved, Vector3.Distance(head, Look().Head) + Vector3.Distance(rope, Look().Rope));
            }

            Assert.InRange(moved, 0, 0.01f);
            return (head, rope);

            (Vector3 Head, Vector3 Rope) Look() => (player.head.Transform.Position, player.ropes[0].Positions[2]);
        }
    }

    private static void Climb(PlayedLevel game, string step)
    {
        var (level, player, names) = (RubberClimberEnter.Instance.gameObj!, PlayerCtrl.Instance, step.Split('>', '@', '='));
        var limb = char.IsDigit(step[0]) ? player.limbs[step[0] - '1'].Transform : level.GetChild(names[0]).Transform;
        var air = player.head.Transform.Position;
        Vector3 Goal() => names[1] == "0" ? air : level.GetChild(char.IsDigit(names[1][0]) ? "Hold" + names[1] : names[1]).Transform.Position with { Z = 0 };
        var from = PlayedLevel.PointOf(limb.Position);
        game.Press(from);
        if (step.Contains('='))
        {
            var below = PlayedLevel.PointOf(level.GetChild("Loop/Low").Transform.Position);
            for (var frame = 1; player.ctrlingLimb!.prop == null && frame < 400; frame++)
                game.MoveTo(Vector2.Lerp(from, below, MathF.Min(frame / 30f, 1)));
            from = below;
        }

        for (var frame = 1; frame <= 70; frame++)
            game.MoveTo(Vector2.Lerp(from, PlayedLevel.PointOf(Goal()), MathF.Min(frame / 30f, 1)));
        for (var frame = 0; step.Contains('@') && frame < 180; frame++)
            game.MoveTo(PlayedLevel.PointOf(Goal() + new Vector3(0.5f * MathF.Cos(frame / 10f), -0.5f * MathF.Sin(frame / 10f), 0)));
        game.Release();
        game.Run(seconds: 0.8f);
    }
}
