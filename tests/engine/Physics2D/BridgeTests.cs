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
        var bridge = Build(float.PositiveInfinity);
        Play.Run(5);
        var lowest = bridge.Joints.ConvertAll(_ => float.PositiveInfinity);
        var highest = bridge.Joints.ConvertAll(_ => 0f);
        for (var i = 0; i < 600; i++)
        {
            Play.RunFrames();
            for (var joint = 0; joint < bridge.Joints.Count; joint++)
            {
                var force = bridge.Joints[joint].ReactionForce.Length();
                lowest[joint] = MathF.Min(lowest[joint], force);
                highest[joint] = MathF.Max(highest[joint], force);
            }
        }

        Assert.Empty(Play.Errors);
        Assert.All(bridge.FindAll<Body2D>(In.Children), body => Assert.True(body.Type == BodyType.Static || !body.IsAwake));
        Assert.All(lowest.Zip(highest), pair => Assert.True((pair.Second - pair.First) / pair.First < 0.05f, pair.ToString()));
        Assert.InRange(highest.Max(), 1000, 3000);
    }

    [Theory]
    [InlineData(2250, true)]
    [InlineData(3000, false)]
    public void A_joint_breaks_under_the_car_if_it_bears_no_more(float breakForce, bool breaks)
    {
        var bridge = Build(breakForce);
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

    private static Bridge Build(float breakForce)
    {
        foreach (var x in new[] { -10.3f, 34.3f })
        {
            var ground = Scene.Create("Ground");
            ground.Transform.Position = new Vector3(x, -0.9f, 0);
            ground.Add<BoxCollider2D>().Size = new Vector2(20, 2);
        }

        var template = Assets.Get<SceneObject>("Physics2D/bridge.template");
        var bridge = template.Get<Bridge>();
        bridge.BreakForce = breakForce;
        return Scene.Create(template).Get<Bridge>();
    }

    private static string FindShowcase()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Game.slnx")))
            folder = Path.GetDirectoryName(folder)!;
        return Path.Combine(folder, "tests", "showcase");
    }
}
