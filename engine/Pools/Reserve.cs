namespace Engine;

/// <summary>
/// Engine objects that are used again and again. Those that come back go out in turn; those that were destroyed, or soon
/// will be, are replaced. For copies of templates there is <see cref="CopyPool"/>.
/// </summary>
public class Reserve<T>(Func<T> make) where T : EngineObject
{
    private readonly Queue<T> idle = [];
    private readonly HashSet<T> lent = [];

    /// <summary>How many there are, idle or in use.</summary>
    public int Count => idle.Count + lent.Count;

    /// <summary>How many are in use.</summary>
    public int LentCount => lent.Count;

    /// <summary>Makes some ahead, so that they needn't be made during play.</summary>
    public void Warm(int count)
    {
        for (var i = 0; i < count; i++)
            idle.Enqueue(make());
    }

    /// <summary>The one that has been idle longest, or else a new one.</summary>
    public T Take()
    {
        T? item = null;
        while (item == null && idle.TryDequeue(out var next))
            item = IsLost(next) ? null : next;
        if (item == null)
        {
            lent.RemoveWhere(IsLost); // their users won't give them back
            item = make();
        }

        lent.Add(item);
        return item;
    }

    /// <returns>False if it isn't in use from here: a stranger, or one that is back already.</returns>
    public bool Return(T item)
    {
        if (!lent.Remove(item))
            return false;

        if (!IsLost(item))
            idle.Enqueue(item);
        return true;
    }

    /// <summary>Those in use, as they are now.</summary>
    public List<T> ListLent() => [.. lent];

    private static bool IsLost(T item) => item.IsDestroyed || item.IsDoomed;
}
