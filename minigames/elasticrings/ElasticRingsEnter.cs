using Engine;
using Vesk.MiniGameBase;

namespace ElasticRings;

/// <summary>Rubber bands lie across one another, each round the necks of two moles. A mole that is tapped lets its band go.</summary>
public sealed class ElasticRingsEnter : MiniGameEntry<ElasticRingsEnter>
{
    private const string Root = "casualgame/elasticrings/template/levelcomponents/alllevelroot.template";

    /// <summary>What the host keeps for the player.</summary>
    public ElasticRingsGameData originData { get; private set; } = new();

    /// <summary>Shows above the level what a tap does.</summary>
    public GuidePanel guidePanel { get; private set; } = null!;

    protected override IEnumerator<Wait> Build(int level)
    {
        NetGetter?.Invoke(gameType, TakeRecord);
        var loading = Load<SceneObject>(Root);
        yield return loading;

        var root = CreateRoot(loading.Asset);
        guidePanel = root.Get<GuidePanel>(In.AllChildren);
        var rings = LevelController.Instance.JumpTargetLevelUnUseRes(level).Get<AddRingC>(In.AllChildren);
        root.Get<ElasticRingsLevelEnter>().autoAddRing = rings;
        rings.StartInitRing();
    }

    protected override void OnClear() => guidePanel = null!;

    /// <summary>Whoever plays for the first time gets a purse; what is there already stays as it is.</summary>
    private void TakeRecord(string answer)
    {
        if (!string.IsNullOrEmpty(answer))
        {
            originData = Json.Read<ElasticRingsGameData>(answer) ?? originData;
            return;
        }

        originData = new ElasticRingsGameData();
        NetSetter?.Invoke(gameType, Json.Write(originData), static _ => { });
    }
}

public sealed class ElasticRingsGameData
{
    public long gold = 100;
    public long score;
}

/// <summary>At the top of the game. What a level reports, and what buttons may ask for, goes through it.</summary>
public sealed class ElasticRingsLevelEnter : Component
{
    /// <summary>The bands of the level.</summary>
    [NotStored] public AddRingC? autoAddRing;

    public void OnWin() => ElasticRingsEnter.Instance.Success();

    public void OnFail() => ElasticRingsEnter.Instance.Fail();

    public void OnReset() => ElasticRingsEnter.Instance.Reset();

    public void OnClickRestBtn() => OnReset();

    public void OnClose() => ElasticRingsEnter.Instance.Close();
}
