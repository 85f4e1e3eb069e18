using System.Numerics;

namespace Engine.Tests;

public sealed class Message3DTests : Physics3DTest
{
    [Fact]
    public void Both_sides_hear_of_a_contact_in_every_step_even_asleep()
    {
        AddFloor().Add<Notes>();
        var ball = AddBall("Ball", 0, 2);
        Contact3D? contact = null;
        ball.Add<Notes>().Touched = touched => contact = touched;
        Play.Run(0.4f);
        Assert.Empty(Notes.Take());

        Play.Run(3);
        Assert.False(ball.Get<Body3D>().IsAwake);
        Assert.Equal(["Floor touches Ball", "Ball touches Floor"], Notes.Take()[..2].OrderByDescending(line => line));
        Play.Run(1);
        Assert.Equal(50, Notes.Take().Count(line => line == "Ball still touches Floor"));

        Assert.NotNull(contact);
        AssertNear(Vector3.UnitY, contact.Normal);
        AssertNear(Vector3.Zero, Assert.Single(contact.Points).Position, 0.02f);
        Assert.Equal(MathF.Sqrt(2 * 9.81f * 1.5f), contact.RelativeSpeed, 0.2f);
        Assert.Equal(9.81f * 0.02f, contact.Impulse, 0.01f); // what holds the ball for a step

        ball.Transform.Position = new Vector3(0, 5, 0);
        Play.Run(0.1f);
        Assert.Contains("Ball leaves Floor", Notes.Take());
    }

    [Theory]
    [InlineData(false, "leaves", "touches")]
    [InlineData(true, "loses", "meets")]
    public void A_collider_that_moves_to_another_body_leaves_with_the_old_one_and_comes_with_the_new_one(bool isTrigger, string leaves, string comes)
    {
        Physics3D.Gravity = Vector3.Zero;
        AddFloor().Get<Collider3D>().IsTrigger = isTrigger;
        var (old, next) = (AddBall("Old", -2, 5), AddBall("New", 2, 5));
        old.Add<Notes>();
        next.Add<Notes>();
        var foot = Scene.Create("Foot", old);
        foot.Transform.Position = new Vector3(0, 0.49f, 0);
        foot.Add<BoxCollider3D>();
        Physics3D.Step(0.02f);
        Assert.Equal([$"Old {comes} Floor"], Notes.Take());

        foot.SetParent(next);
        Physics3D.Step(0.02f);
        Assert.Equal([$"Old {leaves} Floor", $"New {comes} Floor"], Notes.Take());
    }

    [Theory]
    [InlineData(BodyType.Dynamic, null)]
    [InlineData(BodyType.Kinematic, null)]
    [InlineData(BodyType.Static, null)]
    [InlineData(BodyType.Dynamic, BodyType.Dynamic)]
    [InlineData(BodyType.Kinematic, BodyType.Kinematic)]
    [InlineData(BodyType.Kinematic, BodyType.Static)]
    [InlineData(null, BodyType.Static)]
    public void Triggers_meet_bodies_of_all_types(BodyType? visitorType, BodyType? zoneType)
    {
        Physics3D.Gravity = Vector3.Zero;
        var visitor = AddBall("Visitor", 0, 0, 0, visitorType);
        visitor.Add<Notes>();
        var zone = AddBox("Zone", 5, 0, 0, zoneType);
        zone.Get<BoxCollider3D>().IsTrigger = true;
        Play.RunFrames(3);
        Assert.Empty(Notes.Take());

        visitor.Transform.Position = new Vector3(4.2f, 0, 0);
        Physics3D.Step(0.02f);
        Physics3D.Step(0.02f);
        visitor.Transform.Position = Vector3.Zero;
        Physics3D.Step(0.02f);
        Physics3D.Step(0.02f);
        Assert.Equal(["Visitor meets Zone", "Visitor still meets Zone", "Visitor loses Zone"], Notes.Take());
    }

    [Fact]
    public void Children_make_up_one_body_whose_object_hears_of_all()
    {
        AddFloor();
        var body = AddBox("Body", 0, 3);
        var foot = Scene.Create("Foot", body);
        foot.Transform.LocalPosition = new Vector3(0, -1, 0);
        foot.Add<BoxCollider3D>();
        foot.Add<Notes>().Enabled = false; // hears it all the same
        body.Add<Notes>();
        Play.Run(2);
        Assert.Contains("Body touches Floor", Notes.Lines);
        Assert.Contains("Foot touches Floor", Notes.Take());
        Assert.Equal(1.5f, body.Transform.Position.Y, 0.05f);

        // On its own, the foot is a part of the ground.
        foot.SetParent(null);
        foot.Transform.Position = new Vector3(0, 1, 0);
        body.Transform.Position = new Vector3(0, 3, 0);
        Play.Run(2);
        Assert.Equal(2, body.Transform.Position.Y, 0.05f);
    }

    [Fact]
    public void A_body_knows_what_it_touches_and_how_fast_each_point_moves()
    {
        AddFloor();
        var box = AddBox("Box", 0, 0.5f).Get<Body3D>();
        AddBox("Above", 0.2f, 1.5f);
        Play.Run(1);
        var contacts = new List<Contact3D>();
        box.FindContacts(contacts);
        Assert.Equal(["Above", "Floor"], contacts.Select(contact => contact.Other.Object.Name).Order());
        Assert.All(contacts, contact => Assert.Equal(1, Math.Abs(contact.Normal.Y), 0.01f));

        (box.Velocity, box.AngularVelocity) = (Vector3.UnitX, new Vector3(0, 0, 180));
        AssertNear(new Vector3(1, MathF.PI, 0), box.VelocityAt(box.CenterOfMass + Vector3.UnitX));
    }

    [Fact]
    public void Messages_may_change_everything()
    {
        AddFloor();
        for (var i = 0; i < 5; i++)
        {
            var box = AddBox("Box" + i, i * 2, 1 + i);
            box.Add<Notes>().Touched = i switch
            {
                0 => contact => contact.Collider.Object.DestroyNow(),
                1 => contact => contact.Collider.Object.Active = false,
                2 => contact => contact.Collider.Body!.Type = BodyType.Static,
                3 => contact => ((BoxCollider3D)contact.Collider).Size = new Vector3(2),
                _ => _ => AddBox("New", 20, 1).Get<Body3D>().DestroyNow(),
            };
        }

        Play.Run(3);
        Assert.Empty(Play.Errors);
        Assert.Null(Scene.Find("Box0"));
        Assert.Equal(1, Scene.Find("Box3")!.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void The_mouse_finds_colliders_in_space()
    {
        var camera = Scene.Create("Camera");
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Tag = Camera.MainTag;
        camera.Add<Camera>();
        var clicks = AddBall("Ball", 1, 0, 0, null).Add<Clicks>();
        Play.RunFrames();
        Play.Tap("Ball");
        Assert.Equal(1, clicks.Count);
    }

    public sealed class Clicks : Component
    {
        public int Count { get; private set; }

        protected override void OnMouseClick() => Count++;
    }

    [Fact]
    public void A_contact_has_points_even_if_it_is_over_by_the_end_of_the_step()
    {
        var rubber = new SurfaceMaterial { Bounciness = 0.9f };
        AddFloor().Get<Collider3D>().Material = rubber;
        var points = new List<int>();
        for (var i = 0; i < 20; i++)
        {
            var ball = AddBall("Ball", i * 2, 2 + (i * 0.3f));
            ball.Get<Collider3D>().Material = rubber;
            ball.Add<Notes>().Touched = contact => points.Add(contact.Points.Count);
        }

        Play.Run(3);
        Assert.InRange(points.Count, 20, 200);
        Assert.DoesNotContain(0, points);
    }
}
