using System.Numerics;

namespace Engine.Tests;

/// <summary>Bodies are seen between their last two steps, 50 a second, at 60 frames a second.</summary>
public sealed class DrawnBodyTests : EngineTest
{
    public enum World
    {
        Flat,
        Deep,
        Ropes,
    }

    [Theory]
    [InlineData(World.Flat)]
    [InlineData(World.Deep)]
    [InlineData(World.Ropes)]
    public void They_are_seen_to_move_evenly(World world)
    {
        var thing = Scene.Create("Thing");
        var eye = thing.Add<Eye>();
        Physics2D.Gravity = Vector2.Zero;
        Physics3D.Gravity = Vector3.Zero;
        if (world == World.Flat)
        {
            thing.Add<CircleCollider2D>();
            thing.Add<Body2D>().Velocity = new Vector2(6, 0);
        }
        else
        {
            thing.Add<SphereCollider3D>();
            thing.Add<Body3D>().Velocity = new Vector3(6, 0, 0);
        }

        if (world == World.Ropes)
        {
            eye.Line = Scene.Create("Rope").Add<LineRenderer>();
            eye.Line.Add<RopeSolver>().Gravity = Vector3.Zero;
            eye.Line.Add<ParticleRope>().Path = [Vector3.Zero, new Vector3(0, -1, 0)];
            eye.Line.Add<RopeAttachment>().Target = thing.Transform;
        }

        for (var i = 0; i < 40; i++)
            Game.RunFrame(1 / 60f);

        Assert.All(eye.Seen.Zip(eye.Seen.Skip(1)).Skip(5), pair => Assert.Equal(0.1f, pair.Second - pair.First, 0.002f));
        if (world != World.Ropes)
            Assert.All(eye.Real, place => Assert.Equal(MathF.Round(place / 0.12f), place / 0.12f, 0.01f));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_asks_or_moves_them_meanwhile_does_not_stop_them(bool isFlat)
    {
        Physics2D.Gravity = Vector2.Zero;
        Physics3D.Gravity = Vector3.Zero;
        var thing = Scene.Create("Thing");
        if (isFlat)
            thing.Add<Body2D>().Velocity = new Vector2(6, 1);
        else
            thing.Add<Body3D>().Velocity = new Vector3(6, 1, 0);
        var part = Scene.Create("Part", thing);
        if (isFlat)
            part.Add<CircleCollider2D>();
        else
            part.Add<SphereCollider3D>();
        thing.Add<Eye>().Late = () =>
        {
            thing.Transform.Position = thing.Transform.Position with { Y = 0 }; // as games keep things on a line
            thing.Transform.Rotation = thing.Transform.Rotation;
            part.Transform.LocalPosition += new Vector3(0.001f, 0, 0);
            Assert.Equal(isFlat, Physics2D.FindAt(new Vector2(thing.Transform.Position.X, 0)) != null);
            Assert.Equal(!isFlat, Physics3D.CastRay(thing.Transform.Position - new Vector3(0, 0, 5), Vector3.UnitZ) != null);
        };
        for (var i = 0; i < 60; i++)
            Game.RunFrame(1 / 60f);

        Assert.Empty(Play.Errors);
        Assert.Equal(6, thing.Transform.Position.X, 0.15f);
        Assert.Equal(0, thing.Transform.Position.Y, 0.05f);
    }

    [Fact]
    public void What_is_put_elsewhere_is_there_at_once()
    {
        var thing = Scene.Create("Thing");
        thing.Add<Body3D>().Velocity = new Vector3(6, 0, 0);
        var eye = thing.Add<Eye>();
        for (var i = 0; i < 20; i++)
        {
            if (i == 10)
                thing.Transform.Position = new Vector3(100, 0, 0);
            Game.RunFrame(1 / 60f);
        }

        Assert.DoesNotContain(eye.Seen, static x => x is > 10 and < 99.9f);
    }

    private sealed class Eye : Component
    {
        public List<float> Seen { get; } = [];

        public List<float> Real { get; } = [];

        public LineRenderer? Line { get; set; }

        public Action? Late { get; set; }

        protected override void OnUpdate() => Real.Add(Transform.Position.X);

        protected override void OnLateUpdate()
        {
            Late?.Invoke();
            Seen.Add(Line != null && Line.Points.Count > 0 ? Line.Points[0].X : Transform.Position.X);
        }
    }
}
