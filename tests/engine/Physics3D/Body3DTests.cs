using System.Numerics;

namespace Engine.Tests;

public sealed class Body3DTests : Physics3DTest
{
    [Fact]
    public void Bodies_collide_at_the_size_of_their_objects()
    {
        AddFloor();
        var big = AddBox("Big", 0, 5);
        big.Transform.LocalScale = new Vector3(-2, 3, 2);
        var ball = AddBall("Ball", 5, 5);
        ball.Transform.LocalScale = new Vector3(2);
        var lying = Add<CapsuleCollider3D>("Lying", new Vector3(-5, 5, 0), BodyType.Dynamic);
        lying.Get<CapsuleCollider3D>().Axis = Axis3D.Z;
        lying.Transform.LocalScale = new Vector3(1, 1, 2);
        var standing = AddBox("Standing", -10, 3); // its origin is at its foot
        standing.Get<BoxCollider3D>().Offset = new Vector3(0, 0.5f, 0);
        Play.Run(3);
        Assert.Equal(1.5f, big.Transform.Position.Y, 0.03f);
        Assert.Equal(1, ball.Transform.Position.Y, 0.03f);
        Assert.Equal(0.5f, lying.Transform.Position.Y, 0.03f);
        Assert.Equal(4, lying.Get<CapsuleCollider3D>().Bounds.Size.Z, 0.1f);
        AssertNear(new Vector3(-10, 0, 0), standing.Transform.Position, 0.03f);
        AssertNear(new Vector3(-10, 0.5f, 0), standing.Get<Body3D>().CenterOfMass, 0.03f);

        big.Transform.LocalScale = new Vector3(2, 1, 2);
        Play.Run(2);
        Assert.Equal(0.5f, big.Transform.Position.Y, 0.03f);
    }

    [Fact]
    public void A_body_may_go_while_its_object_moves()
    {
        var box = AddBox("Box", 0, 5);
        Play.Run(0.1f);
        box.Transform.Position = new Vector3(3, 5, 0);
        box.Get<Body3D>().DestroyNow();
        Assert.Equal(box, Physics3D.CastRay(new Vector3(3, 9, 0), -Vector3.UnitY)?.Collider.Object);
        Play.Run(1);
        Assert.Equal(5, box.Transform.Position.Y);
    }

    [Fact]
    public void Types_are_switched_live_and_the_mass_stays()
    {
        var floor = AddFloor();
        var box = AddBox("Box", 0, 0.5f);
        var body = box.Get<Body3D>();
        body.Mass = 7;
        Play.Run(2);
        Assert.False(body.IsAwake);

        body.Type = BodyType.Static;
        floor.Active = false;
        Play.Run(1);
        Assert.Equal(0.5f, box.Transform.Position.Y, 0.02f);

        body.Type = BodyType.Dynamic;
        body.AddImpulse(new Vector3(14, 0, 0));
        Assert.Equal(2, body.Velocity.X, 0.001f);
        Play.Run(1);
        Assert.Equal(-4.4f, box.Transform.Position.Y, 0.3f);

        floor.Active = true;
        floor.Transform.Position = new Vector3(0, -6.5f, 0);
        body.Collides = false;
        body.Velocity = Vector3.Zero;
        Play.Run(1);
        Assert.InRange(box.Transform.Position.Y, -12, -8);

        body.Collides = true;
        box.Transform.Position = new Vector3(0, -4.4f, 0);
        body.Simulated = false;
        Play.Run(1);
        Assert.Equal(-4.4f, box.Transform.Position.Y, 0.3f);
        Assert.Null(Physics3D.CastRay(box.Transform.Position + new Vector3(0, 5, 0), -Vector3.UnitY, 5.5f));
    }

    [Fact]
    public void Sleepers_fall_when_their_floor_moves_away()
    {
        var floor = AddFloor();
        var box = AddBox("Box", 0, 0.5f);
        Play.Run(2);
        Assert.False(box.Get<Body3D>().IsAwake);
        floor.Transform.Position = new Vector3(100, 0, 0);
        Play.Run(1);
        Assert.InRange(box.Transform.Position.Y, -6, -3);
    }

    [Fact]
    public void Forces_turn_drag_and_gravity_work_on_each_body()
    {
        var plain = AddBox("Plain", 0, 0).Get<Body3D>();
        var rising = AddBox("Rising", 5, 0).Get<Body3D>();
        rising.GravityScale = -0.5f;
        var pushed = AddBox("Pushed", 10, 0).Get<Body3D>();
        pushed.GravityScale = 0;
        pushed.Mass = 2;
        var turned = AddBox("Turned", 15, 0).Get<Body3D>();
        turned.GravityScale = turned.AngularDrag = 0;
        turned.AddImpulse(new Vector3(0, 1, 0), new Vector3(15.5f, 0, 0));
        var slow = AddBox("Slow", 20, 0).Get<Body3D>();
        slow.GravityScale = 0;
        slow.LinearDrag = 1;
        slow.Velocity = new Vector3(0, 0, 1);
        slow.LargestAngularVelocity = 90;
        slow.AngularVelocity = new Vector3(500, 0, 0);
        var held = Scene.Create(Template("""{ "Transform": { "LocalPosition": [25, 0, 0] }, "BoxCollider3D": {}, "Body3D": { "Frozen": "Y, TurnX, TurnZ" } }""")).Get<Body3D>();
        held.Velocity = new Vector3(1, 0, 0);
        held.AddImpulse(new Vector3(0, 0, 1), new Vector3(25, 0.5f, 0));
        Assert.Equal(84, (int)held.Frozen);
        for (var i = 0; i < 50; i++)
        {
            pushed.AddForce(new Vector3(4, 0, 0));
            Physics3D.Step(0.02f);
        }

        Assert.Equal(-9.81f, plain.Velocity.Y, 0.01f);
        Assert.Equal(9.81f / 2, rising.Velocity.Y, 0.01f);
        Assert.Equal(2, pushed.Velocity.X, 0.01f);
        Assert.Equal(1, turned.Velocity.Y, 0.01f);
        Assert.Equal(3 * 180 / MathF.PI, turned.AngularVelocity.Z, 2f); // a cube of 1 has a sixth of its mass as inertia
        Assert.Equal(MathF.Exp(-1), slow.Velocity.Z, 0.01f);
        Assert.InRange(slow.AngularVelocity.X, 80, 90);
        AssertNear(new Vector3(26, 0, 1), held.Transform.Position, 0.03f);
        AssertNear(Vector3.Zero, held.Transform.LocalAngles, 0.01f);
    }

    [Fact]
    public void Moves_push_others_and_explosions_throw_them()
    {
        Physics3D.Gravity = Vector3.Zero;
        var pusher = AddBox("Pusher", 0, 0, 0, BodyType.Kinematic);
        pusher.Get<BoxCollider3D>().Offset = new Vector3(0.2f, 0, 0);
        var box = AddBox("Box", 1.5f, 0);
        for (var i = 1; i <= 50; i++)
        {
            pusher.Get<Body3D>().MoveTo(new Vector3(i * 0.02f, 0, 0));
            pusher.Get<Body3D>().TurnTo(Euler.ToRotation(new Vector3(i, 0, 0)));
            Physics3D.Step(0.02f);
        }

        AssertNear(new Vector3(1, 0, 0), pusher.Transform.Position, 0.001f);
        Assert.Equal(50, pusher.Transform.Angles.X, 0.1f);
        Assert.Equal(Vector3.Zero, pusher.Get<Body3D>().Velocity);
        Assert.InRange(box.Transform.Position.X, 2.1f, 4);

        var near = AddBox("Near", 10, 10);
        var far = AddBox("Far", 10, 20);
        foreach (var body in (Body3D[])[near.Get<Body3D>(), far.Get<Body3D>()])
            body.AddExplosion(100, new Vector3(10, 8, 0), 3);
        Physics3D.Step(0.02f);
        AssertNear(new Vector3(0, 1, 0), near.Get<Body3D>().Velocity);
        Assert.Equal(Vector3.Zero, far.Get<Body3D>().Velocity);
    }

    [Fact]
    public void Layers_and_pairs_pass_through_each_other_from_one_step_to_the_next()
    {
        var floor = AddFloor();
        var byLayer = AddBox("Layer", 0, 0.5f);
        var byPair = AddBox("Pair", 3, 0.5f);
        var byChange = AddBox("Change", 6, 0.5f);
        floor.Layer = 12;
        Layers.Collisions3D[12, 13] = false;
        Layers.Collisions2D[0, 12] = false; // is another matter
        Play.Run(2);
        byChange.Layer = 13;
        Physics3D.Ignore(floor.Get<BoxCollider3D>(), byPair.Get<BoxCollider3D>());
        Play.Run(1);
        Assert.Equal(0.5f, byLayer.Transform.Position.Y, 0.02f);
        Assert.InRange(byPair.Transform.Position.Y, -6, -3);
        Assert.InRange(byChange.Transform.Position.Y, -6, -3);

        Layers.Collisions3D[0, 12] = false;
        Play.Run(1);
        Assert.InRange(byLayer.Transform.Position.Y, -6, -3);
    }

    [Fact]
    public void Surfaces_belong_to_colliders()
    {
        AddFloor().Get<BoxCollider3D>().Material = new SurfaceMaterial { Friction = 1 };
        var (icy, rough, bouncing) = (AddBox("Icy", 0, 0.5f), AddBox("Rough", 0, 0.5f, 5), AddBall("Bouncing", 0, 2.5f, 10));
        icy.Get<BoxCollider3D>().Material = new SurfaceMaterial { Friction = 0 };
        rough.Get<BoxCollider3D>().Material = new SurfaceMaterial { Friction = 1 };
        bouncing.Get<SphereCollider3D>().Material = new SurfaceMaterial { Bounciness = 1 };
        icy.Get<Body3D>().Velocity = rough.Get<Body3D>().Velocity = new Vector3(3, 0, 0);
        Play.Run(1.28f); // down and up again
        Assert.Equal(3.8f, icy.Transform.Position.X, 0.3f);
        Assert.Equal(0.46f, rough.Transform.Position.X, 0.15f);
        Assert.Equal(2.5f, bouncing.Transform.Position.Y, 0.25f);
    }

    [Fact]
    public void Fast_ones_stop_at_thin_walls_if_they_are_continuous()
    {
        Physics3D.Gravity = Vector3.Zero;
        var shot = AddBall("Shot", 0, 0).Get<Body3D>();
        shot.Continuous = true;
        shot.Velocity = new Vector3(200, 0, 0);
        AddBox("Wall", 30, 0, 0, null).Transform.LocalScale = new Vector3(0.1f, 4, 4);
        Play.Run(0.5f);
        Assert.InRange(shot.Transform.Position.X, 0, 30);
    }

    [Fact]
    public void A_ground_that_changes_in_each_frame_swallows_what_is_over_its_hole()
    {
        var ground = Scene.Create("Ground");
        var mesh = new Mesh();
        Dig(mesh, hole: -100);
        ground.Add<MeshCollider3D>().Mesh = mesh;
        var boxes = new List<SceneObject>();
        for (var i = 0; i < 5; i++)
            boxes.Add(AddBox("Box" + i, (i * 4) - 8, 0.5f));
        Play.Run(2);
        Assert.All(boxes, box => Assert.Equal(0.5f, box.Transform.Position.Y, 0.03f));

        for (var i = 0; i < 120; i++)
        {
            Dig(mesh, hole: -12 + (i / 10f)); // passes the first two
            Play.RunFrames();
        }

        Assert.All(boxes[..2], box => Assert.InRange(box.Transform.Position.Y, -50, -1));
        Assert.All(boxes[3..], box => Assert.Equal(0.5f, box.Transform.Position.Y, 0.03f));
        Assert.Empty(Play.Errors);

        static void Dig(Mesh mesh, float hole)
        {
            mesh.Clear();
            for (var i = 0; i <= 40; i++)
                for (var j = 0; j <= 40; j++)
                    mesh.Vertices.Add(new Vector3(i - 20, 0, j - 20) * 0.6f);
            for (var i = 0; i < 40; i++)
            {
                for (var j = 0; j < 40; j++)
                {
                    var corner = (i * 41) + j;
                    if (Vector3.Distance(mesh.Vertices[corner], new Vector3(hole, 0, 0)) > 2)
                        mesh.Triangles.AddRange([corner, corner + 1, corner + 42, corner, corner + 42, corner + 41]);
                }
            }

            mesh.Apply();
        }
    }

    [Fact]
    public void Meshes_that_can_be_pushed_are_solid()
    {
        AddFloor();
        var mesh = new Mesh();
        mesh.Vertices.AddRange([new(0, 0, 0), new(2, 0, 0), new(2, 0, 2), new(0, 0, 2), new(0, 1, 0), new(2, 1, 0), new(2, 1, 2), new(0, 1, 2)]);
        mesh.Triangles.AddRange([4, 6, 5, 4, 7, 6]); // only the top
        mesh.Apply();
        var block = Add<MeshCollider3D>("Block", new Vector3(0, 3, 0), BodyType.Dynamic);
        block.Get<MeshCollider3D>().Mesh = mesh;
        Play.Run(2);
        AssertNear(Vector3.Zero, block.Transform.Position, 0.05f);
        AssertNear(new Vector3(1, 0.5f, 1), block.Get<Body3D>().CenterOfMass, 0.05f);

        block.Get<Body3D>().Type = BodyType.Static;
        var ball = AddBall("Ball", 1, 3, 1); // on the seam of two triangles
        Play.Run(2);
        Assert.Equal(1.5f, ball.Transform.Position.Y, 0.05f);
    }

    [Fact]
    public void Without_steps_nothing_moves_but_colliders_follow()
    {
        Physics3D.StepsItself = false;
        var ball = AddBall("Ball", 0, 3);
        Play.Run(1);
        Assert.Equal(3, ball.Transform.Position.Y);
        ball.Transform.Position = new Vector3(10, 0, 0);
        Assert.Equal(9.5f, Physics3D.CastRay(Vector3.Zero, Vector3.UnitX)?.Distance ?? 0, 0.001f);
    }

    [Fact]
    public void Equal_runs_end_bit_equal_and_quiet_frames_leave_no_garbage()
    {
        Assert.Equal(Pile(), Pile());

        static List<Vector3> Pile()
        {
            using var play = new PlayedGame();
            AddFloor();
            var all = new List<SceneObject>();
            for (var i = 0; i < 60; i++)
                all.Add(i % 2 == 0 ? AddBox("Box", (i % 7) - 3, 1 + (i / 4f), i % 3) : AddBall("Ball", (i % 5) - 2, 1 + (i / 4f), i % 4));
            all[0].Get<BoxCollider3D>().IsTrigger = true;
            all[0].Get<Body3D>().Type = BodyType.Kinematic;
            play.Run(12);
            var places = all.ConvertAll(member => member.Transform.Position);
            Assert.Equal(0, play.BytesOfFrames(10));
            return places;
        }
    }

    [Fact]
    public void What_lands_at_the_same_time_is_told_from_the_oldest_on()
    {
        AddFloor();
        var expected = new List<string>();
        for (var i = 0; i < 30; i++)
        {
            AddBox("Box" + i, i % 6 * 2, 1, i / 6 * 2).Add<Notes>();
            expected.Add($"Box{i} touches Floor");
        }

        Play.Run(1);
        Assert.Equal(expected, Notes.Take()[..30]);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.01f)]
    [InlineData(1)]
    public void What_leans_on_a_wall_along_its_frozen_axis_is_not_thrown_aside(float wallAngle)
    {
        AddFloor();
        var wall = AddBox("Wall", 0, 1, 0.9f, null);
        wall.Transform.LocalScale = new Vector3(20, 4, 1);
        wall.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, wallAngle * MathF.PI / 180);
        var ball = AddBall("Ball", 0, 0.5f);
        var body = ball.Get<Body3D>();
        body.Frozen = Frozen.Z | Frozen.Rotation;
        Play.Run(1);
        Assert.InRange(ball.Transform.Position.Length(), 0.4f, 0.6f);
        body.Velocity = new Vector3(2, 0, 0);
        Play.RunFrames(5);
        Assert.InRange(ball.Transform.Position.X, 0.1f, 0.3f);
    }

    [Fact]
    public void Bodies_that_are_used_again_begin_at_rest()
    {
        Physics3D.Gravity = Vector3.Zero;
        var body = AddBox("Box", 0, 0).Get<Body3D>();
        body.Velocity = new Vector3(3, 0, 0);
        Play.RunFrames(2);
        body.AddForce(new Vector3(100, 0, 0));
        body.Type = BodyType.Kinematic;
        Assert.Equal(Vector3.Zero, body.Velocity);
        body.Type = BodyType.Dynamic;
        Play.RunFrames(2);
        Assert.Equal(Vector3.Zero, body.Velocity);

        var place = body.Transform.Position;
        body.Velocity = new Vector3(3, 0, 0);
        body.MoveTo(new Vector3(0, 50, 0));
        body.Object.Active = false;
        Play.RunFrames(2);
        body.Object.Active = true;
        Play.RunFrames(2);
        Assert.Equal(Vector3.Zero, body.Velocity);
        AssertNear(place, body.Transform.Position);

        body.Object.Active = false;
        body.Velocity = new Vector3(1, 0, 0);
        body.Object.Active = true;
        Assert.Equal(new Vector3(1, 0, 0), body.Velocity);
    }

    [Fact]
    public void Sleepers_sleep_on_while_others_get_new_parents()
    {
        AddFloor();
        var sleeper = AddBox("Sleeper", 0, 0.5f).Get<Body3D>();
        var child = AddBox("Child", 5, 0.5f, 0, null);
        var parent = AddBox("Parent", 5, 5, 0, BodyType.Kinematic);
        Play.Run(2);
        child.SetParent(parent);
        Play.RunFrames(2);
        Assert.False(sleeper.IsAwake);
        Assert.Equal(parent.Get<Body3D>(), child.Get<Collider3D>().Body);
        child.SetParent(null);
        Play.RunFrames(2);
        Assert.False(sleeper.IsAwake);
        Assert.Null(child.Get<Collider3D>().Body);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_turned_by_code_turns_about_its_own_point(bool toAngle)
    {
        var mace = AddBall("Mace", 0, 5);
        mace.Get<SphereCollider3D>().Offset = new Vector3(0, -3, 0);
        var body = mace.Get<Body3D>();
        Play.RunFrames();
        body.Type = BodyType.Kinematic;
        var place = mace.Transform.Position;
        if (!toAngle)
            body.AngularVelocity = new Vector3(0, 0, 90);
        for (var i = 1; i <= 50; i++)
        {
            if (toAngle)
                body.TurnTo(Euler.ToRotation(new Vector3(0, 0, i * 1.8f)));
            Physics3D.Step(0.02f);
        }

        AssertNear(place, mace.Transform.Position);
        AssertNear(place + new Vector3(3, 0, 0), mace.Get<Collider3D>().Bounds.Center);
    }
}
