using Engine;
using Vesk.MiniGameBase;

namespace ShapePuncher;

public enum BonusType
{
    None,

    /// <summary>Nothing hurts him.</summary>
    Invulnerability,

    /// <summary>Larger gloves, which hurt twice as much.</summary>
    IncreasingGloves,
    RandomWeapon,
}

public enum BonusState
{
    None,
    Use,
    NotUse,
}

/// <summary>Before the fight: the button that begins it and, for who has lost it before, a gift to choose.</summary>
public sealed class MainWindow : Listener
{
    private const int FirstGifts = 4;

    public Button btnStart = null!;
    public SceneObject upgradeRT = null!;
    public List<BonusItemView> bonusItemViewList = [];

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers => [(SendType.BeforeBattleBonus, OnBeforeBattleBonus)];

    protected override void OnStart()
    {
        upgradeRT.Active = ShapePuncherEnter.Instance.levelId >= FirstGifts && MiniGameEntry.Losses > 0;
        btnStart.Clicked.Add(OnBtnStartClick);
    }

    private static void OnBtnStartClick() => Scene.Get<GameStateMgr>().SwitchState(GameState.Battle);

    /// <summary>There is one gift for each fight.</summary>
    private void OnBeforeBattleBonus(object[] objs)
    {
        foreach (var gift in bonusItemViewList)
            gift.HideChoose();
    }
}

/// <summary>A gift that can be taken before the fight.</summary>
public sealed class BonusItemView : Component
{
    public BonusType CurBonusType;
    public Button btnAD = null!;
    public SceneObject activeGO = null!;

    public BonusState State { get; private set; }

    public void HideChoose()
    {
        if (State != BonusState.None)
            return;

        State = BonusState.NotUse;
        btnAD.Interactable = false;
    }

    protected override void OnStart() => btnAD.Clicked.Add(ShowReward);

    private void ShowReward()
    {
        if (State != BonusState.None)
            return;

        State = BonusState.Use;
        activeGO.Active = true;
        btnAD.Interactable = false;
        Transform.PunchScale(new(0.2f), 0.3f);
        Send.SendMsg(SendType.BeforeBattleBonus, CurBonusType);
    }
}
