using System.Numerics;

namespace Engine.Tests;

public sealed class RagdollTests : EngineTest
{
    private readonly SceneObject figure;
    private readonly Transform head;
    private readonly Ragdoll ragdoll;
    private int falls;

    public RagdollTests()
    {
        var ground = Scene.Create("Ground").Add<BoxCollider3D>();
        (ground.Size, ground.Offset) = (new Vector3(60, 1, 60), new Vector3(0, -0.5f, 0));

        // A trunk with a head, two arms and two legs, which nods.
        figure = Scene.Create("Figure");
        var trunk = AddPart("trunk", figure, new Vector3(0, 0.8f, 0), new Vector3(0.4f, 0.6f, 0.3f), new Vector3(0, 0.3f, 0));
        head = AddPart("head", trunk, new Vector3(0, 0.62f, 0), new Vector3(0.4f), new Vector3(0, 0.2f, 0)).Transform;
        foreach (var side in (int[])[-1, 1])
        {
            AddPart($"arm{side}", trunk, new Vector3(side * 0.22f, 0.55f, 0), new Vector3(0.1f, 0.5f, 0.1f), new Vector3(side * 0.05f, -0.25f, 0));
            AddPart($"leg{side}", figure, new Vector3(side * 0.12f, 0.78f, 0), new Vector3(0.16f, 0.76f, 0.2f), new Vector3(0, -0.38f, 0));
        }

        Write("nod.clip", """{ "Length": 1, "Loop": true, "Curves": { "trunk/head": { "Transform": { "LocalAngles": [[0, 0, 0, 0], [0.5, 20, 0, 0]] } } } }""");
        figure.Add<Animation>().Clips.Add(Assets.Get<AnimationClip>("nod.clip"));
        ragdoll = figure.Add<Ragdoll>();
        foreach (var path in (string[])["trunk", "trunk/head", "trunk/arm-1", "trunk/arm1", "leg-1", "leg1"])
            ragdoll.Parts.Add(new RagdollPart { Path = path, Bend = path.Contains("head") ? 40 : 180 });
        ragdoll.Fallen.Add(() => falls++);
        Play.Run(1);
    }

    private Vector3 Trunk => ragdoll.Bodies[0].Transform.Position;

    [Fact]
    public void It_follows_its_movement_staggers_when_pushed_and_gets_up_where_it_was_thrown()
    {
        Play.Run(30);
        Assert.Equal(0.8f, Trunk.Y, 0.02f);
        Assert.True(ragdoll.Bodies[1].Transform.Up.Y > 0.9f && head.LocalAngles.X > 0);

        ragdoll.Push(ragdoll.Bodies[0], new Vector3(12, 0, 0));
        Play.Run(0.1f);
        Assert.InRange(Trunk.X, 0.02f, 0.5f);
        Play.Run(3);
        Assert.Equal(0, Trunk.X, 0.02f);
        Assert.Equal(0, falls);

        ragdoll.Push(ragdoll.Bodies[0], new Vector3(40, 0, 0));
        Play.Run(1);
        Assert.True(ragdoll.IsDown && ragdoll.Bodies[0].Transform.Up.Y < 0.7f);
        Play.Run(8);
        Assert.False(ragdoll.IsDown);
        Assert.Equal(1, falls);
        Assert.True(figure.Transform.Position.X > 0.5f, $"{figure.Transform.Position}");
        Assert.Equal(0, figure.Transform.Position.Y, 0.02f);
        Assert.Equal(figure.Transform.Position.X, Trunk.X, 0.03f);
        Assert.Equal(0.8f, Trunk.Y, 0.02f);
    }

    [Fact]
    public void Dead_it_collapses_and_comes_to_rest_on_the_ground_until_it_lives_again()
    {
        ragdoll.State = RagdollState.Dead;
        Play.Run(10);

        Assert.All(ragdoll.Bodies, body => Assert.InRange(body.CenterOfMass.Y, 0.02f, 0.6f));
        Assert.All(ragdoll.Bodies, body => Assert.True(body.Velocity.Length() < 0.01f, $"{body} {body.Velocity}"));
        Assert.True(head.Position.Y < 0.7f); // seen as well

        ragdoll.MappingWeight = 0;
        Play.Run(0.1f);
        Assert.Equal(1.42f, head.Position.Y, 0.01f); // the movement alone

        (ragdoll.MappingWeight, ragdoll.State) = (1, RagdollState.Alive);
        Play.Run(6);
        Assert.Equal(0.8f, Trunk.Y, 0.02f);
    }

    [Fact]
    public void Hard_blows_neither_tear_it_nor_press_it_into_the_ground()
    {
        for (var blow = 0; blow < 12; blow++)
        {
            ragdoll.Push(ragdoll.Bodies[blow % 6], Vector3.Transform(new Vector3(0, -150, 150), Quaternion.CreateFromAxisAngle(Vector3.UnitY, blow)));
            for (var i = 0; i < 10; i++)
            {
                Play.Run(0.05f);
                Assert.All(ragdoll.Bodies, body => Assert.True(body.CenterOfMass.Y > -0.15f && Vector3.Distance(body.Transform.Position, Trunk) < 1.2f, $"{body} {body.CenterOfMass} {Trunk}"));
            }
        }

        Play.Run(1);
        Assert.All(ragdoll.Bodies, body => Assert.True(body.CenterOfMass.Y > 0.02f));
        ragdoll.Mode = RagdollMode.Disabled;
        Play.Run(0.5f);
        Assert.Null(Physics3D.CastRay(figure.Transform.Position + new Vector3(0, 1, -5), Vector3.UnitZ));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Hidden_and_shown_elsewhere_it_stands_there()
    {
        figure.Active = false;
        figure.Transform.Position = new Vector3(5, 0, 0);
        figure.Active = true;
        Play.RunFrames();
        Assert.Equal(5, head.Position.X, 0.05f);
        Play.Run(1);
        Assert.Equal(0, falls);
        Assert.Equal(5, Trunk.X, 0.02f);
    }

    [Theory]
    [InlineData(RagdollState.Alive, 0)]
    [InlineData(RagdollState.Alive, 5)]
    [InlineData(RagdollState.Dead, 0)]
    [InlineData(RagdollState.Dead, 5)]
    public void Hidden_while_it_lies_it_lies_there_when_it_is_shown_again(RagdollState state, float x)
    {
        ragdoll.Rest = 3;
        ragdoll.Fall();
        ragdoll.State = state;
        Play.Run(2);
        var lies = head.Position;
        figure.Active = false;
        Play.RunFrames();
        figure.Transform.Position += new Vector3(x, 0, 0);
        figure.Active = true;
        for (var i = 0; i < 30; i++)
        {
            Play.RunFrames();
            Assert.True(Vector3.Distance(lies + new Vector3(x, 0, 0), head.Position) < 0.1f, $"{i} {lies} {head.Position}");
        }

        Play.Run(6);
        Assert.Equal(state == RagdollState.Dead, head.Position.Y < 0.7f);
    }

    [Fact]
    public void Switched_off_it_leaves_the_figure_to_its_movement()
    {
        ragdoll.Fall();
        Play.Run(2);
        Assert.True(head.Position.Y < 0.7f);
        ragdoll.Enabled = false;
        Play.RunFrames();
        Assert.Equal(1.42f, head.Position.Y, 0.01f);
    }

    [Fact]
    public void It_can_fall_at_once_and_outlive_its_scene()
    {
        var other = Scene.Create(figure, new Vector3(5, 0, 0), Quaternion.Identity).Get<Ragdoll>();
        other.Fall();
        Assert.True(other.IsDown);

        Write("next.template", """{ "children": [{ "name": "Next" }] }""");
        Scene.Files.Add("next.template");
        Scene.Keep(figure);
        Scene.Load("next");
        Play.Run(1);
        Assert.Equal(0.8f, Trunk.Y, 0.1f); // without any ground
        Assert.Empty(Play.Errors);
    }

    private static SceneObject AddPart(string name, SceneObject on, Vector3 place, Vector3 size, Vector3 center)
    {
        var part = Scene.Create(name, on);
        part.Transform.LocalPosition = place;
        var mesh = new Mesh();
        mesh.Vertices.AddRange([center - (size / 2), center + (size / 2), center]);
        mesh.Triangles.AddRange([0, 1, 2]);
        mesh.Apply();
        part.Add<MeshRenderer>().Mesh = mesh;
        return part;
    }
}
