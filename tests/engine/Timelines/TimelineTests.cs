namespace Engine.Tests;

public sealed class TimelineTests : EngineTest
{
    private static readonly List<string> lines = [];
    private static Action? held;

    private readonly Director director;

    public TimelineTests()
    {
        lines.Clear();
        director = Scene.Create("Stage").Add<Director>();
    }

    [Fact]
    public void A_play_tells_its_behaviours_everything_in_order()
    {
        director.Timeline = Load("""{ "type": "TimelineTests+NoteTrack", "Name": "A", "Clips": [{ "Start": 0.05, "Duration": 0.05, "Asset": { "type": "TimelineTests+Note", "template": { "Word": "hit" } } }] }""");
        var track = director.Timeline.Tracks[0];
        director.SetBinding(track, director.Object);

        director.Play();
        Assert.True(director.IsPlaying);
        Assert.Equal(["mixer with /Stage", "make hit", "graph start hit"], lines);

        Play.Run(0.2f);
        Assert.False(director.IsPlaying);
        Assert.Equal(["start hit 0.00", "frame hit 0.00", "frame hit 0.02", "frame hit 0.03", "frame hit 0.05", "pause hit, playing", "graph stop hit"], lines[3..]);

        director.Play(); // with new behaviours
        Assert.Equal("graph start hit", lines[^1]);
        Assert.Equal(2, lines.Count(line => line == "make hit"));
    }

    [Fact]
    public void A_play_may_begin_later_and_a_clip_gain_its_weight_by_a_curve()
    {
        director.Timeline = Load("""{ "type": "GenericTrack", "Clips": [{ "Duration": 1, "BlendIn": 1, "MixIn": { "Keys": [[0, 0], [0.5, 0.9], [1, 1]] }, "Asset": { "type": "TimelineTests+Weighed" } }] }""");
        director.InitialTime = 0.5f;
        director.Play();
        Assert.Equal(0.5f, director.Time);
        Play.RunFrames();
        Assert.Equal("0.9", lines[^1]);
    }

    [Fact]
    public void A_timeline_that_was_destroyed_can_be_taken_away()
    {
        director.Timeline = Load("""{ "type": "TimelineTests+NoteTrack", "Clips": [{ "Duration": 1, "Asset": { "type": "TimelineTests+Note" } }] }""");
        director.Play();
        director.Timeline.DestroyNow();
        director.Timeline = null;
        Assert.False(director.IsPlaying);
    }

    [Fact]
    public void Stop_and_pause_come_through_before_they_return()
    {
        director.Timeline = Load("""{ "type": "TimelineTests+NoteTrack", "Clips": [{ "Duration": 1, "Asset": { "type": "TimelineTests+Note" } }] }""");
        director.Play();
        Play.RunFrames(3);
        director.Pause();
        Assert.False(director.IsPlaying);
        Assert.Equal("pause ?", lines[^1]);

        var (count, time) = (lines.Count, director.Time);
        Play.RunFrames(3);
        Assert.Equal((count, time), (lines.Count, director.Time));

        director.Play(); // goes on
        Play.RunFrames();
        Assert.Equal("start ? 0.07", lines[^2]);
        director.Stop();
        Assert.Equal(["pause ?", "graph stop ?"], lines[^2..]);
        Assert.Equal(1, lines.Count(line => line.StartsWith("make")));
    }

    [Fact]
    public void A_clip_can_hold_the_play_and_nothing_else_begins_meanwhile()
    {
        const string track = """{ "type": "GenericTrack", "Clips": [{ "Duration": 0, "Asset": { "type": "TimelineTests+Note", "template": { "Word": "hold" } } }] }""";
        director.Timeline = Load(track, track.Replace("0,", "1,").Replace("hold", "next"));
        director.Play();
        held = director.Pause;
        lines.Clear();
        Play.RunFrames(3);
        Assert.Equal(["start hold 0.00", "frame hold 0.00", "pause hold"], lines);

        director.Play();
        Play.RunFrames();
        Assert.Equal(["start next 0.03", "frame next 0.03"], lines[3..]);
    }

    [Fact]
    public void Short_clips_are_never_missed_and_muted_ones_never_heard()
    {
        director.Timeline = Load(
            """{ "type": "TimelineTests+NoteTrack", "Clips": [{ "Start": 0.101, "Duration": 0, "Asset": { "type": "TimelineTests+Note", "template": { "Word": "blink" } } }] }""",
            """{ "type": "TrackGroup", "Muted": true, "Tracks": [{ "type": "TimelineTests+NoteTrack", "Clips": [{ "Duration": 9, "Asset": { "type": "TimelineTests+Note" } }] }] }""",
            """{ "type": "GenericTrack", "Clips": [{ "Duration": 0.5, "Asset": { "type": "TimelineTests+Note", "template": { "Word": "fail" } } }] }""");
        Assert.Equal(0.5f, director.Duration);
        Assert.Equal(3, director.Timeline.Outputs.Count());

        director.AtEnd = TimelineEnd.Loop;
        director.Play();
        Play.Run(0.95f);
        Assert.Equal(2, lines.Count(line => line.StartsWith("start blink")));
        Assert.DoesNotContain("make ?", lines);
        Assert.Equal(2, Play.Errors.Count); // one for each loop; the others went on
    }

    [Fact]
    public void A_director_that_goes_stops_its_play()
    {
        director.Timeline = Load("""{ "type": "GenericTrack", "Clips": [{ "Asset": { "type": "TimelineTests+Note" } }] }""");
        director.Play();
        director.Object.DestroyNow();
        Assert.Equal("graph stop ?", lines[^1]);
    }

    [Fact]
    public void Animation_clips_blend_where_they_overlap_and_stay_at_their_end()
    {
        Write("one.clip", """{ "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 1]] } } } }""");
        Write("three.clip", """{ "Curves": { "": { "Transform": { "LocalPosition.X": [[0, 3], [0.5, 5]] } } } }""");
        director.Timeline = Load("""
            { "type": "AnimationTrack", "Name": "Hero", "Clips": [
                { "Duration": 1, "Asset": { "type": "PlayAnimation", "Clip": "one.clip" } },
                { "Start": 0.5, "Duration": 1, "Asset": { "type": "PlayAnimation", "Clip": "three.clip" } }] }
            """);
        var hero = Scene.Create("Hero");
        director.Bindings["Hero"] = hero;
        director.Play();
        Play.Run(0.25f);
        Assert.Equal(1, hero.Transform.LocalPosition.X);
        Play.Run(0.5f);
        Assert.Equal(2.5f, hero.Transform.LocalPosition.X, 0.001f); // half of 1, half of 4
        Play.Run(1);
        Assert.Equal(5, hero.Transform.LocalPosition.X);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.105f, 0)] // the frame comes later
    [InlineData(0.105f, 0.004f)]
    [InlineData(0.105f, 0.01f)] // the end of a clip that is shorter than a frame
    public void Animation_clips_make_all_their_calls(float start, float time)
    {
        Write("call.clip", FormattableString.Invariant($$"""{ "Events": [{ "Time": {{time}}, "Method": "Stop" }] }"""));
        director.Timeline = Load(FormattableString.Invariant($$"""{ "type": "AnimationTrack", "Name": "Hero", "Clips": [{ "Start": {{start}}, "Duration": 0.01, "Asset": { "type": "PlayAnimation", "Clip": "call.clip" } }] }"""));
        director.Bindings["Hero"] = Scene.Create("Hero").Add<Loudspeaker>();
        director.Play();
        Play.Run(0.2f);
        Assert.Equal(["silence"], lines);
    }

    [Theory]
    [InlineData(0, "play 0.00")] // though the frame comes later
    [InlineData(2, "play 2.02")]
    public void Sounds_play_on_what_is_bound(float clipIn, string begun)
    {
        Write("bell.data", """{ "type": "Sprite" }""");
        director.Timeline = Load($$"""{ "type": "AudioTrack", "Name": "Bell", "Clips": [{ "Duration": 0.1, "ClipIn": {{clipIn}}, "Asset": { "type": "PlaySound", "Sound": "bell.data" } }] }""");
        director.Bindings["Bell"] = director.Add<Loudspeaker>();
        director.Play();
        Play.RunFrames(3);
        Assert.Equal([begun], lines);
        Play.Run(0.1f);
        Assert.Equal([begun, "silence"], lines);
    }

    [Fact]
    public void The_later_of_two_sounds_isnt_cut_off_by_the_end_of_the_first()
    {
        Write("bell.data", """{ "type": "Sprite" }""");
        const string asset = """ "Asset": { "type": "PlaySound", "Sound": "bell.data" } """;
        director.Timeline = Load($$"""{ "type": "AudioTrack", "Name": "Bell", "Clips": [{ "Duration": 0.2, {{asset}} }, { "Start": 0.1, "Duration": 0.2, {{asset}} }] }""");
        director.Bindings["Bell"] = director.Add<Loudspeaker>();
        director.Play();
        Play.Run(0.25f);
        Assert.Equal(["play 0.00", "play 0.00"], lines);
        Play.Run(0.1f);
        Assert.Equal("silence", lines[^1]);
    }

    private Timeline Load(params string[] tracks)
    {
        Write("test.timeline", $$"""{ "namespace": "Engine.Tests", "Tracks": [{{string.Join(", ", tracks)}}] }""");
        var timeline = Assets.Get<Timeline>("test.timeline");
        Assert.Empty(Play.Errors);
        return timeline;
    }

    public sealed class NoteTrack : Track
    {
        public override ClipBehaviour CreateMixer(Director director, int clips)
        {
            lines.Add($"mixer with {director.GetBinding(this)}");
            return base.CreateMixer(director, clips);
        }
    }

    public sealed class Note : ClipAsset
    {
        public NoteBehaviour template = new();

        public override ClipBehaviour CreateBehaviour(Director director)
        {
            lines.Add("make " + template.Word);
            return template.Copy();
        }
    }

    public sealed class NoteBehaviour : ClipBehaviour
    {
        public string Word = "?";

        public override void OnGraphStart() => lines.Add("graph start " + Word);

        public override void OnStart(in ClipFrame frame)
        {
            if (Word == "fail")
                throw new InvalidOperationException(Word);
            lines.Add(FormattableString.Invariant($"start {Word} {frame.Time:0.00}"));
        }

        public override void OnFrame(in ClipFrame frame)
        {
            lines.Add(FormattableString.Invariant($"frame {Word} {frame.Time:0.00}"));
            if (Word == "hold")
                held?.Invoke();
        }

        public override void OnPause(in ClipFrame frame) => lines.Add("pause " + Word + (frame.IsPlayback && frame.Step > 0 ? ", playing" : ""));

        public override void OnGraphStop() => lines.Add("graph stop " + Word);
    }

    public sealed class Loudspeaker : Component, ISoundOutput
    {
        public void Play(EngineObject sound, float time) => lines.Add(FormattableString.Invariant($"play {time:0.00}"));

        public void Stop() => lines.Add("silence");
    }

    public sealed class Weighed : ClipAsset
    {
        public override ClipBehaviour CreateBehaviour(Director director) => new Scales();

        private sealed class Scales : ClipBehaviour
        {
            public override void OnFrame(in ClipFrame frame) => lines.Add(FormattableString.Invariant($"{frame.Weight:0.##}"));
        }
    }
}
