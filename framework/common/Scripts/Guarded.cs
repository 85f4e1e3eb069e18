using Engine;

namespace War.Script;

/// <summary>Calls of functions one after another: an error in one is logged, and the others still get their turn.</summary>
internal static class Guarded
{
    public static void Call(Action? function) => Call(static function => function?.Invoke(), function);

    public static void Call<T>(Action<T>? function, T argument)
    {
        try
        {
            function?.Invoke(argument);
        }
        catch (Exception error)
        {
            Log.Error(error, "a script");
        }
    }

    /// <summary>Calls all who listen to an event.</summary>
    /// <param name="call">Calls one of them.</param>
    public static void CallAll<T>(T? listeners, Action<T> call) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Call(call, listener);
    }
}
