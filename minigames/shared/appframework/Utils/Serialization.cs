using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>A list as a record of its own, for what stores records only.</summary>
public sealed class Serialization<T>
{
    public List<T> target = [];

    public Serialization()
    {
    }

    public Serialization(List<T> target) => this.target = target;

    public List<T> ToList() => target;
}

/// <summary>The same for a map. Keys without a value are left out.</summary>
public sealed class Serialization<TKey, TValue> : IStoredHooks where TKey : notnull
{
    public List<TKey> keys = [];
    public List<TValue> values = [];

    private Dictionary<TKey, TValue> target = [];

    public Serialization()
    {
    }

    public Serialization(Dictionary<TKey, TValue> target) => this.target = target;

    public Dictionary<TKey, TValue> ToDictionary() => target;

    void IStoredHooks.BeforeStore() => (keys, values) = ([.. target.Keys], [.. target.Values]);

    void IStoredHooks.AfterRead() => target = keys.Zip(values).ToDictionary(static pair => pair.First, static pair => pair.Second);
}
