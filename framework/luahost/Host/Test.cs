using Engine;

/// <summary>Lets somebody try how a tree goes on: its task fails with 3 and succeeds with 2.</summary>
public sealed class Test : Component
{
    public bool L(string m, int a1)
    {
        LVoid(m, a1);
        return Behavior.Current?.TaskStatus == BehaviorStatus.Success;
    }

    public void LVoid(string m, int a1)
    {
        var behavior = Behavior.Current;
        if (behavior != null && a1 is 2 or 3)
            behavior.TaskStatus = a1 == 3 ? BehaviorStatus.Failure : BehaviorStatus.Success;
        ObjEx.Print(this, m, a1, behavior?.TaskStatus);
    }
}
