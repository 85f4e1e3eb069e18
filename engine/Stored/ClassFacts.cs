namespace Engine;

/// <summary>All that has been found out about classes.</summary>
internal static class ClassFacts
{
    private static readonly List<Action<HashSet<Type>>> all = [];

    /// <summary>Forgets all classes but those of the components in the scene: what is known of a game's takes more room than many a picture.</summary>
    public static void ForgetUnused()
    {
        var used = Scene.FindAll<Component>(hidden: true).Select(static component => component.GetType()).ToHashSet();
        foreach (var keepOnly in all)
            keepOnly(used);
    }

    public static void Add(Action<HashSet<Type>> keepOnly) => all.Add(keepOnly);
}

/// <summary>What takes long to find out about a class, or about a part of it, is found out once and kept.</summary>
internal sealed class ClassFacts<TKey, T> where TKey : notnull
{
    private readonly Dictionary<TKey, T> known = [];
    private readonly Func<TKey, Type> classOf;
    private readonly Func<TKey, T> find;

    /// <param name="classOf">Which class is meant.</param>
    public ClassFacts(Func<TKey, Type> classOf, Func<TKey, T> find)
    {
        (this.classOf, this.find) = (classOf, find);
        ClassFacts.Add(KeepOnly);
    }

    public T this[TKey key] => known.TryGetValue(key, out var fact) ? fact : known[key] = find(key);

    private void KeepOnly(HashSet<Type> used)
    {
        foreach (var key in known.Keys)
            if (!used.Contains(classOf(key)))
                known.Remove(key);
        known.TrimExcess();
    }
}
