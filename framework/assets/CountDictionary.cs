namespace War.Base;

/// <summary>Flags by key, and how many of them are set.</summary>
public sealed class CountDictionary<TKey>(int capacity = 0) where TKey : notnull
{
    public readonly Dictionary<TKey, bool> dic = new(capacity);

    public int initCount { get; private set; }

    public bool this[TKey key]
    {
        get => dic.GetValueOrDefault(key);
        set => Add(key, value);
    }

    public void Add(TKey key, bool value)
    {
        if (!this[key])
            initCount++;
        dic[key] = value;
    }

    public void Remove(TKey key)
    {
        if (this[key])
            initCount--;
        dic[key] = false;
    }

    public void Clear()
    {
        dic.Clear();
        initCount = 0;
    }
}
