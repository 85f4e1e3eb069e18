using System.Numerics;

namespace Engine.Tests;

public sealed class JointTests : Physics2DTest
{
    [Fact]
    public void A_hinge_holds_its_point_on_a_scaled_object()
    {
        var bar = AddBox("Bar", 2, 0);
        bar.Transform.LocalScale = new Vector3(4, 0.2f, 1);
        var hinge = bar.Add<HingeJoint2D>();
        hinge.Anchor = new Vector2(-0.5f, 0);
        Play.Run(10);
        var end = bar.Transform.PointToWorld(new Vector3(-0.5f, 0, 0));
        Assert.InRange(end.Length(), 0, 0.02f);

        bar.Get<Body2D>().AngularDrag = bar.Get<Body2D>().LinearDrag = 5;
        Play.Run(10);
        Assert.Equal(9.81f, hinge.ReactionForce.Length(), 0.3f);
        Assert.Equal(-2, bar.Transform.Position.Y, 0.02f);
    }

    [Fact]
    public void Motors_and_limits_work_in_degrees()
    {
        Physics2D.Gravity = Vector2.Zero;
        var hinge = AddBox("Door", 0, 0).Add<HingeJoint2D>();
        hinge.MotorSpeed = 90;
        hinge.HasMotor = true;
        Play.Run(0.5f);
        Assert.Equal(45, hinge.Angle, 3f);
        (hinge.LowerAngle, hinge.UpperAngle, hinge.HasLimits) = (0, 60, true);
        Play.Run(1);
        Assert.Equal(60, hinge.Angle, 3f);
        Assert.Equal(60, hinge.Transform.Angles.Z, 3f);
    }

    [Fact]
    public void Two_points_that_are_one_hold_each_other_and_do_others_no_harm()
    {
        var pinned = AddBox("Pinned", 0, 0).Add<DistanceJoint2D>();
        var hanging = AddBox("Hanging", 5, 0).Add<DistanceJoint2D>();
        Play.Run(2);
        Assert.InRange(pinned.Transform.Position.Length(), 0, 0.02f);
        Assert.Equal(5, hanging.Transform.Position.Length(), 0.05f);
    }

    [Fact]
    public void Limits_stay_where_they_are_when_the_object_grows()
    {
        Physics2D.Gravity = Vector2.Zero;
        var hinge = AddBox("Door", 0, 0).Add<HingeJoint2D>();
        hinge.Anchor = new Vector2(-0.5f, 0);
        (hinge.MotorSpeed, hinge.HasMotor, hinge.UpperAngle, hinge.HasLimits) = (90, true, 60, true);
        Play.Run(1);
        hinge.Transform.LocalScale = new Vector3(1.5f, 1.5f, 1);
        Play.Run(1);
        Assert.Equal(60, hinge.Angle, 3f);
        Assert.Equal(60, hinge.Transform.Angles.Z, 3f);
    }

    [Fact]
    public void Distances_are_kept_between_bodies_that_can_be_changed()
    {
        var first = AddBall("First", 0, 0, BodyType.Static);
        var second = AddBall("Second", 10, 0, BodyType.Static);
        var load = AddBall("Load", 0, -3);
        var joint = load.Add<DistanceJoint2D>();
        joint.ConnectedBody = first.Get<Body2D>();
        Play.Run(1);
        Assert.Equal(3, joint.Distance, 0.001f);
        Assert.Equal(-3, load.Transform.Position.Y, 0.01f);

        joint.Distance = 1;
        Play.Run(1);
        Assert.Equal(-1, load.Transform.Position.Y, 0.05f);
        joint.ConnectedBody = second.Get<Body2D>();
        joint.ConnectedAnchor = Vector2.Zero;
        Play.Run(0.5f);
        Assert.Equal(1, Vector3.Distance(load.Transform.Position, second.Transform.Position), 0.1f);

        second.DestroyNow();
        Play.Run(1);
        Assert.InRange(load.Transform.Position.Y, -20, -4);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_joint_whose_body_was_destroyed_alone_is_in_nobodys_way()
    {
        var door = AddBox("Door", 0, 0);
        door.Add<HingeJoint2D>();
        Play.RunFrames(2);
        door.Get<Body2D>().DestroyNow();
        var ball = AddBall("Ball", 5, 0);
        Play.Run(1);
        Assert.InRange(ball.Transform.Position.Y, -6, -4);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_joint_breaks_once_with_a_message_and_is_gone()
    {
        var load = AddBall("Load", 0, 0);
        load.Get<Body2D>().Mass = 10;
        var joint = load.Add<HingeJoint2D>();
        joint.BreakForce = 110;
        var breaks = load.Add<CountsBreaks>();
        Play.Run(1);
        Assert.Equal(0, breaks.Count);
        load.Get<Body2D>().Mass = 20;
        Play.Run(1);
        Assert.Equal(1, breaks.Count);
        Assert.True(joint == null);
        Assert.InRange(load.Transform.Position.Y, -6, -3);
    }

    [Fact]
    public void Bodies_can_be_arranged_until_they_are_set_free()
    {
        var anchor = AddBall("Anchor", 0, 0, BodyType.Static);
        var bar = AddBox("Bar", 50, 50, BodyType.Static);
        var hinge = bar.Add<HingeJoint2D>();
        hinge.ConnectedBody = anchor.Get<Body2D>();
        hinge.Anchor = new Vector2(0.5f, 0);
        Play.Run(0.1f);
        bar.Transform.LocalScale = new Vector3(3, 0.2f, 1);
        bar.Transform.Position = new Vector3(-1.5f, 0, 0);
        bar.Get<Body2D>().Type = BodyType.Dynamic;
        Play.Run(5);
        Assert.InRange(bar.Transform.PointToWorld(new Vector3(0.5f, 0, 0)).Length(), 0, 0.02f);
    }

    [Fact]
    public void A_chain_of_200_segments_holds_when_its_ends_are_pulled()
    {
        const int count = 200;
        const float radius = count / (2 * MathF.PI);
        Physics2D.Gravity = Vector2.Zero;
        var root = new Vector2(0, -6);
        var segments = new List<Body2D>();
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((i * 2 * MathF.PI / count) - (MathF.PI / 2));
            var segment = AddBall("Segment", radius * cos, radius * (1 + sin));
            segment.Layer = 12;
            segments.Add(segment.Get<Body2D>());
            if (i == 0)
                continue;

            var hinge = segment.Add<HingeJoint2D>();
            hinge.ConnectedBody = segments[i - 1];
            hinge.Anchor = Place(segments[i - 1]) - Place(segments[i]);
        }

        Layers.Collisions2D[12, 12] = false;
        var longest = 0f;
        for (var step = 0; step < 500; step++)
        {
            foreach (var end in new[] { segments[0], segments[^1] })
                end.AddForce(Vector2.Normalize(root - Place(end)) * 2000);
            Physics2D.Step(0.02f);
            for (var i = 1; i < count; i++)
                longest = MathF.Max(longest, Vector2.Distance(Place(segments[i]), Place(segments[i - 1])));
        }

        Assert.InRange(longest, 0.99f, 1.05f);

        static Vector2 Place(Body2D body) => new(body.Transform.Position.X, body.Transform.Position.Y);
    }

    public sealed class CountsBreaks : Component
    {
        public int Count { get; private set; }

        protected override void OnJointBreak2D(Joint2D joint) => Count++;
    }

    [Fact]
    public void A_joint_holds_its_place_on_a_canvas_that_is_as_new_as_itself()
    {
        var camera = Scene.Create("Camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, 5);
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        (canvas.Mode, canvas.Camera) = (CanvasMode.Camera, camera);
        var plate = Scene.Create("Plate", canvas.Object);
        plate.Add<UiRect>().AnchorOffset = new Vector2(0, 100);
        plate.Add<Body2D>();
        plate.Add<BoxCollider2D>().Size = new Vector2(100, 100);
        plate.Add<HingeJoint2D>();
        Play.Run(1);
        Assert.Equal(100 * 10f / Screen.Height, plate.Transform.Position.Y, 0.05f);
        Assert.Equal(0, plate.Transform.Position.X, 0.05f);
    }
}
