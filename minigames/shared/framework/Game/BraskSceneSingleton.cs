using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>What a game registers as a manager.</summary>
public interface IBraskSingleton
{
    /// <summary>Whether the game waits for it before it begins.</summary>
    bool needAysncInit { get; }
}

public interface IBraskAsync
{
    bool isAsyncInited { get; set; }

    void SetAysncInitBool(bool bo);

    void RegisterOnAsyncInited(Action a);
}

/// <summary>What all managers of a game have in common.</summary>
[Order(-40)]
public abstract class BraskSceneSingleton<TGame> : BraskNodeAsync<TGame>, IBraskSingleton where TGame : BraskGame<TGame>
{
    public virtual bool needAysncInit => false;

    private protected sealed override bool IsAwaited => needAysncInit && !isAsyncInited;

    public sealed override void SetAysncInitBool(bool bo)
    {
        if (needAysncInit && BraskGame<TGame>.Instance != null)
            BraskGame<TGame>.SetInitBool(this, bo);
        base.SetAysncInitBool(bo);
    }
}

/// <summary>A manager: one in each game, found by <see cref="BraskGame{TGame}.GetMgr{T}"/>.</summary>
public abstract class BraskSceneSingleton<TGame, T> : BraskSceneSingleton<TGame>
    where TGame : BraskGame<TGame>
    where T : BraskSceneSingleton<TGame, T>
{
    /// <summary>The one in the scene or, if there is none, a new one. Null once the application quits.</summary>
    public static T? _Instance => Statics<State>.Now.IsOver ? null : Scene.One<T>($"(singleton) {typeof(T).FullName}");

    protected override void OnQuit() => Statics<State>.Now.IsOver = true;

    [OutlivesGame]
    private sealed class State
    {
        public bool IsOver;
    }
}
