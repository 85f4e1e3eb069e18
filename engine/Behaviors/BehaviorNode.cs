namespace Engine;

/// <summary>A line of a tree with what is below it, which bears the numbers up to <see cref="Last"/>.</summary>
internal abstract class BehaviorNode
{
    public int Number;
    public int Last;
    public BehaviorNode[] Children = [];

    public abstract BehaviorStatus Step(Behavior behavior);
}

/// <summary>One after the other: <c>all</c> ends with the first that fails, <c>first</c> with the first that succeeds.</summary>
internal sealed class OrderNode(BehaviorStatus end) : BehaviorNode
{
    public override BehaviorStatus Step(Behavior behavior)
    {
        ref var place = ref behavior.PlaceOf(this);
        for (; place < Children.Length; place++)
        {
            var status = Children[place].Step(behavior);
            if (status == BehaviorStatus.Running)
                return status;
            if (status != end)
                continue;

            place = 0;
            return status;
        }

        place = 0;
        return end == BehaviorStatus.Failure ? BehaviorStatus.Success : BehaviorStatus.Failure;
    }
}

internal sealed class NotNode : BehaviorNode
{
    public override BehaviorStatus Step(Behavior behavior) => Children[0].Step(behavior) switch
    {
        BehaviorStatus.Success => BehaviorStatus.Failure,
        BehaviorStatus.Failure => BehaviorStatus.Success,
        var status => status,
    };
}

/// <summary>Does what is below it again and again. Stops it, and fails, as soon as a condition no longer holds.</summary>
internal sealed class WhileNode(Func<object, long, BehaviorStatus> condition) : BehaviorNode
{
    public override BehaviorStatus Step(Behavior behavior)
    {
        if (condition(behavior.Agent, behavior.Value) == BehaviorStatus.Success)
            return Children[0].Step(behavior) == BehaviorStatus.Failure ? BehaviorStatus.Failure : BehaviorStatus.Running;

        behavior.Clear(this);
        return BehaviorStatus.Failure;
    }
}

internal sealed class WaitNode(long durationMs) : BehaviorNode
{
    public override BehaviorStatus Step(Behavior behavior)
    {
        ref var end = ref behavior.PlaceOf(this);
        if (end == 0)
            end = Math.Max(1, behavior.Workspace.ClockMs + durationMs);
        if (behavior.Workspace.ClockMs < end)
            return BehaviorStatus.Running;

        end = 0;
        return BehaviorStatus.Success;
    }
}

internal sealed class TaskNode(Func<object, long, BehaviorStatus> work) : BehaviorNode
{
    public override BehaviorStatus Step(Behavior behavior) => behavior.Perform(this, work);
}
