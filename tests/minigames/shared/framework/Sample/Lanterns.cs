using System.Numerics;
using BraskG;
using Engine;

namespace Lanterns;

public sealed class LanternLevel : BraskLevel<BraskGame>
{
    public int Lanterns = 1;
}

public sealed class Lantern : BraskNode<BraskGame>, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer)
    {
        BraskGame.ReturnObject(this);
        BraskGame.FireAction("Lit");
    }
}

public sealed class Wind : BraskNode<BraskGame>, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer) => BraskGame.FireAction("Blown");
}

/// <summary>The flow of a level: light all lanterns, and don't touch the wind.</summary>
public sealed class ProgressMgr : BraskSceneSingleton<BraskGame, ProgressMgr>
{
    private readonly NFsm<string, string> fsm = new("enter");
    private int dark;

    protected override void OnStart()
    {
        fsm.Configure("enter").Permit("tBeginRun", "running");
        fsm.Configure("running").Permit("tWinRun", "win").Permit("tFailRun", "fail");
        fsm.Transitioned += Follow;
        BraskGame.RegisterOnAsyncInited(() => StartRoutine(Prepare()));
    }

    private IEnumerator<Wait> Prepare()
    {
        BraskGame.SubAcion(this, Count, "Lit");
        BraskGame.SubAcion(this, () => fsm.TryFire("tFailRun"), "Blown");

        var levels = BraskGame.GetMgr<BraskLevelMgr>()!;
        levels.LoadLevel(BraskGame.Instance!.levelIndex);
        yield return Wait.For(StartRoutine(levels.GenLevel(BraskGame.Instance.levelIndex)));

        dark = levels.curLevel!.Lanterns;
        for (var i = 0; i < dark; i++)
            BraskGame.PoolObject("Lantern", levels.curLevel.Object)!.Get<UiRect>().AnchorOffset = new Vector2((160 * i) - 160, 200);
        fsm.TryFire("tBeginRun");
    }

    private void Count()
    {
        if (--dark == 0)
            fsm.TryFire("tWinRun");
    }

    private void Follow(StateChange<string, string> change)
    {
        BraskGame.Instance!.running = change.Destination == "running";
        if (change.Destination == "win")
            BraskGame.Instance.onWin?.Invoke();
        if (change.Destination == "fail")
            BraskGame.Instance.onFail?.Invoke();
    }
}
