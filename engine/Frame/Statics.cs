namespace Engine;

/// <summary>
/// What the static members of a class remember: an object that is made when it is first asked for, and forgotten when the
/// game ends. So nothing of one game is found by the next one. May be used on any thread.
/// </summary>
/// <typeparam name="T">A private class with a field for each thing to remember.</typeparam>
public static class Statics<T> where T : class, new()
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

            now = new T();
            Game.Ended += Forget;
            return now;
        }
    }

    private static void Forget()
    {
        Game.Ended -= Forget;
        now = null;
    }
}
