using System.Numerics;
using Showcase.Physics2D;

namespace Engine.Tests;

/// <summary>Bridges and chains from the showcase: many joints under load, which only hold if the steps are solved well.</summary>
public sealed class BridgeTests : EngineTest
{
    public BridgeTests() => Assets.Folder = Showcase;

    private static string Showcase { get; } = FindShowcase();

    [Fact]
    public void A_standing_bridge_goes_to_sleep_with_steady_forces()
    {
        var bridge = Build();
        Play.Run(5);
        var forces = bridge.Joints.ConvertAll(_ => new List<float>());
        for (var i = 0; i < 3600; i++)
        {
            Play.RunFrames();
            for (var joint = 0; joint < forces.Count; joint++)
                forces[joint].Add(bridge.Joints[joint].ReactionForce.Length());
            if (i == 600)
                Assert.All(bridge.FindAll<Body2D>(In.Children), body => Assert.True(body.Type == BodyType.Static || !body.IsAwake));
        }

        Assert.Empty(Play.Errors);
        Assert.All(forces, force => Assert.InRange(Spread(force), 0, 0.05));
        Assert.InRange(forces.Max(force => force.Average()), 1500, 2500);
    }

    [Theory]
    [InlineData(2250, true)]
    [InlineData(3000, false)]
    public void A_joint_breaks_under_the_car_if_it_bears_no_more(float breakForce, bool breaks)
    {
        var bridge = Build();
        Play.Run(10);
        bridge.Joints.ForEach(joint => joint.BreakForce = breakForce);
        Play.Run(5);
        Assert.Equal(0, bridge.Broken);

        var joints = bridge.Joints.Count;
        var car = Scene.Create(Assets.Get<SceneObject>("Physics2D/car.template"), new Vector3(-5, 1.2f, 0), Quaternion.Identity);
        Play.Run(14);
        Assert.Equal(breaks, bridge.Broken > 0);
        Assert.Equal(joints, bridge.Broken + bridge.Joints.Count);
        Assert.Equal(bridge.Joints.Count, bridge.FindAll<HingeJoint2D>(In.Children).Count);
        if (!breaks)
            Assert.InRange(car.Transform.Position.X, 24, 100);
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Tight_ropes_never_break_a_sound_bridge(bool isSound)
    {
        var bridge = Build("Physics2D/hanging.template");
        if (!isSound)
            bridge.FindAll<BridgeBar>(In.Children).FindAll(static bar => bar.Object.Name.StartsWith("Beam"))[3].Object.DestroyNow();
        Play.Run(isSound ? 300 : 5);
        Assert.Equal(0, bridge.Broken);

        Scene.Create(Assets.Get<SceneObject>("Physics2D/car.template"), new Vector3(-5, 1.2f, 0), Quaternion.Identity);
        Play.Run(10);
        Assert.Equal(isSound, bridge.Broken == 0);
    }

    /// <summary>The standard deviation, as a part of the mean.</summary>
    private static double Spread(List<float> values)
    {
        var mean = values.Average();
        return Math.Sqrt(values.Average(value => (value - mean) * (value - mean))) / mean;
    }

    private static Bridge Build(string template = "Physics2D/bridge.template")
    {
        var bridge = Scene.Create(Assets.Get<SceneObject>(template)).Get<Bridge>();
        foreach (var x in new[] { -10.3f, (bridge.Bars * bridge.BarLength) + 10.3f })
        {
            var ground = Scene.Create("Ground");
            ground.Transform.Position = new Vector3(x, -0.9f, 0);
            ground.Add<BoxCollider2D>().Size = new Vector2(20, 2);
        }

        return bridge;
    }

    private static string FindShowcase()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Game.slnx")))
            folder = Path.GetDirectoryName(folder)!;
        return Path.Combine(folder, "showcase");
    }
}
