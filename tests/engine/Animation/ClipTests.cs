using System.Numerics;

namespace Engine.Tests;

public sealed class ClipTests : EngineTest
{
    private readonly SceneObject figure;
    private readonly Transform arm;

    public ClipTests()
    {
        figure = Scene.Create("Figure");
        arm = Scene.Create("Arm", figure).Transform;
        arm.Object.Add<SpriteRenderer>();
        arm.Object.Add<Gauge>();
    }

    [Fact]
    public void A_clip_moves_whatever_it_names()
    {
        Write("hand.data", """{ "type": "Sprite", "PixelsPerUnit": 7 }""");
        Write("fist.data", """{ "type": "Sprite", "PixelsPerUnit": 8 }""");
        var clip = Clip("""
            {
                "namespace": "Engine.Tests",
                "Curves": {
                    "Arm": {
                        "Transform": {
                            "LocalPosition": [[0, 0, 0, 0], [1, 4, 8, 0, "corner"], [2, 4, 8, 0]],
                            "LocalAngles.Z": [[0, 0, "corner"], [1, 90, "corner"]],
                        },
                        "SpriteRenderer": { "Sprite": [[0, "hand.data"], [0.5, "fist.data"]], "Color": [[0, "#ff0000"], [1, "#0000ff"]] },
                        "ClipTests+Gauge": { "Level": [[0, 1, "step"], [0.5, 5]], "IsOpen": [[0, true], [2, false]], "Inner.Depth": [[0, 2]] },
                        "SceneObject": { "Active": [[0, true], [1.5, false]] },
                    },
                },
            }
            """);
        Assert.Equal(2, clip.Length);

        clip.Sample(figure, 0.5f);
        var gauge = arm.Get<Gauge>();
        Assert.Equal(45, arm.LocalAngles.Z, 0.001f);
        Assert.Equal(new Vector3(1, 2, 0), arm.LocalPosition); // from rest to a corner the line is a parabola
        Assert.Equal(8, arm.Get<SpriteRenderer>().Sprite!.PixelsPerUnit);
        Assert.Equal(0.5f, arm.Get<SpriteRenderer>().Color.B, 0.001f);
        Assert.Equal((5, true, 2, 1), (gauge.Level, gauge.IsOpen, gauge.Inner.Depth, gauge.Changes));

        clip.Sample(figure, 9);
        Assert.False(arm.Object.Active);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_clip_moves_a_child_that_has_taken_anothers_place()
    {
        var clip = Clip("""{ "Curves": { "Arm": { "Transform": { "LocalPosition.X": [[0, 5]] } } } }""");
        clip.Sample(figure, 0);
        arm.Object.DestroyNow();
        var other = Scene.Create("Arm", figure);
        clip.Sample(figure, 0);
        Assert.Equal(5, other.Transform.LocalPosition.X);
    }

    [Fact]
    public void What_is_wrong_in_a_clip_is_reported_with_its_line()
    {
        Clip("""
            { "Curves": { "Arm": {
                "Transform": { "Position.Q": [[0, 1]], "LocalScale": [[0, 1]], "Object": [] },
                "Legs": {} } } }
            """);
        Assert.Equal(4, Play.Errors.Count);
        Assert.StartsWith("clip.clip(2): Transform has no \"Position.Q\" that could be moved", Play.Errors[0]);
    }

    [Theory]
    [InlineData(0.25f, 1.5f)] // between the keys
    [InlineData(0.75f, 1.5f)] // from the last key to the first of the next loop
    [InlineData(1.25f, 1.5f)]
    [InlineData(-0.5f, 2f)]
    public void A_loop_closes_smoothly(float time, float x)
    {
        var clip = Clip("""{ "Length": 1, "Loop": true, "Curves": { "Arm": { "Transform": { "LocalPosition.X": [[0, 1], [0.5, 2]] } } } }""");
        clip.Sample(figure, time);
        Assert.Equal(x, arm.LocalPosition.X, 0.001f);
    }

    [Fact]
    public void The_simple_player_plays_by_name_and_calls_methods()
    {
        var player = figure.Add<Animation>();
        var listener = figure.Add<Listener>();
        player.Clips.Add(Clip("""{ "Length": 0.5, "Events": [{ "Time": 0, "Method": "Hear", "Text": "begin" }, { "Time": 0.25, "Method": "Count", "Number": 3 }] }"""));
        player.Clips.Add(Clip("""{ "Length": 0.1, "Loop": true, "Events": [{ "Time": 0.05, "Method": "Take" }] }""", "again"));
        Play.Run(0.3f);
        Assert.Equal(["begin", "3"], listener.Heard);

        Assert.True(player.IsPlaying);
        Play.Run(0.3f);
        Assert.False(player.IsPlaying);

        player.Clips[0].Events.Add(new AnimationEvent { Time = 0.1f, Method = "Take", Text = "late" }); // for all who play it
        player.Speed = -1;
        Assert.True(player.Play("clip"));
        Assert.False(player.Play("dance"));
        Play.Run(1);
        Assert.Equal(["begin", "3", "3", "late", "begin"], listener.Heard);

        player.Speed = 1;
        player.Play("again");
        Play.Run(0.5f);
        Assert.Equal(10, listener.Heard.Count);
    }

    [Theory]
    [InlineData(1, "start", "end start", "end start")]
    [InlineData(-1, "end", "start end", "start end")]
    public void A_loop_makes_the_calls_of_its_end_when_it_gets_there(float speed, params string[] heard)
    {
        var player = figure.Add<Animation>();
        var listener = figure.Add<Listener>();
        player.Clips.Add(Clip("""{ "Length": 0.5, "Loop": true, "Events": [{ "Time": 0, "Method": "Hear", "Text": "start" }, { "Time": 0.5, "Method": "Hear", "Text": "end" }] }"""));
        player.Speed = speed;
        foreach (var now in heard)
        {
            listener.Heard.Clear();
            Play.Run(0.45f);
            Assert.Equal(now, string.Join(" ", listener.Heard));
        }
    }

    [Fact]
    public void Who_leaves_at_a_call_keeps_no_other_from_hearing_it()
    {
        var player = figure.Add<Animation>();
        player.Clips.Add(Clip("""{ "Length": 0.5, "Events": [{ "Time": 0, "Method": "Leave" }, { "Time": 0.1, "Method": "Hear", "Text": "still here" }] }"""));
        var luggage = figure.Add<SoundSource>();
        figure.Add<Guest>().Luggage = luggage;
        var listener = figure.Add<Listener>();
        figure.Add<Guest>();
        Play.Run(0.3f);
        Assert.Equal(["left", "still here"], listener.Heard);
        Assert.Null(figure.Find<Guest>());
    }

    private AnimationClip Clip(string text, string name = "clip")
    {
        Write(name + ".clip", text);
        return Assets.Get<AnimationClip>(name + ".clip");
    }

    public sealed class Gauge : Component, IAnimationHook
    {
        public int Level;
        public bool IsOpen;
        public Depths Inner = new();

        public int Changes { get; private set; }

        public void OnAnimated() => Changes++;
    }

    public sealed class Depths
    {
        public float Depth;
    }

    public sealed class Guest : Component
    {
        public Component? Luggage;

        private void Leave()
        {
            if (Luggage != null)
                Luggage.DestroyNow();
            DestroyNow();
        }
    }

    public sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];

        private void Leave() => Heard.Add("left");

        private void Hear(string text) => Heard.Add(text);

        private void Count(int number) => Heard.Add(number.ToString());

        private void Take(AnimationEvent call) => Heard.Add(call.Text);
    }
}
