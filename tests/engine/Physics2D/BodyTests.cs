using System.Numerics;

namespace Engine.Tests;

public sealed class BodyTests : Physics2DTest
{
    [Fact]
    public void Bodies_collide_at_the_size_of_their_objects()
    {
        AddFloor();
        var big = AddBox("Big", 0, 5);
        big.Transform.LocalScale = new Vector3(-2, 3, 1);
        var ball = AddBall("Ball", 5, 5);
        ball.Transform.LocalScale = new Vector3(2);
        var outline = Scene.Create("Outline");
        outline.Transform.Position = new Vector3(-5, 5, 0);
        outline.Transform.LocalScale = new Vector3(-1, 1, 1);
        outline.Add<PolygonCollider2D>().Points = [new(0, -1), new(3, -1), new(3, 1), new(2, 0), new(0, 0)]; // reaches to the left
        outline.Add<Body2D>().FreezeRotation = true;
        Play.Run(3);
        Assert.Equal(1.5f, big.Transform.Position.Y, 0.03f);
        Assert.Equal(1, ball.Transform.Position.Y, 0.03f);
        Assert.Equal(1, outline.Transform.Position.Y, 0.03f);
        Assert.Equal(-8, outline.Get<PolygonCollider2D>().Bounds.X, 0.03f);

        big.Transform.LocalScale = new Vector3(2, 1, 1);
        Play.Run(2);
        Assert.Equal(0.5f, big.Transform.Position.Y, 0.03f);
    }

    /// <summary>Drawn outlines fall into parts, some of which are hardly more than a line.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_part_without_area_keeps_nothing_from_falling(bool isTrigger)
    {
        var sliver = AddBox("Sliver", 0, 5);
        var outline = sliver.Add<PolygonCollider2D>();
        (outline.Points, outline.IsTrigger) = ([new(0.35877848f, 0.54329014f), new(0.34410042f, 0.15485191f), new(0.32942235f, -0.23358631f)], isTrigger);
        Play.Run(0.5f);
        Assert.Equal(3.7f, sliver.Transform.Position.Y, 0.2f);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Types_are_switched_live_and_the_mass_stays()
    {
        var floor = AddFloor();
        var box = AddBox("Box", 0, 0.5f);
        var body = box.Get<Body2D>();
        body.Mass = 7;
        Play.Run(2);
        Assert.False(body.IsAwake);

        body.Type = BodyType.Static;
        floor.Active = false;
        Play.Run(1);
        Assert.Equal(0.5f, box.Transform.Position.Y, 0.02f);

        body.Type = BodyType.Dynamic;
        body.AddImpulse(new Vector2(14, 0));
        Assert.Equal(2, body.Velocity.X, 0.001f);
        Play.Run(1);
        Assert.Equal(-4.4f, box.Transform.Position.Y, 0.3f);

        body.Simulated = false;
        Play.Run(1);
        Assert.Equal(-4.4f, box.Transform.Position.Y, 0.3f);
        Assert.Null(Physics2D.FindAt(new Vector2(box.Transform.Position.X, box.Transform.Position.Y)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10000)]
    public void A_body_bears_others_on_a_part_however_far_that_is(float away)
    {
        AddFloor();
        var body = Scene.Create("Body");
        body.Transform.Position = new Vector3(-away, 0, 0);
        body.Add<Body2D>();
        var part = AddBox("Part", 0, 1, null);
        part.SetParent(body);
        var other = AddBall("Other", 0.2f, 3);
        Play.Run(2);
        Assert.InRange(part.Transform.Position.Y, 0.3f, 1.5f);
        Assert.InRange(other.Transform.Position.Y, 0.3f, 3);
    }

    [Fact]
    public void A_body_without_parts_keeps_its_mass_when_it_may_no_longer_turn()
    {
        var body = Scene.Create("Body").Add<Body2D>();
        body.Mass = 5;
        body.FreezeRotation = true;
        body.AddImpulse(new Vector2(10, 0));
        Assert.Equal(2, body.Velocity.X, 0.001f);
    }

    [Fact]
    public void Sleepers_fall_when_their_floor_moves_away()
    {
        var floor = AddFloor();
        var box = AddBox("Box", 0, 0.5f);
        Play.Run(2);
        Assert.False(box.Get<Body2D>().IsAwake);
        floor.Transform.Position = new Vector3(100, 0, 0);
        Play.Run(1);
        Assert.InRange(box.Transform.Position.Y, -6, -3);
    }

    [Fact]
    public void Forces_turn_drag_and_gravity_work_on_each_body()
    {
        var plain = AddBox("Plain", 0, 0).Get<Body2D>();
        var rising = AddBox("Rising", 5, 0).Get<Body2D>();
        rising.GravityScale = -0.5f;
        var pushed = AddBox("Pushed", 10, 0).Get<Body2D>();
        pushed.GravityScale = 0;
        pushed.Mass = 2;
        var turned = AddBox("Turned", 15, 0).Get<Body2D>();
        turned.GravityScale = turned.AngularDrag = 0;
        turned.AddImpulse(new Vector2(0, 1), new Vector2(15.5f, 0));
        var held = Scene.Create(Template("""{ "Transform": { "LocalPosition": [3, 3, 0] }, "BoxCollider2D": {}, "Body2D": { "FreezeY": true } }""")).Get<Body2D>();
        held.Transform.Position = new Vector3(20, 0, 0);
        held.Velocity = new Vector2(1, 0);
        for (var i = 0; i < 50; i++)
        {
            pushed.AddForce(new Vector2(4, 0));
            Physics2D.Step(0.02f);
        }

        Assert.Equal(-9.81f, plain.Velocity.Y, 0.01f);
        Assert.Equal(9.81f / 2, rising.Velocity.Y, 0.01f);
        Assert.Equal(2, pushed.Velocity.X, 0.01f);
        Assert.Equal(1, turned.Velocity.Y, 0.01f);
        Assert.Equal(3 * 180 / MathF.PI, turned.AngularVelocity, 1f); // a square of 1 has a sixth of its mass as inertia
        Assert.Equal(new Vector2(21, 0), new Vector2(held.Transform.Position.X, held.Transform.Position.Y), (a, b) => Vector2.Distance(a, b) < 0.02f);
    }

    [Fact]
    public void Moves_push_others_and_teleports_do_not()
    {
        Physics2D.Gravity = Vector2.Zero;
        var pusher = AddBox("Pusher", 0, 0, BodyType.Kinematic);
        var box = AddBox("Box", 1.5f, 0);
        for (var i = 1; i <= 50; i++)
        {
            pusher.Get<Body2D>().MoveTo(new Vector2(i * 0.02f, 0));
            Physics2D.Step(0.02f);
        }

        Assert.Equal(1, pusher.Transform.Position.X, 0.001f);
        Assert.Equal(Vector2.Zero, pusher.Get<Body2D>().Velocity);
        Assert.InRange(box.Transform.Position.X, 1.99f, 3);
    }

    [Fact]
    public void Very_fast_ones_go_all_the_way_and_stop_at_walls()
    {
        Physics2D.Gravity = Vector2.Zero;
        var free = AddBall("Free", 0, 5).Get<Body2D>();
        var shot = AddBall("Shot", 0, 0).Get<Body2D>();
        var wall = AddBox("Wall", 300, 0, null);
        wall.Transform.LocalScale = new Vector3(0.2f, 4, 1);
        free.Velocity = shot.Velocity = new Vector2(1000, 0);
        Play.Run(0.5f);
        Assert.Equal(500, free.Transform.Position.X, 25f);
        Assert.InRange(shot.Transform.Position.X, 0, 300);

        Physics2D.LargestMove = 1;
        free.Velocity = new Vector2(1000, 0);
        Physics2D.Step(0.02f);
        Assert.Equal(50, free.Velocity.X, 0.1f);
    }

    [Theory]
    [InlineData(1, 3, 3)]
    [InlineData(1, 0.5f, 0)]
    [InlineData(0.001f, 0.5f, 0.5f)]
    [InlineData(5, 3, 0)]
    public void The_threshold_says_what_bounces(float threshold, float speed, float expected)
    {
        Physics2D.Gravity = Vector2.Zero;
        Physics2D.BounceThreshold = threshold;
        AddFloor();
        var ball = AddBall("Ball", 0, 0.6f);
        ball.Get<CircleCollider2D>().Material = new SurfaceMaterial { Bounciness = 1 };
        ball.Get<Body2D>().Velocity = new Vector2(0, -speed);
        Play.Run(0.5f);
        Assert.Equal(expected, ball.Get<Body2D>().Velocity.Y, 0.05f);
    }

    [Fact]
    public void Layers_and_pairs_pass_through_each_other_from_one_step_to_the_next()
    {
        var floor = AddFloor();
        var byLayer = AddBox("Layer", 0, 0.5f);
        var byPair = AddBox("Pair", 3, 0.5f);
        var byChange = AddBox("Change", 6, 0.5f);
        floor.Layer = 12;
        Layers.Collisions2D[12, 13] = false;
        Play.Run(2);
        byChange.Layer = 13;
        Physics2D.Ignore(floor.Get<BoxCollider2D>(), byPair.Get<BoxCollider2D>());
        Play.Run(1);
        Assert.Equal(0.5f, byLayer.Transform.Position.Y, 0.02f);
        Assert.InRange(byPair.Transform.Position.Y, -6, -3);
        Assert.InRange(byChange.Transform.Position.Y, -6, -3);

        Layers.Collisions2D[0, 12] = false;
        Play.Run(1);
        Assert.InRange(byLayer.Transform.Position.Y, -6, -3);
    }

    [Fact]
    public void Without_steps_nothing_moves_but_messages_come_on_demand()
    {
        Physics2D.StepsItself = false;
        AddFloor();
        var ball = AddBall("Ball", 0, 0.3f);
        ball.Add<Notes>();
        Play.Run(1);
        Assert.Empty(Notes.Lines);
        Physics2D.Step(1e-17f);
        Assert.Equal(["Ball touches Floor"], Notes.Take());
        Assert.Equal(0.3f, ball.Transform.Position.Y);
    }

    [Fact]
    public void Parents_and_children_that_are_bodies_move_on_their_own()
    {
        var parent = AddBox("Parent", 0, 0);
        parent.Transform.LocalScale = new Vector3(-1, 1, 1);
        var child = AddBox("Child", 3, 0);
        child.SetParent(parent);
        child.Get<Body2D>().GravityScale = 0;
        child.Get<Body2D>().AngularVelocity = 90;
        child.Get<Body2D>().AngularDrag = 0;
        Play.Run(1);
        Assert.InRange(parent.Transform.Position.Y, -6, -4);
        Assert.Equal(new Vector2(3, 0), new Vector2(child.Transform.Position.X, child.Transform.Position.Y), (a, b) => Vector2.Distance(a, b) < 0.01f);
        var up = Vector3.TransformNormal(Vector3.UnitX, child.Transform.ToWorld);
        Assert.Equal(-1, MathF.Abs(up.Y) * -1, 0.05f);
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
                all.Add(i % 2 == 0 ? AddBox("Box", (i % 7) - 3, 1 + (i / 4f)) : AddBall("Ball", (i % 5) - 2, 1 + (i / 4f)));
            all[0].Get<BoxCollider2D>().IsTrigger = true;
            all[0].Get<Body2D>().Type = BodyType.Kinematic;
            play.Run(12);
            var places = all.ConvertAll(member => member.Transform.Position);
            Assert.Equal(0, play.BytesOfFrames(10));
            return places;
        }
    }

    [Fact]
    public void Bodies_that_are_used_again_begin_at_rest()
    {
        Physics2D.Gravity = Vector2.Zero;
        var body = AddBox("Box", 0, 0).Get<Body2D>();
        body.Velocity = new Vector2(3, 0);
        Play.RunFrames(2);
        body.Type = BodyType.Kinematic;
        Assert.Equal(Vector2.Zero, body.Velocity);
        body.Type = BodyType.Dynamic;
        body.Velocity = new Vector2(3, 0);
        body.Object.Active = false;
        Play.RunFrames(2);
        body.Object.Active = true;
        Assert.Equal(Vector2.Zero, body.Velocity);
    }

    [Fact]
    public void A_body_that_is_switched_off_from_the_start_takes_no_part()
    {
        var ball = Scene.Create(Template("""{ "Body2D": { "Enabled": false }, "CircleCollider2D": {} }"""));
        Play.Run(0.5f);
        Assert.Equal(Vector3.Zero, ball.Transform.Position);
        Assert.Null(Physics2D.FindAt(Vector2.Zero));

        ball.Get<Body2D>().Enabled = true;
        Play.Run(0.5f);
        Assert.InRange(ball.Transform.Position.Y, -2, -1);
    }

    [Fact]
    public void Sleepers_sleep_on_while_others_get_new_parents()
    {
        AddFloor();
        var sleeper = AddBox("Sleeper", 0, 0.5f).Get<Body2D>();
        var child = AddBox("Child", 5, 0.5f, null);
        var parent = AddBox("Parent", 5, 5, BodyType.Kinematic);
        Play.Run(2);
        child.SetParent(parent);
        Play.RunFrames(2);
        Assert.False(sleeper.IsAwake);
        Assert.Equal(parent.Get<Body2D>(), child.Get<Collider2D>().Body);
    }

    [Fact]
    public void What_was_just_hidden_comes_back_though_memory_was_given_back()
    {
        var (flat, solid) = (AddBox("Flat", 0, 0, null), Scene.Create("Solid"));
        solid.Add<BoxCollider3D>();
        Play.RunFrames();
        flat.Active = solid.Active = false;
        Game.GiveMemoryBack();
        flat.Active = solid.Active = true;
        Assert.NotNull(Physics2D.FindAt(Vector2.Zero));
        Assert.NotNull(Physics3D.CastRay(new Vector3(0, 5, 0), -Vector3.UnitY));
    }

    [Fact]
    public void Pairs_that_ignored_each_other_go_with_their_colliders()
    {
        var player = AddBox("Player", 0, 0, null).Get<Collider2D>();
        Shoot(100);
        var before = GC.GetTotalMemory(forceFullCollection: true);
        Shoot(10_000);
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, -1_000_000, 100_000);

        void Shoot(int shots)
        {
            for (var i = 0; i < shots; i++)
            {
                var shot = AddBox("Shot", 0, 0, null);
                Physics2D.Ignore(player, shot.Get<Collider2D>());
                shot.DestroyNow();
                if (i % 100 == 99)
                    Play.RunFrames();
            }
        }
    }

    public static TheoryData<string, Action<Body2D>> BadWays => new()
    {
        { "velocity", static body => body.Velocity = new Vector2(float.NaN, 0) },
        { "force", static body => body.AddForce(new Vector2(float.PositiveInfinity, 0)) },
        { "move", static body => body.MoveTo(new Vector2(0, float.NaN)) },
        { "place", static body => body.Transform.Position = new Vector3(float.NaN, 0, 0) },
        { "gravity", static body => body.GravityScale = float.NaN },
        { "joint", static body => body.Add<DistanceJoint2D>().ConnectedBody = body },
        {
            "joints", static body =>
            {
                body.Object.Get<Collider2D>().IsTrigger = true;
                body.Add<DistanceJoint2D>();
                body.Add<HingeJoint2D>().FindsConnectedAnchor = false; // draws it to where it has no direction to keep its distance in
            }
        },
        { "wall", static _ => AddBall("Wall", float.NaN, 0, null) },
    };

    [Theory]
    [MemberData(nameof(BadWays))]
    public void Who_gets_a_number_that_is_none_is_switched_off_and_all_others_go_on(string name, Action<Body2D> spoil)
    {
        AddFloor();
        var (bad, good) = (AddBall(name, 0, 2), AddBall("Good", 5, 2));
        good.Get<Body2D>().FreezeX = true;
        Play.RunFrames(2);
        spoil(bad.Get<Body2D>());
        Play.Run(2);
        Assert.Equal(0.5f, good.Transform.Position.Y, 0.05f);
        Assert.Contains("is switched off", Assert.Single(Play.Errors));
    }
}
