using Engine;

namespace BallMaze;

public static class MainEventDefine
{
    /// <summary>The jar holds too many.</summary>
    public const string DESTROY_BALL_EVENT = "destroyBallEvent";

    /// <summary>With the marble that the jar no longer holds.</summary>
    public const string REMOVE_BALL_EVENT = "removeBallEvent";

    public const string UPDATE_BALL_NUM = "updateBallNum";

    /// <summary>With 1 for a win, 0 for a loss.</summary>
    public const string GAME_RESUT_EVENT = "gameResultEvent";
}

/// <summary>What happens in a level, for whoever wants to know.</summary>
public static class MainCtxEvtManager
{
    private static Dictionary<string, Action<object?>> Listeners => Statics<State>.Now.Listeners;

    public static void AddEvtListener(string evtId, Action<object?> callback) => Listeners[evtId] = Listeners.GetValueOrDefault(evtId) + callback;

    /// <returns>False if nobody listens to that event.</returns>
    public static bool RemoveEvtListener(string evtId, Action<object?> callback)
    {
        if (!Listeners.TryGetValue(evtId, out var present))
            return false;

        if (present - callback is { } rest)
            Listeners[evtId] = rest;
        else
            Listeners.Remove(evtId);
        return true;
    }

    /// <returns>Whether anybody listens.</returns>
    public static bool PubEvt(string evtId, object? ctx = null)
    {
        if (!Listeners.TryGetValue(evtId, out var present))
            return false;

        present(ctx);
        return true;
    }

    private sealed class State
    {
        public readonly Dictionary<string, Action<object?>> Listeners = [];
    }
}
