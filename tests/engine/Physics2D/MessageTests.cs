using System.Numerics;

namespace Engine.Tests;

public sealed class MessageTests : Physics2DTest
{
    [Fact]
    public void Both_sides_hear_of_a_contact_in_every_step_even_asleep()
    {
        AddFloor().Add<Notes>();
        var ball = AddBall("Ball", 0, 2);
        Contact2D? contact = null;
        ball.Add<Notes>().Touched = touched => contact = touched;
        Play.Run(0.4f);
        Assert.Empty(Notes.Take());

        Play.Run(3);
        Assert.False(ball.Get<Body2D>().IsAwake);
        Assert.Equal(["Floor touches Ball", "Ball touches Floor"], Notes.Take()[..2].OrderByDescending(line => line));
        Play.Run(1);
        Assert.Equal(50, Notes.Take().Count(line => line == "Ball still touches Floor"));

        Assert.NotNull(contact);
        Assert.Equal(new Vector2(0, 1), contact.Normal);
        Assert.Equal(0, Assert.Single(contact.Points).Position.Y, 0.02f);
        Assert.Equal(MathF.Sqrt(2 * 9.81f * 1.5f), contact.RelativeSpeed, 0.2f);
        Assert.Equal(9.81f * 0.02f, contact.Impulse, 0.01f); // what holds the ball for a step

        ball.Transform.Position = new Vector3(0, 5, 0);
        Play.Run(0.1f);
        Assert.Contains("Ball leaves Floor", Notes.Take());
    }

    [Theory]
    [InlineData(BodyType.Dynamic, null)]
    [InlineData(BodyType.Kinematic, null)]
    [InlineData(BodyType.Static, null)]
    [InlineData(BodyType.Dynamic, BodyType.Dynamic)]
    [InlineData(BodyType.Kinematic, BodyType.Kinematic)]
    [InlineData(BodyType.Kinematic, BodyType.Static)]
    [InlineData(BodyType.Static, BodyType.Static)]
    [InlineData(null, BodyType.Static)]
    public void Triggers_meet_bodies_of_all_types(BodyType? visitorType, BodyType? zoneType)
    {
        Physics2D.Gravity = Vector2.Zero;
        var visitor = AddBall("Visitor", 0, 0, visitorType);
        visitor.Add<Notes>();
        var zone = AddBox("Zone", 5, 0, zoneType);
        zone.Add<Notes>();
        zone.Get<BoxCollider2D>().IsTrigger = true;
        Play.RunFrames(3);
        Assert.Empty(Notes.Take());

        visitor.Transform.Position = new Vector3(4.2f, 0, 0);
        Physics2D.Step(0.02f);
        Physics2D.Step(0.02f);
        visitor.Transform.Position = Vector3.Zero;
        Physics2D.Step(0.02f);
        Physics2D.Step(0.02f);
        Assert.Equal(["meets", "still meets", "loses"], Notes.Take().Where(line => line.EndsWith("Zone")).Select(line => line["Visitor ".Length..^" Zone".Length]));
    }

    [Fact]
    public void Children_make_up_one_body_whose_object_hears_of_all()
    {
        AddFloor();
        var body = AddBox("Body", 0, 3);
        var foot = Scene.Create("Foot", body);
        foot.Transform.LocalPosition = new Vector3(0, -1, 0);
        foot.Add<BoxCollider2D>();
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

    [Theory]
    [InlineData(false, "leaves", "touches")]
    [InlineData(true, "loses", "meets")]
    public void A_collider_that_moves_to_another_body_leaves_with_the_old_one_and_comes_with_the_new_one(bool isTrigger, string leaves, string comes)
    {
        Physics2D.Gravity = Vector2.Zero;
        AddFloor().Get<Collider2D>().IsTrigger = isTrigger;
        var (old, next) = (AddBall("Old", -2, 5), AddBall("New", 2, 5));
        old.Add<Notes>();
        next.Add<Notes>();
        var foot = Scene.Create("Foot", old);
        foot.Transform.Position = new Vector3(0, 0.49f, 0);
        foot.Add<BoxCollider2D>();
        Physics2D.Step(0.02f);
        Assert.Equal([$"Old {comes} Floor"], Notes.Take());

        foot.SetParent(next);
        Physics2D.Step(0.02f);
        Assert.Equal([$"Old {leaves} Floor", $"New {comes} Floor"], Notes.Take());
        foot.Get<BoxCollider2D>().Enabled = false;
        Physics2D.Step(0.02f);
        Assert.Equal([$"New {leaves} Floor"], Notes.Take());
    }

    [Fact]
    public void A_body_knows_what_it_touches_and_how_fast_each_point_moves()
    {
        AddFloor();
        var box = AddBox("Box", 0, 0.5f).Get<Body2D>();
        var above = AddBox("Above", 0.2f, 1.5f);
        Play.Run(1);
        var contacts = new List<Contact2D>();
        box.FindContacts(contacts);
        Assert.Equal(["Above", "Floor"], contacts.Select(contact => contact.Other.Object.Name).Order());
        Assert.All(contacts, contact => Assert.Equal(1, Math.Abs(contact.Normal.Y), 0.01f));

        above.Active = false;
        (box.Velocity, box.AngularVelocity) = (Vector2.UnitX, 180);
        Assert.True(Vector2.Distance(new Vector2(1, MathF.PI), box.VelocityAt(box.CenterOfMass + Vector2.UnitX)) < 0.01f);
    }

    [Fact]
    public void Messages_may_change_everything()
    {
        AddFloor();
        for (var i = 0; i < 6; i++)
        {
            var box = AddBox("Box" + i, i * 2, 1 + i);
            box.Add<Notes>().Touched = (i % 6) switch
            {
                0 => contact => contact.Collider.Object.DestroyNow(),
                1 => contact => contact.Collider.Object.Active = false,
                2 => contact => contact.Collider.Body!.Type = BodyType.Static,
                3 => contact => contact.Collider.Add<HingeJoint2D>(),
                4 => contact => ((BoxCollider2D)contact.Collider).Size = new Vector2(2),
                _ => _ => AddBox("New", 20, 1).Get<Body2D>().DestroyNow(),
            };
        }

        Play.Run(3);
        Assert.Empty(Play.Errors);
        Assert.Null(Scene.Find("Box0"));
        Assert.Equal(1, Scene.Find("Box4")!.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void The_mouse_finds_colliders_through_the_layers_of_a_camera()
    {
        var camera = Scene.Create("Camera");
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Tag = Camera.MainTag;
        camera.Add<Camera>();
        var ball = AddBall("Ball", 1, 0, null);
        var clicks = ball.Add<Clicks>();
        clicks.Enabled = false;
        Play.RunFrames();
        Play.Tap("Ball");
        Assert.Equal(1, clicks.Count);

        ball.Layer = 12;
        camera.Get<Camera>().EventLayers = ~LayerSet.Of(12);
        Play.Tap("Ball");
        Assert.Equal(1, clicks.Count);
    }

    public sealed class Clicks : Component
    {
        public int Count { get; private set; }

        protected override void OnMouseClick() => Count++;
    }
}
