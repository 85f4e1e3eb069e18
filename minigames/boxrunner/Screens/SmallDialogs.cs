using System.Globalization;
using Engine;

namespace BoxRunner;

/// <summary>Asks whether to go on, or back to the main screen.</summary>
public sealed class PauseDlg : HoldingDlg
{
    protected override void OnClick(string button)
    {
        if (button == "BtnToMain")
            Close(GoToMain);
    }

    private static void GoToMain()
    {
        var screens = UIManager.Instance;
        screens.HideDlg<RunDlg>();
        screens.HideMoveTips();
        PlayerControl.instance.Init();
        screens.ShowLayer<MainLayer>();
    }
}

/// <summary>Says something, and is gone.</summary>
public sealed class TipDlg : BaseDlg
{
    private const float Duration = 1.5f;

    public Text tip = null!;

    /// <param name="param">The key of the text.</param>
    public override void OnShow(object? param)
    {
        base.OnShow(param);
        tip.Content = LocalizationManager.Instance.GetString((string)param!);
        Tweens.Kill(tip);
        Tweens.CallLater(Duration, () => UIManager.Instance.HideDlg(this)).For(tip).Id(tip);
    }
}

/// <summary>There is no charge for another piece.</summary>
public sealed class FullTankDlg : BaseDlg;

/// <summary>Offers the red packets that are due. Who only closes it finds them there later.</summary>
public sealed class RedPacketAwardDlg : HoldingDlg
{
    public Text lAward = null!;

    private double price;

    /// <param name="param">How many there are.</param>
    public override void OnShow(object? param)
    {
        base.OnShow(param);
        price = (double)param!;
        lAward.Content = "+" + price.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnClick(string button)
    {
        if (button == "BtnExit")
            Close(Take);
    }

    private void Take()
    {
        RunDlg.PlayGetAct(lAward.Transform, price);
        TopMoney.instance.timer.Begin();
    }
}

/// <summary>Switches music, effects and vibration, and leaves the game.</summary>
public sealed class SetDlg : HoldingDlg
{
    public Toggle music = null!;
    public Toggle effects = null!;
    public Toggle vibration = null!;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        var sounds = SoundManager.Instance;
        music.SetSilently(sounds.isMusicOn);
        effects.SetSilently(sounds.isEffectOn);
        vibration.SetSilently(sounds.isVibrationOn);
    }

    protected override void OnStart()
    {
        base.OnStart();
        music.Changed.Add(static isOn => SoundManager.Instance.isMusicOn = isOn);
        effects.Changed.Add(static isOn => SoundManager.Instance.isEffectOn = isOn);
        vibration.Changed.Add(static isOn => SoundManager.Instance.isVibrationOn = isOn);
    }

    protected override void OnClick(string button)
    {
        if (button == "BtnQuit")
            App.Instance.OnClose();
    }
}
