using System.Numerics;

namespace Engine.Tests;

public sealed class Joint3DTests : Physics3DTest
{
    [Fact]
    public void A_hinge_holds_its_point_on_a_scaled_object_and_turns_about_its_axis()
    {
        var bar = AddBox("Bar", 2, 0);
        bar.Transform.LocalScale = new Vector3(4, 0.2f, 1);
        var hinge = bar.Add<HingeJoint3D>();
        hinge.Axis = Vector3.UnitZ;
        hinge.Anchor = new Vector3(-0.5f, 0, 0);
        Play.Run(0.3f);
        Assert.InRange(hinge.Angle, -40, -5);
        Play.Run(10);
        Assert.InRange(bar.Transform.PointToWorld(new Vector3(-0.5f, 0, 0)).Length(), 0, 0.02f);

        bar.Get<Body3D>().AngularDrag = bar.Get<Body3D>().LinearDrag = 5;
        Play.Run(10);
        Assert.Equal(9.81f, hinge.ReactionForce.Length(), 0.3f);
        AssertNear(new Vector3(0, -2, 0), bar.Transform.Position, 0.1f);
    }

    [Fact]
    public void Hinges_have_motors_and_limits()
    {
        var wheel = AddBox("Wheel", 0, 0).Add<HingeJoint3D>();
        var door = AddBox("Door", 5, 0).Add<HingeJoint3D>();
        wheel.Axis = door.Axis = Vector3.UnitY;
        (wheel.HasMotor, wheel.MotorSpeed) = (door.HasMotor, door.MotorSpeed) = (true, 90);
        (door.HasLimits, door.LowerAngle, door.UpperAngle) = (true, -10, 30);
        door.MaxMotorTorque = 1;
        Play.Run(1);
        Assert.Equal(90, wheel.Get<Body3D>().AngularVelocity.Y, 1f);
        Assert.Equal(90, wheel.Transform.Angles.Y, 4f);
        Assert.Equal(30, door.Angle, 2f);
        Assert.Equal(30, door.Transform.Angles.Y, 2f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Limits_bear_any_motor_and_stay_when_the_object_gets_another_part(bool isHinge)
    {
        Physics3D.Gravity = Vector3.Zero;
        var door = AddBox("Door", 0, 0);
        if (isHinge)
        {
            var hinge = door.Add<HingeJoint3D>();
            (hinge.Axis, hinge.HasMotor, hinge.MotorSpeed, hinge.HasLimits, hinge.UpperAngle) = (Vector3.UnitZ, true, 90, true, 40);
        }
        else
        {
            var joint = door.Add<ConfigurableJoint3D>();
            (joint.Axis, joint.TurnX, joint.LowerAngleX, joint.UpperAngleX) = (Vector3.UnitZ, JointMotion.Limited, -40, 40);
        }

        Open();
        Assert.Equal(40, door.Transform.Angles.Z, 4f);
        var handle = Scene.Create("Handle", door);
        handle.Transform.LocalPosition = Vector3.UnitX;
        handle.Add<BoxCollider3D>();
        Open();
        Assert.Equal(40, door.Transform.Angles.Z, 4f);

        void Open()
        {
            for (var i = 0; i < 100; i++)
            {
                door.Get<Body3D>().AddTorque(new Vector3(0, 0, isHinge ? 0 : 1));
                Physics3D.Step(0.02f);
            }
        }
    }

    [Theory]
    [InlineData(90, true)]
    [InlineData(110, false)]
    public void Joints_break_at_their_force_and_not_when_time_changes_its_pace(float breakForce, bool breaks)
    {
        var told = new List<string>();
        var load = AddBox("Load", 0, 0);
        load.Get<Body3D>().Mass = 10;
        var joint = load.Add<FixedJoint3D>();
        load.Add<Breaks>().Told = told;
        Play.Run(1); // without a limit
        Assert.Equal(98.1f, joint.ReactionForce.Length(), 0.5f);
        joint.BreakForce = breakForce;
        for (var i = 0; i < 100; i++)
            Physics3D.Step(i % 20 < 10 ? 0.004f : 0.02f);
        Time.Scale = 0.2f;
        Play.Run(1);
        Time.Scale = 1;
        Play.Run(1);
        Assert.Equal(breaks ? ["Load"] : [], told);
        Assert.Equal(breaks, joint == null);
        Assert.Equal(breaks, load.Transform.Position.Y < -1);
    }

    [Fact]
    public void Chains_of_fixed_boxes_stand_out_straight()
    {
        var last = AddBox("Wall", 0, 0, 0, BodyType.Static);
        for (var i = 1; i <= 8; i++)
        {
            var next = AddBox("Part", i, 0);
            next.Add<FixedJoint3D>().ConnectedBody = last.Get<Body3D>();
            last = next;
        }

        Play.Run(4);
        Assert.InRange(last.Transform.Position.Y, -0.1f, 0.01f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void Springs_give_way_by_their_strength(float distance)
    {
        var load = AddBox("Load", 0, -distance);
        var joint = load.Add<SpringJoint3D>();
        (joint.Spring, joint.Damper, joint.MaxDistance) = (100, 20, distance);
        joint.ConnectedAnchor = Vector3.Zero;
        load.Get<Body3D>().AngularDrag = 5;
        Play.Run(5);
        Assert.Equal(-distance - 0.0981f, load.Transform.Position.Y, 0.004f);
    }

    [Theory]
    [InlineData(JointMotion.Locked)]
    [InlineData(JointMotion.Free)]
    public void Drives_reach_their_target_and_yield_by_their_strength(JointMotion others)
    {
        Physics3D.Gravity = Vector3.Zero;
        var arm = AddBox("Arm", 0, 0);
        arm.Transform.Rotation = Euler.ToRotation(new Vector3(0, 40, 0));
        var joint = arm.Add<ConfigurableJoint3D>();
        joint.MotionX = joint.MotionY = joint.MotionZ = JointMotion.Locked;
        joint.TurnY = joint.TurnZ = others;
        joint.DriveX = joint.DriveYZ = new Spring3D { Strength = 100, Damper = 10 };
        joint.TargetRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, 0.5f);
        Play.Run(3);
        Assert.Equal(0.5f, AngleOf(arm), 0.01f);
        for (var i = 0; i < 200; i++)
        {
            arm.Get<Body3D>().AddTorque(arm.Transform.Right * 5);
            Physics3D.Step(0.02f);
        }

        Assert.Equal(0.55f, AngleOf(arm), 0.003f);

        static float AngleOf(SceneObject arm)
        {
            var turn = Quaternion.Inverse(Euler.ToRotation(new Vector3(0, 40, 0))) * arm.Transform.Rotation;
            return 2 * MathF.Atan2(turn.X, turn.W);
        }
    }

    [Fact]
    public void Each_axis_is_locked_limited_or_free()
    {
        var slide = AddBox("Slide", 0, 0).Add<ConfigurableJoint3D>();
        slide.MotionX = slide.MotionZ = JointMotion.Locked;
        (slide.MotionY, slide.LinearLimit) = (JointMotion.Limited, 1.5f);
        slide.TurnX = slide.TurnY = slide.TurnZ = JointMotion.Locked;
        slide.Get<Body3D>().AddImpulse(new Vector3(3, 0, 3));

        var arm = AddBox("Arm", 6, 0).Add<ConfigurableJoint3D>();
        arm.Anchor = new Vector3(-1, 0, 0);
        arm.MotionX = arm.MotionY = arm.MotionZ = JointMotion.Locked;
        arm.TurnX = arm.TurnY = JointMotion.Locked;
        (arm.TurnZ, arm.AngleZ) = (JointMotion.Limited, 30);
        Play.Run(4);
        AssertNear(new Vector3(0, -1.5f, 0), slide.Transform.Position, 0.05f);
        Assert.Equal(330, arm.Transform.Angles.Z, 3f);
    }

    [Fact]
    public void Bodies_are_exchanged_and_joined_ones_pass_through_each_other()
    {
        var (left, right) = (AddBox("Left", -3, 0, 0, BodyType.Kinematic), AddBox("Right", 3, 0, 0, BodyType.Kinematic));
        var load = AddBox("Load", -3, -0.5f);
        var joint = load.Add<FixedJoint3D>();
        joint.ConnectedBody = left.Get<Body3D>();
        Play.Run(1);
        AssertNear(new Vector3(-3, -0.5f, 0), load.Transform.Position, 0.02f);

        joint.ConnectedBody = right.Get<Body3D>();
        left.Transform.Position = new Vector3(0, 50, 0);
        right.Get<Body3D>().Velocity = new Vector3(1, 0, 0);
        Play.Run(1);
        AssertNear(new Vector3(-2, -0.5f, 0), load.Transform.Position, 0.1f);

        right.DestroyNow();
        Play.Run(1);
        Assert.InRange(load.Transform.Position.Y, -7, -3);
        Assert.True(joint != null);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_joint_whose_body_was_destroyed_alone_is_in_nobodys_way()
    {
        var door = AddBox("Door", 0, 0);
        door.Add<HingeJoint3D>();
        Play.RunFrames(2);
        door.Get<Body3D>().DestroyNow();
        var ball = AddBall("Ball", 5, 0);
        Play.Run(1);
        Assert.InRange(ball.Transform.Position.Y, -6, -4);
        Assert.Empty(Play.Errors);
    }

    public sealed class Breaks : Component
    {
        public List<string> Told { get; set; } = null!;

        protected override void OnJointBreak3D(Joint3D joint) => Told.Add(joint.Object.Name);
    }
}
