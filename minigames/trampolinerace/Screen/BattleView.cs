using System.Globalization;
using Engine;

namespace TrampolineRace;

/// <summary>The screen: how far both are, and the clock.</summary>
public sealed class BattleView : Component
{
    private const float FlyTime = 5;
    private const float Late = 60;

    private static readonly float[] two = [-243, 243];
    private static readonly float[] three = [-243, 0, 243];

    public Text Text_Time = null!;

    /// <summary>What to do first.</summary>
    public Text Text_Tip = null!;

    public UiRect Icon_Player = null!;
    public UiRect Icon_Ai = null!;

    // The bars for races of two and of three stations.
    public SceneObject p2 = null!;
    public SceneObject p3 = null!;

    private float[] processX = two;
    private int shown = -1;

    public static string ToTimeFormat(float seconds)
    {
        var whole = (int)seconds % 3600;
        return string.Create(CultureInfo.InvariantCulture, $"{whole / 60:D2}:{whole % 60:D2}");
    }

    public void UpdateTime(float seconds)
    {
        if ((int)seconds == shown)
            return;

        shown = (int)seconds;
        Text_Time.Content = ToTimeFormat(seconds);
        Text_Time.Object.Parent!.Active = seconds < Late; // before, it would promise a race of ten minutes
    }

    public void ShowTip() => Text_Tip.Object.Active = true;

    public void HideTip() => Text_Tip.Object.Active = false;

    public void initProcess(int partCount)
    {
        processX = partCount == 3 ? three : two;
        p2.Active = partCount != 3;
        p3.Active = partCount == 3;
        ShowProcess_Player(0, false);
        ShowProcess_Ai(0, false);
    }

    public void ShowProcess_Player(int index, bool animate) => Move(Icon_Player, index, animate);

    public void ShowProcess_Ai(int index, bool animate) => Move(Icon_Ai, index, animate);

    private void Move(UiRect icon, int index, bool animate)
    {
        Tweens.Kill(icon);
        var place = icon.AnchorOffset with { X = processX[Math.Min(index, processX.Length - 1)] };
        if (animate)
            icon.MoveAnchorTo(place, FlyTime);
        else
            icon.AnchorOffset = place;
    }
}
