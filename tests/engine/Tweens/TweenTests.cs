using System.Numerics;

namespace Engine.Tests;

public sealed class TweenTests : EngineTest
{
    private readonly List<string> lines = [];
    private readonly Transform mover;

    public TweenTests() => mover = Scene.Create("Mover").Transform;

    public static TheoryData<string, Func<Transform, Tween>, Func<Transform, Vector3>, Vector3> Goals => new()
    {
        { "move", mover => mover.MoveTo(new Vector3(1, 2, 3), 0.5f), mover => mover.Position, new Vector3(1, 2, 3) },
        { "move by", mover => mover.MoveLocalTo(Vector3.UnitY, 0.5f).Relative(), mover => mover.LocalPosition, new Vector3(10, 1, 0) },
        { "one axis", mover => mover.MoveYTo(5, 0.5f), mover => mover.Position, new Vector3(10, 5, 0) },
        { "by name", mover => Tweens.NamedTo(mover, "LocalPosition.Y", 5, 0.5f), mover => mover.Position, new Vector3(10, 5, 0) },
        { "path", mover => mover.MoveAlong([Vector3.Zero, Vector3.UnitZ], 0.5f), mover => mover.Position, Vector3.UnitZ },
        { "turn", mover => mover.TurnTo(new Vector3(0, 0, 270), 0.5f), mover => mover.Angles, new Vector3(0, 0, 270) },
        { "spin", mover => mover.SpinLocalTo(new Vector3(0, 0, 800), 0.5f), mover => mover.Angles, new Vector3(0, 0, 80) },
        { "scale", mover => mover.ScaleTo(3, 0.5f), mover => mover.LocalScale, new Vector3(3) },
        { "punch", mover => mover.PunchPosition(Vector3.One, 0.5f), mover => mover.Position, new Vector3(10, 0, 0) },
        { "shake", mover => mover.ShakeScale(Vector3.One, 0.5f), mover => mover.LocalScale, Vector3.One },
        { "by speed", mover => mover.MoveTo(Vector3.Zero, 20).BySpeed(), mover => mover.Position, Vector3.Zero },
        { "no way at no speed, then another", mover => Tweens.Sequence().Append(mover.MoveXTo(10, 0).BySpeed()).Append(mover.MoveXTo(11, 0.5f)), mover => mover.Position, new Vector3(11, 0, 0) },
        { "there and back", mover => mover.MoveXTo(0, 0.25f).Loops(2, Loop.BackAndForth), mover => mover.Position, new Vector3(10, 0, 0) },
        { "adding", mover => mover.MoveXTo(11, 0.1f).Loops(5, Loop.Add), mover => mover.Position, new Vector3(15, 0, 0) },
        { "delayed", mover => mover.MoveXTo(11, 0.3f).Delay(0.2f), mover => mover.Position, new Vector3(11, 0, 0) },
        { "own curve", mover => mover.MoveXTo(11, 0.5f).Ease(new Curve(new CurveKey(0, 0), new CurveKey(0.5f, 3), new CurveKey(1, 1))), mover => mover.Position, new Vector3(11, 0, 0) },
        { "physics", mover => mover.MoveXTo(11, 0.5f).InFixedStep(), mover => mover.Position, new Vector3(11, 0, 0) },
    };

    [Theory]
    [MemberData(nameof(Goals))]
    public void Tweens_reach_their_goals_in_time(string name, Func<Transform, Tween> make, Func<Transform, Vector3> read, Vector3 goal)
    {
        mover.Position = new Vector3(10, 0, 0);
        var tween = make(mover);
        Play.RunFrames(29);
        Assert.False(tween.IsDone, name);
        Play.RunFrames();
        Assert.True(tween.IsDone, name);
        Assert.True(Vector3.Distance(goal, read(mover)) < 1e-3f, $"{name}: {read(mover)}");
    }

    [Fact]
    public void Rectangles_move_and_grow_between_their_anchors()
    {
        var rect = (UiRect)Scene.Create("Card", Scene.Create("Canvas").Add<Canvas>().Object).Add<Image>().Transform;
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        rect.SizeTo(new Vector2(200, 300), 0.5f);
        rect.MoveAnchorTo(new Vector2(10, 20), 0.5f);
        Play.Run(0.5f);
        Assert.True(Vector2.Distance(new Vector2(200, 300), rect.Size) < 0.01f, $"{rect.Size}");
        Assert.Equal(new Vector2(10, 20), rect.AnchorOffset);
    }

    [Fact]
    public void Every_ease_leads_from_start_to_end()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, Easing.At(ease, 0), 1e-5f);
            Assert.Equal(1, Easing.At(ease, 1), 1e-5f);
            var middle = ease.ToString().StartsWith("InOut") ? 0.5f : Easing.At(ease, 0.5f);
            Assert.Equal(middle, Easing.At(ease, 0.5f), 1e-5f);
        }

        Assert.Equal(0.75f, Easing.At(Ease.OutQuad, 0.5f), 1e-5f);
        Assert.Equal(1.0877f, Easing.At(Ease.OutBack, 0.5f), 1e-4f);
        Assert.Equal(0.765625f, Easing.At(Ease.OutBounce, 0.5f), 1e-5f);
        Assert.Equal(1.0156f, Easing.At(Ease.OutElastic, 0.5f), 1e-3f);
    }

    [Fact]
    public void Callbacks_tell_what_happens()
    {
        var tween = mover.MoveAlong([Vector3.UnitX, Vector3.UnitY], 0.05f).Delay(0.1f).Ease(Ease.Linear)
            .OnStart(() => lines.Add("start " + Time.Frame)).OnWaypoint(point => lines.Add("point " + point))
            .OnStep(() => lines.Add("step")).OnComplete(() => lines.Add("complete")).OnKill(() => lines.Add("killed"));
        Play.Run(1);
        Assert.Equal(["start 6", "step", "step", "point 0", "step", "point 1", "step", "complete"], lines);

        tween.Kill(); // too late
        mover.MoveXTo(1, 1).OnKill(() => lines.Add("killed")).Kill();
        Assert.Equal("killed", lines[^1]);
    }

    [Fact]
    public void Tweens_are_killed_by_target_or_id()
    {
        var (byTarget, byId) = (mover.MoveXTo(1, 1), Tweens.Number(0, 1, 1, _ => { }).Id("count"));
        Assert.Equal(1, Tweens.Kill(mover.Object));
        Assert.True(byTarget.IsDone);
        Assert.True(Tweens.IsRunning("count"));
        Assert.Equal(1, Tweens.Kill("count", complete: true));
        Assert.True(byId.IsDone);
        Assert.Equal(0, Tweens.Kill("count"));
    }

    [Fact]
    public void A_timer_that_begins_itself_anew_outlives_the_code_of_others()
    {
        var again = () => { };
        again = () =>
        {
            lines.Add("tick");
            Tweens.CallLater(0.2f, again);
        };
        again();
        Tweens.DropCallers(static _ => false);
        Play.Run(0.5f);
        Assert.Equal(["tick", "tick", "tick"], lines);
    }

    [Fact]
    public void A_tween_killed_at_its_start_moves_nothing()
    {
        var tween = mover.MoveXTo(1, 0).Delay(0.1f);
        tween.OnStart(tween.Kill);
        Play.Run(1);
        Assert.Equal(0, mover.Position.X);
    }

    [Fact]
    public void A_path_without_points_is_refused_and_forgotten()
    {
        Assert.Throws<ArgumentException>(() => mover.MoveAlong([], 1));
        Play.RunFrames();
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_tween_ends_quietly_with_its_target_and_noisily_on_an_error()
    {
        var orphan = mover.MoveXTo(1, 1).OnKill(() => lines.Add("killed"));
        var failing = Tweens.CallLater(0, () => throw new InvalidOperationException("fell"));
        var other = Tweens.CallLater(0.1f, () => lines.Add("called"));
        var paused = mover.MoveYTo(1, 1);
        paused.Pause();
        mover.Object.DestroyNow();
        Play.RunFrames(10);
        Assert.True(orphan.IsDone && paused.IsDone && failing.IsDone && other.IsDone);
        Assert.Equal(["called"], lines);
        Assert.Contains("fell", Assert.Single(Play.Errors));
    }

    [Fact]
    public void Real_time_goes_on_while_the_game_stands_still()
    {
        Time.Scale = 0;
        var (game, real) = (mover.MoveXTo(1, 0.1f), mover.MoveYTo(1, 0.1f).InRealTime());
        Play.Run(1);
        Assert.False(game.IsDone);
        Assert.True(real.IsDone);
    }

    [Fact]
    public void A_path_is_gone_at_an_even_pace_and_faced()
    {
        mover.MoveAlong([new Vector3(1, 0, 0), new Vector3(1, 0, 3)], 4, lookAhead: 0.01f).Ease(Ease.Linear);
        Play.RunFrames(30);
        Assert.Equal(0.5f, mover.Position.X, 0.001f);
        Assert.Equal(1, mover.Forward.X, 0.001f);
        Play.Run(2.5f);
        Assert.Equal(2, mover.Position.Z, 0.001f);
        Assert.Equal(1, mover.Forward.Z, 0.001f);
    }

    [Fact]
    public void Blended_tweens_share_what_they_move()
    {
        mover.MoveXTo(6, 1);
        mover.ShakePosition(Vector3.One, 0.5f);
        mover.MoveXTo(2, 1).Relative().Blended();
        Play.Run(0.3f);
        Assert.NotEqual(0, mover.Position.Y);
        Play.Run(1);
        Assert.Equal(0, mover.Position.Y, 1e-4f);
    }

    [Theory]
    [InlineData(Loop.Restart, 0, 2)]
    [InlineData(Loop.BackAndForth, 2, 0)]
    [InlineData(Loop.Add, 2, 4)]
    public void Sequences_play_their_parts_in_time_and_again(Loop kind, float atSecondStart, float atEnd)
    {
        mover.Position = Vector3.Zero;
        var sequence = Tweens.Sequence()
            .Append(mover.MoveXTo(1, 0.2f).Relative().OnComplete(() => lines.Add("moved")))
            .Join(mover.ScaleTo(2, 0.1f))
            .Call(() => lines.Add("called"))
            .Wait(0.1f)
            .Append(mover.MoveXTo(1, 0.2f).Relative())
            .InsertCall(0.1f, () => lines.Add("inserted"))
            .Loops(2, kind);

        Play.RunFrames(19);
        Assert.Equal(1.5f, mover.Position.X, 0.51f);
        Assert.Equal(["inserted", "moved", "called"], lines);
        Play.RunFrames(11);
        Assert.Equal(atSecondStart, mover.Position.X, 0.01f);
        Play.RunFrames(30);
        Assert.True(sequence.IsDone);
        Assert.Equal(atEnd, mover.Position.X, 0.001f);
        Assert.Equal(kind == Loop.BackAndForth ? 3 : 6, lines.Count);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    public void A_sequence_that_goes_to_and_fro_makes_its_calls_each_time_forth(int frameRate)
    {
        Tweens.Sequence().Wait(0.1f).Call(() => lines.Add("called")).Wait(0.1f).Loops(5, Loop.BackAndForth);
        for (var frame = 0; frame < 2 * frameRate; frame++)
            Game.RunFrame(1f / frameRate);
        Assert.Equal(3, lines.Count);
    }

    [Fact]
    public void A_killed_part_stays_where_it_is_though_the_sequence_begins_anew()
    {
        var part = mover.MoveXTo(1, 0.2f).Ease(Ease.Linear);
        Tweens.Sequence().Append(part).Loops(-1);
        Play.RunFrames(6);
        part.Kill();
        Play.Run(1);
        Assert.Equal(0.5f, mover.Position.X, 0.01f);
    }

    [Fact]
    public void Who_waits_for_a_part_goes_on_when_the_whole_is_killed()
    {
        var part = mover.MoveXTo(1, 1);
        var whole = Tweens.Sequence().Append(Tweens.Sequence().Append(part));
        var wait = Wait.For(part);
        Play.RunFrames(2);
        Assert.False(wait.HasHappened);
        whole.Kill();
        Assert.True(wait.HasHappened);
    }

    [Fact]
    public void Parts_by_speed_start_where_the_part_before_them_ends()
    {
        Tweens.Sequence().Append(mover.MoveXTo(1, 10).BySpeed()).Append(mover.MoveXTo(2, 10).BySpeed().Ease(Ease.Linear));
        Play.RunFrames(12); // 0.1 seconds for the first, 0.2 for the second
        Assert.Equal(1.5f, mover.Position.X, 0.01f);
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        mover.MoveLocalTo(Vector3.One, 1).Loops(-1, Loop.BackAndForth);
        mover.TurnTo(Vector3.One, 1).Loops(-1);
        mover.MoveAlong([Vector3.One, Vector3.Zero], 1, PathKind.CatmullRom, 0.1f).Loops(-1);
        mover.ShakeScale(Vector3.One, 1).Loops(-1);
        Tweens.Sequence().Append(mover.ScaleTo(2, 0.5f)).Append(mover.ScaleTo(1, 0.5f)).Loops(-1);
        Play.RunFrames(200);

        Assert.Equal(0, Play.BytesOfFrames(100));
    }
}
