using System.Numerics;
using Engine;
using FendrJuJiJuRen.FendrJuJiJuRen;

namespace MiniGames.Tests.FendrJuJiJuRen;

public sealed class FendrJuJiJuRenTests : GameTest
{
    [Theory]
    [Levels(1, 10)]
    public void A_level_is_won_by_finger_and_lost_without(int level)
    {
        using (var game = Play<FendrJuJiJuRenEnter>(level))
        {
            game.Run(0.5f);
            new Gunner(game).Play(90);
            game.Run(1);
            Assert.True(game.Won);
            Assert.True(LevelEnter.Instance.gameCamera.FieldOfView < 40); // it stays on the fallen giant when the finger is lifted
            Assert.Empty(game.Errors);
        }

        using var idle = Play<FendrJuJiJuRenEnter>(level);
        if (level == 1)
        {
            idle.Run(60);
            Assert.False(LevelEnter.Instance.BeEnd); // the giant waits for the first touch
            idle.Tap(new Vector2(360, 500));
        }

        idle.RunToEnd(120);
        idle.Run(1);
        Assert.False(idle.Won);
        Assert.Empty(idle.Errors);
    }

    /// <summary>The view rests on a giant when the level begins.</summary>
    [Theory]
    [Levels(4, 10, Every = 3)]
    public void Who_shoots_without_aiming_loses(int level)
    {
        using var game = Play<FendrJuJiJuRenEnter>(level);
        game.Run(3.2f);
        game.Press(new Vector2(360, 500));
        game.RunToEnd(90);
        Assert.False(game.Won);
    }

    /// <summary>Whoever runs into the giant then, while time stands still for him.</summary>
    [Fact]
    public void With_the_last_cork_on_its_way_a_level_is_won()
    {
        using var game = Play<FendrJuJiJuRenEnter>(4);
        game.Run(0.5f);
        new Gunner(game).Play(90, until: static () => Scene.Find("LastCork(Clone)") != null);
        Assert.Null(game.Won);
        Scene.FindAll<PeoPleController>().ForEach(static person => person.Die());
        game.RunToEnd(10);
        Assert.True(game.Won);
    }

    [Theory]
    [InlineData(9, 5)]
    [InlineData(10, 3)]
    public void Giants_who_meet_go_round_each_other(int level, ulong chance)
    {
        using var game = Play<FendrJuJiJuRenEnter>(level);
        Chance.State = chance * 7919;
        var giants = LevelEnter.Instance.gameLevel.Children[0].Children;
        for (var frame = 0; frame < 7200 && game.Won == null; frame++, game.RunFrames())
            for (var i = 1; i < giants.Count; i++)
                for (var j = 0; j < i; j++)
                    Assert.True(Vector3.Distance(giants[i].Transform.Position, giants[j].Transform.Position) > 15, $"They are in each other at frame {frame}.");
        Assert.False(game.Won);
    }

    [Theory]
    [InlineData("Untagged", true)]
    [InlineData("tag3", false)] // a part of the town
    public void Rubble_knocks_people_over(string tag, bool isHurt)
    {
        using var game = Play<FendrJuJiJuRenEnter>(2);
        game.RunFrames(2);
        var person = Scene.Get<PeoPleController>();
        var piece = Scene.Create("Piece");
        piece.Tag = tag;
        piece.Transform.Position = person.Transform.Position + new Vector3(0, 8, 0);
        piece.Add<BoxCollider3D>();
        piece.Add<Body3D>();
        game.Run(0.5f);
        Assert.Equal(isHurt, person.isDie);
    }

    [Fact]
    public void Who_has_fallen_stays_where_he_fell()
    {
        using var game = Play<FendrJuJiJuRenEnter>(5);
        game.Run(0.5f);
        var person = Scene.FindAll<PeoPleController>().Find(static person => person.speed > 0)!;
        var place = person.Transform.Position;
        person.Die();
        game.Run(1);
        Assert.Equal(place, person.Transform.Position);
    }

    [Fact]
    public void A_press_ends_the_view_s_way_to_the_giant()
    {
        using var game = Play<FendrJuJiJuRenEnter>(2);
        game.Run(1.5f);
        game.Press(new Vector2(360, 500));
        var angles = LevelEnter.Instance.gameCamera.Transform.LocalAngles;
        game.Run(1);
        Assert.Equal(angles, LevelEnter.Instance.gameCamera.Transform.LocalAngles);
    }

    /// <summary>Holds the finger down and drags the view to the nearest giant.</summary>
    private sealed class Gunner(PlayedLevel game)
    {
        private const float Farthest = 30; // pixels between two frames
        private static readonly Vector2 middle = new(360, 500);

        private Vector2 finger = middle;

        public void Play(float seconds, Func<bool>? until = null)
        {
            game.Press(finger);
            for (var end = Time.Now + seconds; Time.Now < end && game.Won == null && until?.Invoke() != true;)
            {
                if (!LevelEnter.Instance.BeEnd)
                    Follow();
                game.RunFrames();
            }

            game.Release();
        }

        private void Follow()
        {
            var eye = LevelEnter.Instance.gameCamera.Transform;
            var giant = LevelEnter.Instance.gameLevel.Children[0].Children.MinBy(giant => Vector3.Distance(giant.Transform.Position, eye.Position));
            if (giant == null)
                return;

            var goal = giant.FindAll<TaiTanCollider>(In.AllChildren).Find(static zone => zone.zone == Zone.Head)!.Transform.Position;
            var way = Euler.FromRotation(Euler.Look(goal - eye.Position, Vector3.UnitY)) - eye.LocalAngles;
            var step = new Vector2(MathF.IEEERemainder(way.Y, 360), -MathF.IEEERemainder(way.X, 360)) * 10;
            if (step.Length() > Farthest)
                step *= Farthest / step.Length();
            if (Vector2.Distance(finger + step, middle) > 300)
            {
                game.Release();
                finger = middle;
                game.Press(finger);
                return;
            }

            finger += step;
            game.MoveTo(finger);
        }
    }
}
