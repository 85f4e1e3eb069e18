using Engine;

namespace HoleGame;

/// <summary>The time for swallowing things. It begins with the first touch.</summary>
public sealed class CountDown : HolePart
{
    private const int Hurry = 5; // the last seconds are heard

    public Text text = null!;
    public Image image = null!;

    private bool bChange;
    private int shown = -1;

    /// <summary>In seconds.</summary>
    public float fcountime { get; private set; }

    public float fMaxtime { get; private set; }

    protected override void OnCreate()
    {
        Manager.countDown = this;
        fcountime = fMaxtime = LevelData.GetData().nLevelTime;
        bChange = true;
    }

    protected override void OnUpdate()
    {
        if (!bChange)
            return;

        if (Manager.playerMove.StartMove)
            fcountime = MathF.Max(0, fcountime - Time.Step);
        image.FillAmount = fcountime / fMaxtime;
        Show((int)fcountime);
        if (fcountime > 0)
            return;

        bChange = false;
        Manager.playerMove.StartMove = false;
        Manager.canvasmanager.TimeUpStage();
        Tweens.CallLater(1, () => Object.Active = false).For(this);
    }

    private void Show(int seconds)
    {
        if (seconds == shown)
            return;

        shown = seconds;
        text.Content = $"00:{seconds:00}";
        if (seconds >= Hurry || seconds + 1 >= fMaxtime)
            return;

        SoundManager.Ins.PlaySoundByLevelUp((int)SoundType.timeUP);
        Transform.PunchScale(new System.Numerics.Vector3(0.2f), 0.4f, 1);
    }
}
