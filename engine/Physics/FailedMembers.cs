namespace Engine;

/// <summary>Those who can't take part in the physics: each is told at once, and switched off as soon as nobody goes through the lists.</summary>
internal sealed class FailedMembers
{
    private readonly List<Component> all = [];

    public void Add(Component member, string reason)
    {
        if (!member.IsRunning || all.Contains(member))
            return;

        Log.Error($"{member} is switched off: {reason}");
        all.Add(member);
    }

    /// <returns>Whether there were any.</returns>
    public bool SwitchOff()
    {
        if (all.Count == 0)
            return false;

        foreach (var member in all)
            member.Enabled = false;
        all.Clear();
        return true;
    }

    public void Clear() => all.Clear();
}
