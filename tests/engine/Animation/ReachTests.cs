using System.Numerics;

namespace Engine.Tests;

public sealed class ReachTests : EngineTest
{
    [Theory]
    [InlineData(1, 1, 0, 1, 0)]
    [InlineData(0.5, 0.5, 0.5, 1, 0)]
    [InlineData(-1, -0.5, 0.2, 1, 0)] // behind the shoulder
    [InlineData(0, 4, 0, 1, 2)] // too far: two of four
    [InlineData(0, -1.2, 0, 0, 2.417f)] // without weight, the hand stays at (1, 1)
    public void A_hand_gets_to_its_goal(float x, float y, float z, float weight, float left)
    {
        var upper = Scene.Create("Upper").Transform;
        var lower = Scene.Create("Lower", upper.Object).Transform;
        var hand = Scene.Create("Hand", lower.Object).Transform;
        (lower.LocalPosition, hand.LocalPosition) = (new Vector3(1, 0, 0), new Vector3(0, 1, 0));
        var goal = new Vector3(x, y, z);

        Reach.For(upper, lower, hand, goal, weight);

        Assert.Equal(left, Vector3.Distance(goal, hand.Position), 0.001f);
        Assert.Equal(1, Vector3.Distance(lower.Position, hand.Position), 0.001f);
    }
}
