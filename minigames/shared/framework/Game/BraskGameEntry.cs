using Engine;

namespace BraskG;

/// <summary>
/// Starts a game: registers all managers that are in the scene, and begins when they are ready. If there is a
/// <see cref="BraskGameEntryGenFromTemplate{TGame}"/> on the same object, its objects come first.
/// </summary>
[Order(-50)]
public abstract class BraskGameEntry<TGame> : BraskNode<TGame> where TGame : BraskGame<TGame>
{
    private bool isStarted;

    public void StartInit()
    {
        if (isStarted)
            return;

        isStarted = true;
        StartRoutine(Init());
    }

    protected override void OnStart()
    {
        if (Find<BraskGameEntryGenFromTemplate<TGame>>() == null)
            StartInit();
    }

    private static IEnumerator<Wait> Init()
    {
        Log.Info("Add mgr start!");
        if (BraskGame<TGame>.GetMgr<DelegateMgr<TGame>>() == null)
            BraskGame<TGame>.AddMgr<DelegateMgr<TGame>>();
        foreach (var manager in Scene.FindAll<BraskSceneSingleton<TGame>>())
            BraskGame<TGame>.AddMgr(manager.GetType(), manager);

        Log.Info("wait all mgr inited!");
        while (!BraskGame<TGame>.IsAllAysncInited())
            yield return Wait.Frame;
        yield return Wait.Frame;

        Log.Info("Add mgr done!");
        BraskGame<TGame>.SetInited();
    }
}
