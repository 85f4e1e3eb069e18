using System.Numerics;
using Engine;
using War.Battle;

namespace Battle.Tests;

public sealed class TrackTests : TrackTest
{
    private Animator Animator => Card.animator!;

    [Fact]
    public void Gray_and_tint_stay_as_the_clip_leaves_them()
    {
        Start(Load("GraynessTrack"), Node);
        Play.Run(0.5f);
        Assert.Equal(0.5f, Part.Material!.Values.GetNumber("_Grayness"), 0.05f);
        Play.Run(1);
        Assert.Equal(1, Part.Material!.Values.GetNumber("_Grayness"));

        Start(Load("SpriteColorTrack", """{ "destColor": "#ff000080" }"""), Node);
        Play.Run(3);
        Assert.Equal(new Color(1, 0, 0, 128 / 255f), BoneSpriteAccess.GetColor(Part));
    }

    [Fact]
    public void A_dissolved_card_is_whole_again_after_the_timeline()
    {
        Start(Load("CardDissolveTrack"), Node);
        Play.Run(1.5f);
        Assert.Equal(1, Part.Material!.Values.GetNumber("_SliceAmount"));
        Assert.Equal(CardResetting.CardDisslove, Card.resetFlag);
        Director.Stop();
        Assert.Equal(0, Part.Material!.Values.GetNumber("_SliceAmount"));
    }

    [Fact]
    public void An_actor_shrinks_and_grows_back()
    {
        Start(Load("ShrinkTrack", """{ "shrink": "suffer" }"""), Node);
        Play.Run(0.13f);
        Assert.Equal(0.775f, Node.Transform.LocalScale.X, 0.01f);
        Director.Stop();
        Assert.Equal(Vector3.One, Node.Transform.LocalScale);

        Start(Load("ShrinkTrack", duration: 0), Node);
        Assert.Contains("A shrink clip cannot have a duration of zero.", Play.Errors[0]);
    }

    [Fact]
    public void Speed_changes_for_the_timeline_and_only_by_way_of_the_node()
    {
        var timeline = Load("AnimationSpeedTrack", """{ "speed": 0.25 }""");
        Animator.Speed = 2;
        Start(timeline, Animator);
        Assert.Equal(2, Animator.Speed);

        Start(timeline, Node);
        Play.Run(1.5f);
        Assert.Equal(0.25f, Animator.Speed);
        Play.Run(1);
        Assert.Equal(2, Animator.Speed);
    }

    [Fact]
    public void A_trigger_is_set_once_however_early_the_play_ends()
    {
        var timeline = Load("AnimationTriggerTrack", """{ "trigger": "hit" }""", start: 1);
        Start(timeline, Animator);
        Assert.Equal(0, Animator.GetFloat("hit"));
        Director.Stop();
        Assert.Equal(1, Animator.GetFloat("hit"));

        Animator.ResetTrigger("hit");
        Start(timeline, Animator);
        Play.Run(1.5f);
        Assert.Equal(1, Animator.GetFloat("hit"));
        Animator.ResetTrigger("hit");
        Director.Stop();
        Assert.Equal(0, Animator.GetFloat("hit"));
    }

    [Fact]
    public void Sounds_keep_up_with_a_faster_battle()
    {
        var (source, timeline) = (Scene.Create("Mouth").Add<SoundSource>(), new Timeline());
        timeline.AddTrack<AudioTrack>("Sound");
        Time.Scale = 2;
        BattleTracksBinding.Bind(Director, timeline, new SkillPlay { audio = source });
        Assert.Equal((source, 2), (Director.GetBinding(timeline.Tracks[0]), source.Pitch));
    }

    [Fact]
    public void Sounds_leave_a_source_alone_that_plays_others_by_now()
    {
        var (source, sound) = (Scene.Create("Mouth").Add<SoundSource>(), new SoundClip(new short[100]));
        var plain = new AudioTrack();
        plain.AddClip<PlaySound>().Start = 0.5f;
        ((PlaySound)plain.Clips[0].Asset!).Sound = sound;
        var timeline = new Timeline();
        Assert.Equal(0.5f, CAudioTrack.CreateTrack(plain, timeline, Node, source).Clips[0].Start);

        Start(timeline, null);
        Assert.Same(sound, source.Clip);
        Director.Stop();
        Assert.Null(source.Clip);

        Start(timeline, null);
        var other = source.Clip = new SoundClip(new short[100]);
        Director.Stop();
        Assert.Same(other, source.Clip);
    }

    [Theory]
    [InlineData("{}", 3, -3, 1)]
    [InlineData("""{ "shouldDistinguishNodeFoward": true }""", -3, 3, 1)]
    [InlineData("""{ "shouldDistinguishNodeFoward": true, "shouldInvertYAxis": true }""", -3, 3, -1)]
    public void An_actor_moves_the_way_it_faces_and_its_mask_the_other(string settings, float x, float maskX, float y)
    {
        Write("jump.clip", """{ "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 3]], "LocalPosition.Y": [[0, 1]] } } } }""");
        Node.Transform.LocalPosition = new Vector3(10, 0, 0);
        Node.torward = new Vector3(-1, 1, 0);
        Node.Mask = Scene.Create("Mask");
        var canvas = Scene.Create("Canvas");
        canvas.Transform.LocalScale = new Vector3(0.01f);
        Node.Hud = Scene.Create("Bars", canvas).Add<BattleHud>();

        Start(Load("TransformAnimationTrack", settings.Replace("{", """{ "clip": "jump.clip", """).Replace(", }", " }")), Node);
        Assert.Equal(new Vector3(10 + x, y, 0), Node.Transform.LocalPosition);
        Assert.Equal(new Vector3(maskX, y, 0), Node.Mask.Transform.LocalPosition);
        Assert.Equal(x * 100, Node.Hud.Transform.LocalPosition.X, 0.001f);

        Node.Spread = new Vector3(0, 4, 0); // the window has become higher
        Play.Run(1.5f);
        Assert.Equal((new Vector3(10, 4, 0), new Vector3(0, 4, 0)), (Node.Transform.LocalPosition, Node.Mask.Transform.LocalPosition));
        Assert.Equal(0, Node.Hud.Transform.LocalPosition.X, 0.001f);
    }

    [Fact]
    public void A_copy_of_the_card_jumps_out_within_the_scene()
    {
        Write("engine.json", """{ "SortingLayers": ["Default", "Jumpout"] }""");
        var stage = Scene.Create("Stage");
        var hub = stage.Add<BattleComponentHub>();
        var jumps = hub.jumpoutManager = stage.Add<BattleJumpoutManager>();
        jumps.lower = Box.Around(new Vector3(20, 0, 0), new Vector3(4, 4, 0));
        Node.manager = stage.Add<BattleActorManager>();
        Node.manager.nodeList.Add(Node);
        hub.IniatilaizeAfterLoad();

        Start(Load("JumpoutTrack", """{ "inner": { "alphaCurve": { "Keys": [[0, 0]] } }, "outter": { "animatorTrigger": "roar", "animationDelay": 0.5 } }"""), Node);
        var jumper = Card.avatar!;
        Assert.Equal((0, 1), (BoneSpriteAccess.GetColor(Part).A, BoneSpriteAccess.GetColor(jumper.spriteMeshes[0]).A));
        Assert.Equal("Jumpout", jumper.combiners[0].SortingLayer);
        var right = jumper.Transform.PointToWorld(new Vector3(jumper.config!.center + (jumper.config.size / 2), 0)).X;
        Assert.Equal(Node.manager.sceneBounds.Max.X, right, 0.001f);

        Assert.Equal(0, jumper.animator!.GetFloat("roar"));
        Play.Run(0.6f);
        Assert.Equal(1, jumper.animator.GetFloat("roar"));

        Director.Stop();
        Assert.True(jumper == null && Card.avatar == null);
        Assert.Equal("JumpNode", jumps.AllocJumpoutNode().Object.Name);
        Assert.Single(stage.Children);
        Assert.Equal(["请正确设置 BattleHudManager"], Play.Errors); // a stage without bars
    }

    [Fact]
    public void Whoever_jumps_is_as_large_as_those_before()
    {
        Write("engine.json", """{ "SortingLayers": ["Default", "Jumpout"] }""");
        var stage = Scene.Create("Stage");
        stage.Add<BattleComponentHub>().jumpoutManager = stage.Add<BattleJumpoutManager>();
        stage.Get<BattleJumpoutManager>().lower = Box.Around(default, new Vector3(4, 4, 0));
        Node.manager = stage.Add<BattleActorManager>();

        var jump = Load("JumpoutTrack", """{ "outter": { "scaleCurve": { "Keys": [[0, 1], [0.5, 0.5]] } } }""");
        var sizes = new List<float>();
        for (var i = 0; i < 3; i++)
        {
            Start(jump, Node);
            sizes.Add(Card.avatar!.Transform.Scale.X);
            Play.Run(1.5f);
            Director.Stop();
        }

        Assert.Equal(sizes[0], sizes[1]);
        Assert.Equal(sizes[0], sizes[2]);
    }
}
