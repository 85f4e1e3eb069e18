using System.Numerics;
using BallMaze;
using Engine;

namespace MiniGames.Tests.BallMaze;

public sealed class BallMazeTests : GameTest
{
    private static readonly float[] rings = [1.25f, 2.3f, 3.35f];

    private float finger; // its angle around the wheel

    /// <summary>Through which gap of each ring the marbles are led, and which way round: for each level the right way and, where one loses, another. From the sixth on, that one has the better door first.</summary>
    [Theory]
    [InlineData(1, true, 90, 1, 225, 1, 330, 1)]
    [InlineData(2, true, 330, 1, 270, -1, 30, 1)]
    [InlineData(3, true, 195, -1, 0, -1, 330, -1)]
    [InlineData(3, false, 60, 1, 0, -1, 330, 1)]
    [InlineData(4, true, 90, 1, 135, 1, 165, 1)]
    [InlineData(4, false, 210, -1, 135, -1, 165, 1)]
    [InlineData(5, true, 60, 1, 330, -1, 75, 1)]
    [InlineData(5, false, 60, 1, 150, 1, 255, 1)]
    [InlineData(6, true, 150, -1, 195, 1, 240, 1)]
    [InlineData(6, false, 15, 1, 75, 1, 240, 1)]
    [InlineData(7, true, 135, -1, 210, 1, 180, -1)]
    [InlineData(7, false, 30, 1, 75, 1, 240, 1)]
    [InlineData(8, true, 165, -1, 120, -1, 180, 1)]
    [InlineData(8, false, 345, 1, 30, 1, 60, 1)]
    [InlineData(9, true, 30, 1, 105, 1, 150, 1)]
    [InlineData(9, false, 30, 1, 330, -1, 30, 1)]
    [InlineData(10, true, 75, 1, 15, -1, 45, 1)]
    [InlineData(10, false, 210, -1, 135, -1, 180, 1)]
    public void The_right_way_round_wins(int level, bool wins, params int[] gapsAndWays)
    {
        using var game = Play<BallMazeEnter>(level);
        game.Run(1);
        game.Press(PointAt(finger));
        for (var ring = 0; ring < rings.Length && game.Won == null; ring++)
            LeadThrough(game, ring, gapsAndWays[ring * 2], gapsAndWays[(ring * 2) + 1]);
        game.Release();
        game.RunToEnd(15);

        Assert.Equal(wins, game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_script_can_tell_that_the_marbles_are_lost()
    {
        using var game = Play<BallMazeEnter>();
        MainCtxEvtManager.PubEvt(MainEventDefine.GAME_RESUT_EVENT, 0L); // scripts have long numbers
        Assert.True(Scene.Get<FillTrigger>().table.Active); // the jar is broken
    }

    [Fact]
    public void A_marble_that_has_jumped_out_of_the_jar_is_forgotten()
    {
        using var game = Play<BallMazeEnter>(level: 3);
        var (jar, marbles) = (Scene.Get<FillTrigger>(), BallFac.Instance.ballList.ToList());
        Put(marbles[0], jar.Transform.Position);
        Put(marbles[0], new Vector3(0, -10, 0)); // out of the picture
        game.Run(1);
        foreach (var marble in marbles.Skip(1).Take(3))
            Put(marble, jar.Transform.Position);
        Assert.False(jar.table.Active); // the last one is still on its way

        void Put(BallTrigger marble, Vector3 place)
        {
            marble.Transform.Position = place;
            game.Run(0.1f);
        }
    }

    [Fact]
    public void Two_hands_turn_the_wheel_as_far_as_they_go()
    {
        using var game = Play<BallMazeEnter>();
        for (var angle = 0; angle <= 40; angle++)
        {
            for (var hand = 0; hand < 2; hand++)
                Input.Post(new InputEvent(angle == 0 ? InputKind.Down : InputKind.Move, PointAt(angle + (180 * hand)), hand));
            game.RunFrames();
        }

        game.Run(0.5f);
        Assert.Equal(40, MazeRotateCtrl.Instance.Transform.LocalAngles.Z, tolerance: 1f);
    }

    [Theory]
    [InlineData(5, 2)]
    [InlineData(7, -2)]
    [InlineData(8, 2)]
    [InlineData(10, -2)]
    public void Who_only_turns_on_and_on_misses_a_marble(int level, int way)
    {
        using var game = Play<BallMazeEnter>(level);
        game.Run(0.5f);
        game.Press(PointAt(finger));
        for (var frame = 0; frame < 60 * 30 && game.Won == null; frame++)
            game.MoveTo(PointAt(finger += way));
        Assert.NotEqual(true, game.Won);
    }

    [Fact]
    public void Marbles_are_made_anew_when_their_pool_has_been_cleared()
    {
        using var game = Play<BallMazeEnter>();
        BallFac.Instance.ClearAllBall();
        PoolManager.Instance.ClearPool();
        game.RunFrames();
        Assert.Empty(PoolManager.Instance.Object.Children.ToArray());
        Assert.True(PoolManager.Instance.SpawnObject(BallFac.Instance.ballTemplate).ActiveInScene);
    }

    [Fact]
    public void A_pause_while_the_wheel_turns_moves_no_marble()
    {
        using var game = Play<BallMazeEnter>(level: 4);
        game.Run(1);
        game.Draw(PointAt(0), PointAt(60), PointAt(120));
        var before = Read();
        Time.Scale = 0;
        game.RunFrames(3);
        Assert.Equal(before, Read());

        static List<Vector3> Read() => BallFac.Instance.ballList.ConvertAll(static ball => ball.Get<Body3D>().Velocity);
    }

    [Fact]
    public void The_hand_comes_back_until_the_wheel_has_been_turned()
    {
        using var game = Play<BallMazeEnter>();
        var hand = Scene.Get<LevelView>().tipobj;
        game.Tap(PointAt(0));
        Assert.False(hand.Active);
        game.Run(4);
        Assert.True(hand.Active);
        game.Draw(PointAt(0), PointAt(60));
        game.Run(4);
        Assert.False(hand.Active);
    }

    /// <summary>Brings a gap to the lowest point and holds it there, with a little shaking if marbles are stuck.</summary>
    private void LeadThrough(PlayedLevel game, int ring, int gap, int way)
    {
        var wheel = MazeRotateCtrl.Instance.Transform;
        var left = Norm((gap + 90 + wheel.LocalAngles.Z) * way);
        if (left > 350)
            left -= 360;
        var last = 0; // when there was a marble inside
        for (var frame = 0; frame < 60 * 15 && game.Won == null && frame - last < 40; frame++)
        {
            var step = Math.Clamp(left, -1.8f, 1.8f);
            left -= step;
            finger -= step * way;
            var shake = frame > 360 ? 20 * MathF.Sin(frame * 0.07f) : 0;
            game.MoveTo(PointAt(finger + shake));
            if (BallFac.Instance.ballList.Exists(ball => ball.Object.Parent == wheel.Object && ball.Transform.LocalPosition.Length() < rings[ring]))
                last = frame;
        }
    }

    private static float Norm(float angle) => angle - (360 * MathF.Floor(angle / 360));

    private static Vector2 PointAt(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return PlayedLevel.PointOf(MazeRotateCtrl.Instance.Transform.Position + (new Vector3(cos, sin, 0) * 3));
    }
}
