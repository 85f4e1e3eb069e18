using System.Globalization;
using Engine;

namespace DrawProtect;

/// <summary>The seconds for which the walls must hold, from when the monsters come.</summary>
public sealed class CountDown : Component
{
    public Text texTimer = null!;

    /// <summary>Fills the clock. Without one, the time is written in minutes and seconds, and is always there.</summary>
    public Image? CountImage;

    /// <summary>Below this, it becomes red.</summary>
    public float LastSeconds = 3.5f;
    public Color LastColor = new(0.918f, 0.259f, 0.376f);

    /// <summary>Heard in each of the last seconds.</summary>
    public SoundClip? Tick;

    private int shown = -1;

    public static float fSecond { get => Round.Now.SecondsLeft; private set => Round.Now.SecondsLeft = value; }

    public static bool CountOver { get => Round.Now.IsTimeUp; private set => Round.Now.IsTimeUp = value; }

    protected override void OnStart()
    {
        fSecond = ProtectLevel.Ins.Row.countTime;
        if (CountImage != null)
            Object.GetChild("Clock").Active = false;
        Show();
    }

    protected override void OnUpdate()
    {
        if (!MonsterMove.canMove || CountOver || ProtectLevel.back)
            return;

        if (CountImage != null)
            Object.GetChild("Clock").Active = true;
        fSecond = MathF.Max(fSecond - Time.Step, 0);
        Show();
        if (fSecond == 0)
            CountOver = true;
    }

    private void Show()
    {
        if (CountImage != null)
            CountImage.FillAmount = fSecond / ProtectLevel.Ins.Row.countTime;
        var seconds = CountImage != null ? (int)MathF.Round(fSecond) : (int)MathF.Ceiling(fSecond);
        if (seconds == shown)
            return;

        shown = seconds;
        texTimer.Content = CountImage != null ? seconds.ToString(CultureInfo.InvariantCulture) : $"{seconds / 60:d2}:{seconds % 60:d2}";
        if (fSecond >= LastSeconds)
            return;

        texTimer.Color = LastColor;
        Tweens.Kill(texTimer.Transform, complete: true);
        texTimer.Transform.ScaleTo(1.25f, 0.12f).Loops(2, Loop.BackAndForth);
        if (Tick != null && seconds > 0)
            SoundManager.Ins.playAudioSouce.PlayOneShot(Tick);
    }
}
