using System.Numerics;

namespace Engine.Tests;

public sealed class CharacterTests : Physics3DTest
{
    private readonly CharacterController walker;

    public CharacterTests()
    {
        AddFloor();
        var made = AddBox("Walker", 0, 1.01f, 0, BodyType.Kinematic); // with colliders of its own, which don't matter
        walker = made.Add<CharacterController>();
    }

    [Fact]
    public void It_slides_along_walls_and_stops_in_corners()
    {
        AddBox("Wall", 3, 1, 0, null).Transform.LocalScale = new Vector3(1, 4, 20);
        AddBox("Other", 0, 1, 10, null).Transform.LocalScale = new Vector3(20, 4, 1);
        Walk(new Vector3(0.1f, 0, 0.05f), 60);
        AssertNear(new Vector3(2, 1.01f, 3), walker.Transform.Position, 0.03f);
        Assert.True(walker.IsBlocked);

        Walk(new Vector3(0.1f, 0, 0.1f), 100);
        AssertNear(new Vector3(2, 1.01f, 9), walker.Transform.Position, 0.03f);
        var come = walker.Move(new Vector3(-1, 0, 0));
        AssertNear(new Vector3(-1, 0, 0), come);
    }

    [Fact]
    public void It_stands_on_the_ground_passes_triggers_and_climbs_slopes()
    {
        AddBox("Zone", 1, 1, 0, null).Get<BoxCollider3D>().IsTrigger = true;
        var slope = AddBox("Slope", 5, 0, 0, null);
        slope.Transform.LocalScale = new Vector3(6, 1, 6);
        slope.Transform.LocalAngles = new Vector3(0, 0, 30);
        walker.Move(new Vector3(0, -1, 0));
        Assert.True(walker.IsGrounded);
        Assert.Equal(1.01f, walker.Transform.Position.Y, 0.01f);
        Walk(new Vector3(0.1f, 0, 0), 50);
        Assert.InRange(walker.Transform.Position.Y, 1.3f, 3);
        Assert.True(walker.IsGrounded);
    }

    [Theory]
    [InlineData(0.001f)]
    [InlineData(0.00005f)]
    [InlineData(0)]
    public void It_doesnt_go_through_what_it_all_but_touches(float gap)
    {
        walker.Transform.Position = new Vector3(0, 1 + gap, 0);
        walker.Move(new Vector3(0.4f, -1, 1.2f));
        Assert.Equal(1, walker.Transform.Position.Y, 0.02f);
        Assert.True(walker.IsGrounded);
    }

    private void Walk(Vector3 step, int times)
    {
        for (var i = 0; i < times; i++)
            walker.Move(step);
    }
}
