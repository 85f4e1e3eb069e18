namespace Engine;

/// <summary>All that static members remember, for those who look through it.</summary>
public static class Statics
{
    private static readonly List<object> all = [];

    public static object[] All
    {
        get
        {
            lock (all)
                return [.. all];
        }
    }

    internal static void Add(object state)
    {
        lock (all)
            all.Add(state);
    }

    internal static void Remove(object state)
    {
        lock (all)
            all.Remove(state);
    }
}

/// <summary>
/// What the static members of a class remember: an object that is made when it is first asked for, and forgotten when the
/// game ends. So nothing of one game is found by the next one. May be used on any thread.
/// </summary>
/// <typeparam name="T">
/// A private class with a field for each thing to remember, or a class of which there is one. Its constructor may be private.
/// </typeparam>
public static class Statics<T> where T : class
{
    private static readonly Lock gate = new();
    private static volatile T? now;

    public static T Now => now ?? Make();

    private static T Make()
    {
        lock (gate)
        {
            if (now != null)
                return now;

            now = (T)Activator.CreateInstance(typeof(T), nonPublic: true)!;
            Statics.Add(now);
            Game.Ended += Forget;
            return now;
        }
    }

    private static void Forget()
    {
        Game.Ended -= Forget;
        Statics.Remove(now!);
        (now as IDisposable)?.Dispose();
        now = null;
    }
}
