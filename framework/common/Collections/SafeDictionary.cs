using System.Diagnostics.CodeAnalysis;

namespace Common;

/// <summary>A dictionary for several threads: one at a time works on it.</summary>
/// <param name="capacity">For how many entries it makes room at once.</param>
public class SafeDictionary<TKey, TValue>(int capacity = 0) where TKey : notnull
{
    private readonly Lock gate = new();
    private readonly Dictionary<TKey, TValue> entries = new(Math.Max(capacity, 0));

    public TValue this[TKey key]
    {
        get
        {
            lock (gate)
                return entries[key];
        }

        set
        {
            lock (gate)
                entries[key] = value;
        }
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        lock (gate)
            return entries.TryGetValue(key, out value);
    }

    public bool ContainsKey(TKey key)
    {
        lock (gate)
            return entries.ContainsKey(key);
    }

    public void Remove(TKey key)
    {
        lock (gate)
            entries.Remove(key);
    }

    public void Clear()
    {
        lock (gate)
            entries.Clear();
    }

    /// <summary>
    /// Calls an action for each entry, while all other threads wait. It may read the dictionary, but not change it, nor wait for
    /// a thread that needs it.
    /// </summary>
    public void IterExe(Action<TKey, TValue> a)
    {
        lock (gate)
            foreach (var (key, value) in entries)
                a(key, value);
    }
}
