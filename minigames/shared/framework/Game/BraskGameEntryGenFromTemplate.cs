using Engine;

namespace BraskG;

/// <summary>Makes the objects of which a game consists, and then lets <see cref="BraskGameEntry{TGame}"/> start it.</summary>
[Order(-51)]
public abstract class BraskGameEntryGenFromTemplate<TGame> : BraskNode<TGame> where TGame : BraskGame<TGame>
{
    public bool fromLua = true;
    public List<BraskReferObject> list = [];

    private BraskLoadingHelper? loads;
    private bool isStarted;
    private bool hasFailed;

    /// <summary>How far each object is while they are loaded; null before and after.</summary>
    public List<BraskLoadingRefer>? loadingList => loads?.loadingList;

    public BraskGameEntry<TGame> gameEntry => Get<BraskGameEntry<TGame>>();

    /// <summary>May be called before the component's own start; only the first call counts.</summary>
    public void StartFromLua()
    {
        if (isStarted)
            return;

        isStarted = true;
        StartRoutine(MakeAll());
    }

    public void StartFromScene() => StartFromLua();

    protected override void OnStart() => StartFromLua();

    private IEnumerator<Wait> MakeAll()
    {
        loads = new BraskLoadingHelper();
        foreach (var refer in list.Distinct().Where(static refer => !refer.IsEmpty))
            refer.InitReferAndGen(loads.NewLoadingRefer(), copy => TakeIn(refer, copy));
        yield return Wait.For(StartRoutine(loads.WaitAllLoaded(nameof(BraskGameEntryGenFromTemplate<>))));

        if (hasFailed)
            BraskGame<TGame>.Instance!.onFail?.Invoke();
        else
            gameEntry.StartInit();
    }

    private void TakeIn(BraskReferObject refer, SceneObject? copy)
    {
        hasFailed |= copy == null;
        if (copy == null)
            return;

        copy.SetParent(Object);
        copy.Name = refer.name;
    }
}
