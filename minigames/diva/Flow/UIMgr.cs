using BraskG;
using Engine;
using Vesk.MiniGameBase;

namespace Diva;

/// <summary>Shows how many parts the level has, and how many are done.</summary>
public sealed class UIMgr : UIMgr<BraskGame>
{
    public DivaLevelPartSlotUI[] slotUIs = [];

    /// <summary>Shows in the first level how to shoot.</summary>
    public PointingHand hand = null!;

    protected override Camera? ScreenView => null;

    /// <param name="maxPartIndex">The number of the last part, from 0.</param>
    /// <param name="curPartIndex">How many are done.</param>
    public void ShowUI(int maxPartIndex, int curPartIndex)
    {
        for (var i = 0; i < slotUIs.Length; i++)
        {
            slotUIs[i].Object.Active = i <= maxPartIndex;
            slotUIs[i].img.Enabled = i < curPartIndex;
        }
    }

    public override IEnumerator<Wait> OnGameLoaded()
    {
        hand.Object.Active = BraskGame.Instance!.levelIndex == 1;
        yield return Wait.Frame;
    }
}

/// <summary>Stands for a part of the level.</summary>
public sealed class DivaLevelPartSlotUI : Component
{
    /// <summary>Says that it is done.</summary>
    public Image img = null!;
}
