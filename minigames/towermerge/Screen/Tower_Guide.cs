using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

/// <summary>
/// The first level begins with two towers on the lawn, and a hand that puts one onto the other. The monsters wait for that.
/// Later, the hand helps who has no room left, or buys nothing while the monsters come.
/// </summary>
public sealed class Tower_Guide : Component
{
    private const int First = 1;
    private const int Second = 2;
    private const float Patience = 4;

    public PointingHand Hand = null!;

    private bool isWaiting;
    private bool hasToBuy;
    private float defenceless; // for how long
    private Tower_BaseTower? helped;

    private static Tower_BattleManager Battle => Tower_BattleManager.Instance;

    /// <returns>Whether the battle waits for the player's first deed.</returns>
    public bool Begin()
    {
        if (Tower_Setting.Instance.LevelIndex > 0 || Battle.TowerList.Count > 0)
            return false;

        Battle.AddTower(0, 1, First);
        Battle.AddTower(0, 1, Second);
        PointAt(Battle.TowerList[0].Transform, Battle.TowerList[1].Transform);
        return isWaiting = true;
    }

    public void HasBought()
    {
        if (hasToBuy)
            Hand.Done();
        hasToBuy = false;
        if (isWaiting)
            StartBattle();
    }

    /// <summary>Shows two towers that can become one.</summary>
    public void ShowPair()
    {
        foreach (var a in Battle.TowerList)
            foreach (var b in Battle.TowerList)
                if (Tower_Input.CanMerge(a, b))
                {
                    helped = a;
                    PointAt(a.Transform, b.Transform);
                    return;
                }
    }

    protected override void OnUpdate()
    {
        if (helped != null && (helped.IsDespawn || Tower_GridManager.Instance.GetEmptyGrid(-1) != null))
        {
            helped = null;
            Hand.Done();
        }

        defenceless = Battle.State == Tower_BattleState.Battling && Battle.TowerList.Count == 0 && !hasToBuy ? defenceless + Time.Step : 0;
        if (defenceless > Patience)
            PointAtBuy();
        if (!isWaiting || Battle.TowerList.Count > 1)
            return;

        StartBattle();
        PointAtBuy();
    }

    private void PointAtBuy()
    {
        hasToBuy = true;
        PointAt(UIBattle.Instance.btn_buy.Object.GetChild("Hint").Transform);
    }

    private void PointAt(params ReadOnlySpan<Transform> way)
    {
        Hand.Show(way);
        Hand.Object.Active = true;
    }

    private void StartBattle()
    {
        isWaiting = false;
        Battle.StartLevel();
    }
}
