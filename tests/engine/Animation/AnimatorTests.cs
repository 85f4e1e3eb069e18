namespace Engine.Tests;

public sealed class AnimatorTests : EngineTest
{
    private readonly Animator animator;

    public AnimatorTests()
    {
        Write("low.clip", """{ "Length": 1, "Loop": true, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 1]] } } } }""");
        Write("high.clip", """{ "Length": 0.5, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 3]], "LocalScale.X": [[0, 5]] } } }, "Events": [{ "Time": 0.5, "Method": "Land" }] }""");
        Write("turned.clip", """{ "Length": 1, "Curves": { "": { "Transform": { "LocalAngles.Z": [[0, 0, "corner"], [1, 90, "corner"]] } } } }""");
        Write("hero.controller", """
            {
                "namespace": "Engine.Tests",
                "Floats": { "Pace": 1 }, "Bools": { "IsDown": true }, "Triggers": ["Jump"],
                "Layers": [
                    {
                        "States": {
                            "Idle": { "Clip": "low.clip", "Next": [{ "To": "Jump", "If": ["Jump", "Pace > 0.5", "IsDown"], "Fade": 0.1 }] },
                            "Jump": { "Clip": "high.clip", "Next": [{ "To": "Idle", "After": 1 }], "Hooks": [{ "type": "AnimatorTests+Hook", "Word": "hop" }] },
                            "Out": { "Clip": "high.clip" },
                        },
                        "FromAny": [{ "To": "Out", "If": ["!IsDown"] }],
                    },
                    { "Name": "Turn", "Weight": 0.5, "States": { "Turn": { "Clip": "turned.clip", "SpeedParameter": "Pace" } } },
                ],
            }
            """);
        animator = Scene.Create("Hero").Add<Animator>();
        animator.Add<Jumper>();
        animator.Controller = Assets.Get<AnimatorController>("hero.controller");
        Hook.Words.Clear();
    }

    private float X => animator.Transform.LocalPosition.X;

    [Fact]
    public void Conditions_lead_from_state_to_state()
    {
        Play.RunFrames();
        Assert.True(animator.IsIn("Idle"));
        Assert.Equal(1, X);

        animator.SetFloat("Pace", 0);
        animator.SetTrigger("Jump");
        Play.RunFrames();
        Assert.Null(animator.GetNextState()); // too slow; the trigger waits

        animator.SetFloat("Pace", 1);
        Play.RunFrames(4);
        Assert.Equal("Jump", animator.GetNextState()?.Name);
        Assert.Equal(2, X, 0.01f); // half way
        Assert.Equal(3, animator.Transform.LocalScale.X, 0.01f); // from its own value to the clip's
        Assert.False(animator.GetBool("Jump"));

        Play.RunFrames(4);
        Assert.True(animator.IsIn("Jump"));
        Play.Run(0.5f);
        Assert.True(animator.IsIn("Idle"));
        Assert.Equal(1, animator.Transform.LocalScale.X);
        Assert.Equal(["enter hop Jump", "leave hop Jump"], Hook.Words);
        Assert.Equal(1, animator.Get<Jumper>().Landings);

        animator.SetBool("IsDown", false);
        Play.RunFrames();
        Assert.True(animator.IsIn("Out"));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Code_plays_states_from_any_time_and_backwards()
    {
        animator.SetLayerWeight(1, 1);
        animator.Play("Turn", 1, 0.5f);
        animator.Advance(0);
        Assert.Equal(45, animator.Transform.LocalAngles.Z, 0.01f);

        animator.SetFloat("Pace", -1);
        Play.Run(0.25f);
        Assert.Equal(0.25f, animator.GetState(1).Time, 0.001f);
        Assert.Equal(22.5f, animator.Transform.LocalAngles.Z, 0.01f);

        animator.Play("Turn", 1); // it is on, so it goes on
        animator.Speed = 0;
        Play.Run(1);
        Assert.Equal(0.25f, animator.GetState(1).Time, 0.001f);

        animator.SetLayerWeight(1, 0.5f);
        animator.Advance(0);
        Assert.Equal(11.25f, animator.Transform.LocalAngles.Z, 0.01f);
    }

    [Fact]
    public void A_cross_fade_can_be_left_for_another()
    {
        Play.RunFrames();
        animator.CrossFade("Out", 1);
        Play.Run(0.5f);
        Assert.Equal(2, X, 0.05f);
        animator.CrossFade("Idle", 1);
        Play.RunFrames();
        Assert.Equal(2, X, 0.05f); // no jump
        Play.Run(1);
        Assert.Equal(1, X);
        Assert.True(animator.IsIn("Idle"));
    }

    [Fact]
    public void Two_cross_fades_in_the_first_frame_leave_everything_in_place()
    {
        animator.CrossFade("Out", 1);
        animator.CrossFade("Jump", 1);
        Play.RunFrames();
        Assert.Equal(1, X, 0.1f);
        Assert.Equal(1, animator.Transform.LocalScale.X, 0.1f);
    }

    [Theory]
    [InlineData(300_000)]
    [InlineData(600_000)]
    public void Loops_run_on_as_ever_after_days(float seconds)
    {
        Write("walk.clip", """{ "Length": 10, "Loop": true, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 0, "corner"], [5, 5, "corner"]] } } } }""");
        Write("walk.controller", """{ "Layers": [{ "States": { "Walk": { "Clip": "walk.clip" } } }] }""");
        animator.Controller = Assets.Get<AnimatorController>("walk.controller");
        Play.RunFrames(2);
        animator.Advance(seconds);
        Play.Run(2);
        Assert.Equal(2, X, 0.1f);
        Assert.Equal(seconds / 10, animator.GetState().Time, 1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Another_controller_gives_the_objects_back_first(bool isDestroyed)
    {
        animator.Play("Out");
        Play.RunFrames();
        if (isDestroyed)
            animator.Controller!.DestroyNow();
        animator.Controller = null;
        Assert.Equal((0, 1), (X, animator.Transform.LocalScale.X));
    }

    [Fact]
    public void A_hidden_animator_begins_anew_and_a_disabled_one_goes_on()
    {
        animator.Play("Out");
        animator.Enabled = false;
        Play.RunFrames();
        animator.Enabled = true;
        Assert.True(animator.IsIn("Out"));

        animator.Object.Active = false;
        animator.Object.Active = true;
        Play.RunFrames();
        Assert.True(animator.IsIn("Idle"));
    }

    [Fact]
    public void Who_is_called_by_a_clip_can_advance_the_animator()
    {
        var jumper = animator.Get<Jumper>();
        jumper.Landed = () =>
        {
            animator.Play("Idle");
            if (jumper.Landings < 10)
                animator.Advance(0);
        };
        animator.Play("Jump");
        Play.Run(0.6f);
        Assert.Equal((1, 1), (jumper.Landings, X));
    }

    [Fact]
    public void Quiet_animators_allocate_nothing()
    {
        Play.RunFrames(10);
        Assert.Equal(0, Play.BytesOfFrames(100));
    }

    public sealed class Jumper : Component
    {
        public int Landings { get; private set; }

        public Action? Landed { get; set; }

        private void Land()
        {
            Landings++;
            Landed?.Invoke();
        }
    }

    public sealed class Hook : AnimatorHook
    {
        public string Word = "";

        public static List<string> Words { get; } = [];

        public override void OnEnter(Animator animator, string state) => Words.Add($"enter {Word} {state}");

        public override void OnLeave(Animator animator, string state) => Words.Add($"leave {Word} {state}");
    }
}
