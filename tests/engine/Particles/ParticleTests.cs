using System.Numerics;

namespace Engine.Tests;

public sealed class ParticleTests : EngineTest
{
    private readonly Seen seen = new();

    public ParticleTests()
    {
        Play.Drawing = seen;
        Scene.Create("Camera").Add<Camera>().Transform.Position = new Vector3(0, 0, -10);
    }

    [Fact]
    public void A_run_emits_ends_and_tells()
    {
        var system = Make("""{ "ParticleSystem": { "Duration": 1, "Loop": false, "Rate": 20, "Lifetime": 0.5, "Bursts": [{ "Time": 0.5, "Count": 7 }] } }""");
        var stops = 0;
        system.Stopped.Add(() => stops++);

        Play.Run(0.4f);
        Assert.Equal(8, system.ParticleCount);
        system.Play(); // it does already
        Play.Run(0.2f);
        Assert.InRange(system.ParticleCount, 17, 18);
        Play.Run(0.8f);
        Assert.True(system.IsPlaying && system.IsAlive);
        Play.Run(0.2f);
        Assert.False(system.IsPlaying || system.IsAlive);
        Assert.Equal(1, stops);
        system.Play();
        Play.RunFrames();
        Play.Run(0.4f);
        Assert.Equal(8, system.ParticleCount);
    }

    [Fact]
    public void A_run_that_ends_by_being_hidden_isnt_told_when_it_is_shown_again()
    {
        var system = Scene.Create("Puff").Add<ParticleSystem>();
        system.PlaysOnEnable = false;
        var ends = 0;
        system.Stopped.Add(() => ends++);
        system.Play();
        Play.RunFrames(2);
        system.Object.Active = false;
        system.Object.Active = true;
        Play.RunFrames(2);
        Assert.Equal(0, ends);
    }

    [Fact]
    public void What_was_simulated_to_its_end_can_be_played_again()
    {
        var system = Make("""{ "ParticleSystem": { "PlaysOnEnable": false, "Loop": false, "Duration": 0.5 } }""");
        system.Simulate(30);
        Assert.False(system.IsAlive);
        system.Play();
        Play.Run(0.25f);
        Assert.InRange(system.ParticleCount, 1, 10);
    }

    [Fact]
    public void Whole_trees_are_paused_stopped_cleared_and_simulated()
    {
        var system = Make("""
            {
                "ParticleSystem": { "Rate": 60, "Lifetime": 0.5 },
                "children": [{ "name": "Below", "ParticleSystem": { "Rate": 60, "Lifetime": 0.5 } }],
            }
            """);
        var below = system.Object.GetChild("Below").Get<ParticleSystem>();
        Play.Run(1);
        Assert.Equal(system.ParticleCount, below.ParticleCount);

        system.Pause();
        Play.Run(1);
        Assert.InRange(below.ParticleCount, 29, 31);
        system.Play();
        system.Stop();
        Play.Run(0.25f);
        Assert.True(system.IsAlive);
        Assert.False(system.IsPlaying);
        Assert.InRange(below.ParticleCount, 14, 16);
        system.Stop(clear: true);
        Assert.False(system.IsAlive);

        system.Simulate(0.25f);
        Assert.InRange(below.ParticleCount, 14, 16);
        Play.Run(0.25f);
        Assert.InRange(below.ParticleCount, 14, 16);
        system.Play();
        Play.Run(0.25f);
        Assert.InRange(below.ParticleCount, 29, 31);
        Assert.True(system.IsPlaying);
        system.Simulate(0);
        Assert.Equal(0, below.ParticleCount);
    }

    [Fact]
    public void Particles_follow_others_and_burst_where_they_end()
    {
        var system = Make("""
            {
                "ParticleSystem": { "Loop": false, "Rate": 0, "Bursts": [{ "Count": 1 }], "StartSpeed": 10, "Shape": { "Radius": 0, "Angle": 0 }, "SubSystems": [
                    { "System": "/Trail", "When": "Birth" }, { "System": "/Bang" }] },
                "children": [
                    { "name": "Trail", "ParticleSystem": { "Rate": 20, "Lifetime": 9, "InWorld": true } },
                    { "name": "Bang", "ParticleSystem": { "Bursts": [{ "Count": 5 }], "Lifetime": 9, "InWorld": true } },
                ],
            }
            """);

        Play.Run(0.5f);
        Assert.InRange(system.Object.GetChild("Trail").Get<ParticleSystem>().ParticleCount, 9, 10);
        Assert.Equal(0, system.Object.GetChild("Bang").Get<ParticleSystem>().ParticleCount);
        Play.Run(1);
        Assert.Equal(0, system.ParticleCount);
        Assert.InRange(system.Object.GetChild("Trail").Get<ParticleSystem>().ParticleCount, 19, 21);
        Assert.Equal(5, system.Object.GetChild("Bang").Get<ParticleSystem>().ParticleCount);
    }

    [Fact]
    public void Those_in_the_world_stay_behind_their_object()
    {
        var system = Make("""{ "ParticleSystem": { "Rate": 0, "RateOverDistance": 4, "InWorld": true, "Lifetime": 9, "StartSpeed": 0, "Shape": { "Origin": "Point" } } }""");
        for (var i = 1; i <= 10; i++)
        {
            system.Transform.Position = new Vector3(i, 0, 0);
            Play.RunFrames();
        }

        var places = Look().Select(vertex => vertex.Position.X).ToList();
        Assert.Equal(40, system.ParticleCount);
        Assert.InRange(places.Min(), -0.6f, 1);
        Assert.InRange(places.Max(), 9, 10.6f);
    }

    [Fact]
    public void Equal_seeds_give_equal_runs_and_leave_the_games_own_chance_alone()
    {
        const string template = """{ "ParticleSystem": { "Seed": 3, "Rate": 100, "StartSpeed": [1, 5], "Noise": 1, "Size": [[0, 0], [1, 1]] } }""";
        var first = Make(template);
        var state = Chance.State;
        Play.Run(1);
        var corners = Look();
        first.Object.DestroyNow();

        var second = Make(template);
        Play.Run(1);
        Assert.Equal(corners, Look());
        Assert.Equal(state, Chance.State);
    }

    [Fact]
    public void Thousands_make_no_garbage()
    {
        var system = Make("""{ "ParticleSystem": { "Rate": 5000, "MaxParticles": 5000, "Prewarm": true, "Duration": 2, "Noise": 1, "Drag": [0, 1] } }""");
        Play.RunFrames(60);
        seen.Corners.Clear(); // what it has grown to is enough

        Assert.Equal(0, Play.BytesOfFrames(60));
        Assert.InRange(system.ParticleCount, 4900, 5000);
    }

    [Fact]
    public void Particles_without_a_picture_hide_no_others()
    {
        var system = Make("""{ "ParticleSystem": { "Rate": 0, "Bursts": [{ "Count": 20 }], "Frames": "Any" } }""");
        system.Sprites = [new Sprite { Area = new Rect(0, 0, 10, 10) }, null!];
        Assert.InRange(Look().Chunk(4).Count(static card => card[0].Position != card[2].Position), 1, 19);
        Assert.Empty(Play.Errors);
    }

    /// <summary>The corners of all particles, as a camera sees them.</summary>
    private Vertex[] Look()
    {
        seen.Corners.Clear();
        Play.RunFrames();
        Assert.NotEmpty(seen.Corners);
        return [.. seen.Corners];
    }

    /// <summary>A system in the frame in which it begins.</summary>
    private ParticleSystem Make(string template)
    {
        var system = Scene.Create(Template(template)).Get<ParticleSystem>();
        Play.RunFrames();
        return system;
    }

    private sealed class Seen : IDrawing
    {
        public List<Vertex> Corners { get; } = [];

        public void Draw(in View view, DrawList list) => Corners.AddRange(list.Vertices);

        public void Present()
        {
        }
    }
}
