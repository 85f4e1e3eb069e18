namespace Engine;

/// <summary>What static members remember, all of it.</summary>
public static class Statics
{
    private static readonly Dictionary<Type, Action> known = [];

    /// <summary>Forgets some of it before the game ends.</summary>
    /// <param name="isOver">Gets the class in which something is remembered.</param>
    public static void Forget(Func<Type, bool> isOver)
    {
        Action[] over;
        lock (known)
            over = [.. known.Where(state => isOver(state.Key)).Select(state => state.Value)];
        foreach (var forget in over)
            forget();
    }

    internal static void Add(Type state, Action forget)
    {
        lock (known)
            known.Add(state, forget);
    }

    internal static void Remove(Type state)
    {
        lock (known)
            known.Remove(state);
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
            Statics.Add(typeof(T), Forget);
            Game.Ended += Forget;
            return now;
        }
    }

    private static void Forget()
    {
        Game.Ended -= Forget;
        Statics.Remove(typeof(T));
        (now as IDisposable)?.Dispose();
        now = null;
    }
}
