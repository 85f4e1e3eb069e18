using System.Numerics;

namespace Engine.Tests;

public sealed class RopeTests : Physics3DTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(100)]
    public void A_load_hangs_still_on_a_rope_that_hardly_stretches(float mass)
    {
        var load = AddBox("Load", 3, 5);
        load.Get<Body3D>().Mass = mass;
        load.Get<Body3D>().LinearDrag = load.Get<Body3D>().AngularDrag = 0.5f;
        var rope = AddRope(Vector3.Zero, (new Vector3(0, 9, 0), null), (new Vector3(0, 0.5f, 0), load));
        rope.Length = 5;
        Play.Run(20);
        Assert.InRange(rope.PresentLength, 4.9f, 5.06f);
        AssertNear(new Vector3(0, 3.5f, 0), load.Transform.Position, 0.15f);
        AssertNear(load.Transform.PointToWorld(new Vector3(0, 0.5f, 0)), rope.Positions[^1], 0.01f);
        var before = load.Transform.Position;
        Play.RunFrames();
        Assert.InRange(Vector3.Distance(before, load.Transform.Position), 0, 0.005f);
    }

    [Fact]
    public void A_rope_lies_on_things_without_flickering_and_tells_what_it_touches()
    {
        AddBall("Ball", 2, 3, 0, null).Transform.LocalScale = new Vector3(2);
        var beam = AddBox("Beam", 5, 3, 0, null);
        beam.Transform.LocalScale = new Vector3(1, 1, 4);
        var zone = AddBox("Zone", 3.5f, 3.4f, 0, null);
        zone.Get<BoxCollider3D>().IsTrigger = true;
        AddBox("Ghost", 4, 3.5f, 0, null).Layer = 14;
        Layers.Collisions3D[0, 14] = false;
        var rope = AddRope(Vector3.Zero, (new Vector3(0, 2, 0), null), (new Vector3(7, 2, 0), null));
        rope.Path = [new(0, 2, 0), new(2, 4.2f, 0), new(5, 4.2f, 0), new(7, 2, 0)];
        rope.Length = 9;
        var told = new List<string>();
        rope.TouchBegun += collider => told.Add("+" + collider.Object.Name);
        rope.TouchEnded += collider => told.Add("-" + collider.Object.Name);
        Play.Run(10);
        told.Clear();
        Play.Run(10);
        Assert.Empty(told);

        var touched = new HashSet<string>();
        foreach (var contact in rope.Get<RopeSolver>().Contacts)
            if (contact.Distance < 0.01f)
                touched.Add(contact.Collider.Object.Name);
        Assert.Superset(new HashSet<string> { "Ball", "Beam" }, touched);
        Assert.DoesNotContain("Ghost", touched);
        foreach (var point in rope.Positions)
            Assert.InRange(Vector3.Distance(point, new Vector3(2, 3, 0)), 1.03f, 10);

        beam.Active = false;
        Play.Run(1);
        Assert.Contains("-Beam", told);
    }

    [Fact]
    public void A_body_on_ropes_that_cannot_all_reach_hangs_between_them()
    {
        var load = AddBox("Load", 0, 5);
        var solver = Scene.Create("Solver");
        solver.Add<RopeSolver>();
        foreach (var corner in (Vector2[])[new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)])
            AddRope(Vector3.Zero, solver, (new Vector3(corner.X * 3, 5 + (corner.Y * 3), 0), null), (new Vector3(corner / 2, 0), load)).Length = 2;
        Play.Run(5);
        AssertNear(new Vector3(0, 5, 0), load.Transform.Position, 0.2f);
        Assert.InRange(load.Get<Body3D>().Velocity.Length(), 0, 0.1f);
    }

    [Theory]
    [InlineData(0.1f, 0)]
    [InlineData(10, 0)]
    [InlineData(10, 0.0003f)]
    public void A_load_rests_where_its_rope_cannot_get_as_short_as_it_is_to_be(float mass, float compliance)
    {
        AddFloor();
        AddBox("Beam", 0, 5, 0, null).Transform.LocalScale = new Vector3(4, 1, 4);
        var (lifted, left, right) = (AddBox("Lifted", 0, 0.5f), AddBox("Left", 4, 0.5f), AddBox("Right", 8, 0.5f));
        lifted.Get<Body3D>().Mass = left.Get<Body3D>().Mass = mass;
        var winch = AddRope(Vector3.Zero, (new Vector3(0, 7, 0), null), (new Vector3(0, 0.5f, 0), lifted));
        var tie = AddRope(Vector3.Zero, (Vector3.Zero, left), (Vector3.Zero, right));
        (winch.Object.Layer, winch.Compliance, tie.Compliance) = (14, compliance, compliance);
        Layers.Collisions3D[0, 14] = false;
        Play.RunFrames(2);
        tie.Length = 0.5f;
        for (var i = 0; i < 300; i++)
        {
            winch.Length -= 0.03f;
            Play.RunFrames();
        }

        Play.Run(2);
        AssertNear(new Vector3(0, 4, 0), lifted.Transform.Position, 0.05f);
        Assert.Equal(1, Vector3.Distance(left.Transform.Position, right.Transform.Position), 0.05f);
        foreach (var load in (SceneObject[])[lifted, left, right])
            Assert.InRange(load.Get<Body3D>().Velocity.Length(), 0, 0.01f);
    }

    [Fact]
    public void A_rope_tears_when_its_load_cannot_come()
    {
        AddBox("Beam", 0, 5, 0, null).Transform.LocalScale = new Vector3(4, 1, 4);
        var winch = AddRope(Vector3.Zero, (new Vector3(0, 7, 0), null), (new Vector3(0, 0.5f, 0), AddBox("Load", 0, 0.5f)));
        (winch.Object.Layer, winch.Tears, winch.TearForce) = (14, true, 500);
        Layers.Collisions3D[0, 14] = false;
        Play.Run(1);
        Assert.False(winch.IsTorn);
        for (var i = 0; i < 200; i++)
        {
            winch.Length -= 0.03f;
            Play.RunFrames();
        }

        Assert.True(winch.IsTorn);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(10)]
    public void A_load_falls_like_others_until_its_rope_is_taut(float mass)
    {
        var (load, other) = (AddBall("Load", 0, 0), AddBall("Other", 5, 0));
        load.Get<Body3D>().Mass = mass;
        AddRope(Vector3.Zero, (Vector3.Zero, null), (Vector3.Zero, load)).Path = [Vector3.Zero, new(0, -5, 0), new(0.5f, -5, 0), Vector3.Zero];
        Play.Run(0.9f);
        Assert.Equal(other.Transform.Position.Y, load.Transform.Position.Y, 0.2f);
        Play.Run(3);
        Assert.InRange(load.Transform.Position.Length(), 9, 10.8f);
    }

    [Fact]
    public void Ropes_push_boxes_unless_told_not_to()
    {
        Physics3D.Gravity = Vector3.Zero;
        var (light, firm) = (AddBox("Light", 0, 0), AddBox("Firm", 3, 0));
        firm.Get<Body3D>().PushedByRopes = false;
        var left = Scene.Create("Left").Transform;
        var right = Scene.Create("Right").Transform;
        var rope = AddRope(Vector3.Zero, (Vector3.Zero, left.Object), (Vector3.Zero, right.Object));
        rope.Get<RopeSolver>().Gravity = Vector3.Zero;
        (left.Position, right.Position) = (new Vector3(-2, 1, 0), new Vector3(5, 1, 0));
        for (var i = 0; i < 120; i++)
        {
            left.Position -= new Vector3(0, 0.02f, 0);
            right.Position -= new Vector3(0, 0.02f, 0);
            Play.RunFrames();
        }

        Assert.InRange(light.Transform.Position.Y, -5, -0.3f);
        Assert.Equal(0, firm.Transform.Position.Y, 0.001f);
    }

    [Fact]
    public void Ropes_change_their_length_and_keep_their_shape()
    {
        var rope = AddRope(new Vector3(0, 10, 0), (new Vector3(0, 10, 0), null));
        rope.Length = 1;
        Play.Run(1);
        Assert.Equal(11, rope.Count);
        for (var i = 0; i < 100; i++)
        {
            rope.Length += 0.04f;
            Play.RunFrames();
        }

        Play.Run(3);
        Assert.InRange(rope.Count, 33, 76);
        Assert.Equal(5, rope.PresentLength, 0.05f);
        Assert.Equal(5, rope.Positions[^1].Y, 0.1f);
        Assert.Equal(1, Vector3.Dot(Vector3.Transform(Vector3.UnitZ, rope.Orientations[5]), -Vector3.UnitY), 0.01f);

        rope.Velocities.Fill(new Vector3(3, 0, 0));
        Play.RunFrames(2);
        Assert.InRange(rope.Positions[^1].X, 0.03f, 1);
        rope.Length = 0.05f;
        Play.Run(1);
        Assert.Equal(0.05f, rope.PresentLength, 0.01f);
    }

    [Fact]
    public void A_rope_tears_when_it_bears_too_much()
    {
        var load = AddBox("Load", 0, 5);
        load.Get<Body3D>().Mass = 10;
        var rope = AddRope(Vector3.Zero, (new Vector3(0, 9, 0), null), (new Vector3(0, 0.5f, 0), load));
        (rope.Tears, rope.TearForce) = (true, 200);
        Play.Run(3);
        Assert.False(rope.IsTorn);

        var torn = 0;
        rope.Torn += _ => torn++;
        load.Get<Body3D>().Mass = 30;
        Play.Run(1);
        Assert.Equal(1, torn);
        Assert.True(rope.IsTorn);
        Assert.InRange(load.Transform.Position.Y, -5, 3);
        rope.Lay();
        Assert.False(rope.IsTorn);
    }

    [Fact]
    public void A_rope_hangs_on_when_what_moved_it_is_gone()
    {
        var level = Scene.Create("Level");
        level.Add<RopeSolver>();
        var rope = AddRope(Vector3.Zero, level, (new Vector3(0, 9, 0), null));
        Play.RunFrames(5);
        rope.Object.SetParent(null);
        level.Destroy();
        Play.RunFrames(5);
        rope.Get<RopeAttachment>().Destroy();
        Play.Run(1);
        Assert.InRange(rope.Positions[0].Y, -10, 6);

        rope.Get<RopeSolver>().Destroy();
        var before = rope.Positions[0].Y;
        Play.Run(0.5f);
        Assert.InRange(rope.Positions[0].Y, -20, before - 1);
    }

    [Fact]
    public void A_listener_that_fails_keeps_no_other_from_hearing_of_its_rope()
    {
        var told = 0;
        foreach (var x in (float[])[0, 5, 10])
        {
            AddRope(new Vector3(x, 0, 0), (new Vector3(x, 5, 0), null)).Get<RopeSolver>().Stepped += _ =>
            {
                told++;
                throw new InvalidOperationException("failed");
            };
        }

        Play.RunFrames(6);
        Assert.Equal((Play.Errors.Count, 0), (told, told % 3));
        Assert.True(told > 0);
    }

    [Fact]
    public void A_rope_that_is_laid_anew_as_it_tears_stays_whole()
    {
        var load = AddBox("Load", 0, 5);
        load.Get<Body3D>().Mass = 1000;
        var rope = AddRope(Vector3.Zero, (new Vector3(0, 9, 0), null), (Vector3.Zero, load));
        (rope.Tears, rope.TearForce, rope.TearsPerStep) = (true, 50, 3);
        var tears = 0;
        rope.Torn += _ =>
        {
            tears++;
            load.Active = false;
            rope.Lay();
        };
        Play.Run(2);
        Assert.Equal((1, false), (tears, rope.IsTorn));
    }

    [Fact]
    public void Equal_runs_end_bit_equal_and_quiet_ropes_leave_no_garbage()
    {
        Assert.Equal(Drape(), Drape());

        static List<Vector3> Drape()
        {
            using var play = new PlayedGame();
            for (var i = 0; i < 40; i++)
                AddBox("Box", i % 8, 0, i / 8, i % 2 == 0 ? null : BodyType.Kinematic).Transform.LocalScale = new Vector3(0.6f);
            var solver = Scene.Create("Solver");
            solver.Add<RopeSolver>();
            var ropes = new List<ParticleRope>();
            for (var i = 0; i < 8; i++)
            {
                var rope = AddRope(Vector3.Zero, solver, (new Vector3(0, 1, i * 0.5f), null));
                (rope.Path, rope.Length, rope.Spacing) = ([new(0, 1, i * 0.5f), new(7, 1, i * 0.5f)], 8, 8 / 59f);
                rope.Add<RopeRenderer>();
                ropes.Add(rope);
            }

            play.Run(4);
            Assert.All(ropes, rope => Assert.Equal(60, rope.Count));
            var ends = ropes.ConvertAll(rope => rope.Positions[^1]);
            Assert.Equal(0, play.BytesOfFrames(10));
            return ends;
        }
    }

    [Theory]
    [InlineData(0.3f)]
    [InlineData(1)]
    public void A_rope_that_is_wound_up_stays_around_a_post(float width)
    {
        AddFloor().Transform.Position -= new Vector3(0, 0.3f, 0);
        var post = AddBox("Post", 0, 0, 0, null);
        post.Transform.LocalScale = new Vector3(width, 5, width);
        var rope = AddRope(Vector3.Zero, (new Vector3(-0.3f, 0, -4), null), (new Vector3(0.3f, 0, -4), null));
        rope.Path = [new(-0.3f, 0, -4), new(-1, 0, 0), new(0, 0, 1), new(1, 0, 0), new(0.3f, 0, -4)];
        Play.RunFrames();
        for (var i = 0; i < 200; i++)
        {
            if (rope.PresentLength < rope.Length * 1.15f)
                rope.Length -= 0.03f;
            Play.RunFrames();
        }

        Assert.InRange(rope.PresentLength, rope.Length * 1.1f, rope.Length * 1.3f);
        Assert.Contains(rope.Positions.ToArray(), point => point.Z > width / 2);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(20)]
    public void Ropes_hang_on_each_other_if_they_are_to(float speed)
    {
        var solver = Scene.Create("Solver");
        solver.Add<RopeSolver>().RopesCollide = true;
        var line = AddRope(Vector3.Zero, solver, (new Vector3(-2, 0, 0), null), (new Vector3(2, 0, 0), null));
        var ends = Scene.Create("Ends").Transform;
        var loop = AddRope(Vector3.Zero, solver, (new Vector3(0, -0.5f, -0.6f), ends.Object), (new Vector3(0, -0.5f, 0.6f), ends.Object));
        loop.Path = [new(0, -0.5f, -0.6f), new(0, 0.6f, -0.3f), new(0, 0.6f, 0.3f), new(0, -0.5f, 0.6f)];
        Play.Run(1);
        for (; ends.Position.Y > -0.6f; Play.RunFrames())
            ends.Position -= new Vector3(0, MathF.Min(speed * 0.02f, 0.61f + ends.Position.Y), 0);
        Play.Run(2);
        var height = line.Positions[line.Count / 2].Y;
        Assert.InRange(height, -0.5f, 0);
        Assert.InRange(loop.Positions[loop.Count / 2].Y, height + 0.05f, height + 0.2f);
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(5)]
    public void A_load_hangs_on_a_rope_that_hangs_on_a_rope(float mass)
    {
        var solver = Scene.Create("Solver");
        solver.Add<RopeSolver>().RopesCollide = true;
        AddRope(new Vector3(0, 3, 0), solver, (new Vector3(-3, 3, 0), null), (new Vector3(3, 3, 0), null));
        var load = AddBox("Load", 0, 0);
        load.Get<Body3D>().Mass = mass;
        var loop = AddRope(Vector3.Zero, solver, (new Vector3(0, 0.5f, -0.5f), load), (new Vector3(0, 0.5f, 0.5f), load));
        loop.Path = [new(0, 0.5f, -0.5f), new(0, 3.3f, -0.3f), new(0, 3.3f, 0.3f), new(0, 0.5f, 0.5f)];
        loop.FindAll<RopeAttachment>().ForEach(static attachment => attachment.Pulls = true);
        Play.Run(10);
        Assert.InRange(load.Transform.Position.Y, -2.5f, 0.5f);
    }

    private static ParticleRope AddRope(Vector3 place, params ReadOnlySpan<(Vector3 Offset, SceneObject? Target)> ends) => AddRope(place, null, ends);

    /// <summary>Ends without a target hang on points of the world. Those with one pull on it.</summary>
    private static ParticleRope AddRope(Vector3 place, SceneObject? parent, params ReadOnlySpan<(Vector3 Offset, SceneObject? Target)> ends)
    {
        var made = parent != null ? Scene.Create("Rope", parent) : Scene.Create("Rope");
        made.Transform.Position = place;
        var rope = made.Add<ParticleRope>();
        for (var i = 0; i < ends.Length; i++)
        {
            var attachment = made.Add<RopeAttachment>();
            attachment.Target = (ends[i].Target != null ? ends[i].Target! : Scene.Create("Nail")).Transform;
            (attachment.Offset, attachment.Place, attachment.Pulls) = (ends[i].Offset, i, true);
        }

        return rope;
    }
}
