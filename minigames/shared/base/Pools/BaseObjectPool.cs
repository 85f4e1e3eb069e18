namespace Vesk.MiniGameBase;

/// <summary>Objects that wait for their next use.</summary>
[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public abstract class BaseObjectPool<T> where T : class
{
    protected List<T> Items { get; } = [];

    /// <summary>How many are free. A higher number makes new ones, a lower one drops the surplus.</summary>
    public virtual int Count
    {
        get => Items.Count;
        set
        {
            Items.EnsureCapacity(value);
            while (Items.Count < value)
                Items.Add(Allocate());
            Items.RemoveRange(value, Items.Count - value);
        }
    }

    public virtual int Capacity
    {
        get => Items.Capacity;
        set
        {
            Count = Math.Min(Count, value);
            Items.Capacity = value;
        }
    }

    public virtual void SetMinCount(int count) => Count = Math.Max(Count, count);

    public virtual T Acquire()
    {
        if (Items.Count == 0)
            return Allocate();

        var item = Items[^1];
        Items.RemoveAt(Items.Count - 1);
        return item;
    }

    /// <summary>Takes an object back. One that is free already isn't taken twice, or it would get two owners.</summary>
    public virtual void Release(T item)
    {
        if (!Items.Contains(item))
            Items.Add(item);
    }

    public virtual string GetDetails() => $"{typeof(T).Name} (Count = {Count}, Capacity = {Capacity})";

    protected abstract T Allocate();
}

[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public class SimpleObjectPool<T> : BaseObjectPool<T> where T : class, new()
{
    protected override T Allocate() => new();
}
