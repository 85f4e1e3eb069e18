using System.Globalization;
using BraskG;
using Engine;
using Vesk.MiniGameBase;

namespace Diva;

/// <summary>Shows how many parts the level has, how many are done, and now and then a word for the player.</summary>
public sealed class UIMgr : UIMgr<BraskGame>
{
    public DivaLevelPartSlotUI[] slotUIs = [];
    public Text thisLevelIndexText = null!;

    /// <summary>The number of the level that comes next, or "Max".</summary>
    public Text nextLevelIndexText = null!;

    /// <summary>The word for the player.</summary>
    public Text popText = null!;

    /// <summary>Shows in the first level how to shoot.</summary>
    public PointingHand hand = null!;

    private Tween? saying;

    /// <summary>The volume of the game's sounds.</summary>
    public static float effectVolume
    {
        get => DivaSfxMgr.effectVolume;
        set => DivaSfxMgr.effectVolume = value;
    }

    // What the host wants to be said in the first three levels.
    public static string tr1
    {
        get => Tips[0];
        set => Tips[0] = value;
    }

    public static string tr2
    {
        get => Tips[1];
        set => Tips[1] = value;
    }

    public static string tr3
    {
        get => Tips[2];
        set => Tips[2] = value;
    }

    protected override Camera? ScreenView => null;

    private static string[] Tips => Statics<Words>.Now.Tips;

    /// <param name="maxPartIndex">The number of the last part, from 0.</param>
    /// <param name="curPartIndex">How many are done.</param>
    public void ShowUI(int thisLevelIndex, int nextLevelIndex, int maxPartIndex, int curPartIndex)
    {
        var last = BraskGame.GetMgr<ConfigMgr>()!.maxLevel;
        thisLevelIndexText.Object.Active = thisLevelIndex >= 0;
        thisLevelIndexText.Content = thisLevelIndex.ToString(CultureInfo.InvariantCulture);
        nextLevelIndexText.Content = nextLevelIndex > last ? "Max" : nextLevelIndex.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < slotUIs.Length; i++)
        {
            slotUIs[i].Object.Active = i <= maxPartIndex;
            slotUIs[i].img.Enabled = i < curPartIndex;
        }
    }

    /// <summary>Says something for some seconds, in place of what was said before.</summary>
    public void ShowInfo(string content, float duration, float fadeDuration)
    {
        saying?.Kill();
        popText.Content = content;
        popText.Color = popText.Color with { A = 0 };
        saying = Tweens.Sequence().Append(popText.FadeTo(1, fadeDuration)).Wait(duration).Append(popText.FadeTo(0, fadeDuration));
    }

    public override IEnumerator<Wait> OnGameLoaded()
    {
        hand.Object.Active = BraskGame.Instance!.levelIndex == 1;
        yield return Wait.Frame;
    }

    internal void ShowTip(int level)
    {
        if (level >= 1 && level <= Tips.Length)
            ShowInfo(Tips[level - 1], 5, 0.25f);
    }

    [OutlivesGame]
    private sealed class Words
    {
        public string[] Tips = ["", "", ""];
    }
}

/// <summary>Stands for a part of the level.</summary>
public sealed class DivaLevelPartSlotUI : Component
{
    /// <summary>Says that it is done.</summary>
    public Image img = null!;
}
