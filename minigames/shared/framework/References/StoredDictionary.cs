using Engine;

namespace BraskG;

/// <summary>A dictionary that templates write as two lists, keys and values in the same order. The last value of a key counts.</summary>
public sealed class StoredDictionary<TKey, TValue> : Dictionary<TKey, TValue>, IStoredHooks where TKey : notnull
{
    public List<TKey> keyData = [];
    public List<TValue> valueData = [];

    public void BeforeStore()
    {
        keyData = [.. Keys];
        valueData = [.. Values];
    }

    public void AfterRead()
    {
        Clear();
        foreach (var (key, value) in keyData.Zip(valueData))
            this[key] = value;
    }
}
