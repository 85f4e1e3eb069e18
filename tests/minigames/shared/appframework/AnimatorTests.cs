using Engine;
using Engine.Tests;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;

namespace MiniGames.Tests.AppFramework;

public sealed class AnimatorTests : EngineTest
{
    private readonly Animator animator;
    private readonly List<string> told = [];

    public AnimatorTests()
    {
        Write("walk.clip", """{ "Length": 2, "Loop": true, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 1]] } } } }""");
        Write("jump.clip", """{ "Length": 0.5, "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 3]] } } } }""");
        Write("hero.controller", """
            {
                "Floats": { "speed": 1 },
                "Layers": [{ "States": {
                    "Walk": { "Clip": "walk.clip" },
                    "Jump": { "Clip": "jump.clip", "SpeedParameter": "speed", "Next": [{ "To": "Walk", "After": 2 }] },
                } }],
            }
            """);
        animator = Scene.Create("Hero").Add<Animator>();
        animator.Controller = Assets.Get<AnimatorController>("hero.controller");
        Play.RunFrames();
    }

    [Theory]
    [InlineData("Jump", false, "Jump 0.5, Jump 1, Walk 3")]
    [InlineData("Jump", true, "Jump 0.5, Jump 1, Walk 3, Walk 5")]
    [InlineData("", false, "Walk 2")] // with which it begins by itself
    public void States_are_over_when_their_clips_are(string played, bool isEachRound, string expected)
    {
        var helper = animator.Add<AnimatorHelper>();
        (helper.stateNameList, helper.m_isCheckDoneLoop) = (["Walk", "Jump"], isEachRound);
        var start = Time.Now;
        helper.DoneCall = state => told.Add($"{state} {MathF.Round((Time.Now - start) * 2) / 2}");
        helper.Play(played);
        Play.Run(6);
        Assert.Equal(expected, string.Join(", ", told));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_state_is_played_in_both_directions(bool isReverse)
    {
        var single = animator.Add<SingleInAnimator>();
        single.AddDoneCall(Tell);
        single.AddDoneCall(Tell);
        single.Play("Jump", isReverse);
        Play.Run(0.4f);
        Assert.Empty(told);
        Play.Run(0.2f);
        Assert.Single(told);

        void Tell() => told.Add("done");
    }
}
