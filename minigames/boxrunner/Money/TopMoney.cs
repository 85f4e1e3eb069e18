using System.Globalization;
using Engine;

namespace BoxRunner;

/// <summary>The bar with the player's coins and red packets. New ones are counted up.</summary>
public sealed class TopMoney : Component
{
    private const float CountTime = 0.4f;
    private const double PriceOfTimedPacket = 10;
    private const double MostShown = 1_000_000; // longer ones don't fit

    public UiRect moneyIcon = null!;
    public Text moneyNum = null!;

    /// <summary>All about red packets, for those who are offered them.</summary>
    public SceneObject redPackets = null!;

    public UiRect RedPacketIcon = null!;
    public Text RedPacketNum = null!;

    /// <summary>Draws the eye to the withdrawal dialog until it has been seen.</summary>
    public SceneObject ImgRedPointPacket = null!;

    public TimeRedPacketManager timer = null!;

    private double _moneyNum;
    private double _redPacketNum;

    public static TopMoney instance => Scene.Get<TopMoney>();

    public void RefreshMoney() => Count(moneyNum, _moneyNum, AppData.Instance.moneyNum, value => _moneyNum = value);

    public void RefreshRedPacket() => Count(RedPacketNum, _redPacketNum, AppData.Instance.redPacketNum, value => _redPacketNum = value);

    public void AddRedPackets(double count)
    {
        AppData.Instance.redPacketNum += count;
        EventManager.Instance.TriggerEvent(EventKey.EventFreshRedPacket);
    }

    protected override void OnEnable()
    {
        (_moneyNum, _redPacketNum) = (AppData.Instance.moneyNum, AppData.Instance.redPacketNum);
        EventManager.Instance.AddEvent(EventKey.EventFreshRedPacket, RefreshRedPacket);
        redPackets.Active = timer.Object.Active = App.IsShowRedPacket();
        RefreshMoney();
        RefreshRedPacket();
    }

    protected override void OnStart() => Buttons.Listen(Object, OnBtnListener);

    protected override void OnDisable() => EventManager.Instance.DelEvent(EventKey.EventFreshRedPacket, RefreshRedPacket);

    private void OnBtnListener(string button)
    {
        var player = PlayerControl.instance;
        if (player.moveBoolIng || player.gameOver || player.gameReadyOver)
            return;

        SoundManager.Instance.Play(SoundId.UIBtn);
        switch (button)
        {
            case "BtnCDPacket" when timer.IsCounting:
                UIManager.Instance.ShowDlg<TipDlg>("WaitForPacket");
                break;
            case "BtnCDPacket":
                UIManager.Instance.ShowDlg<RedPacketAwardDlg>(PriceOfTimedPacket);
                break;
            case "BtnTixian":
                ImgRedPointPacket.Active = false;
                UIManager.Instance.ShowDlg<TixianDlg>();
                break;
        }
    }

    private static void Count(Text text, double from, double to, Action<double> keep)
    {
        Tweens.Kill(text, complete: false);
        if (from == to)
        {
            Show(to);
            return;
        }

        Tweens.Number(0, 1, CountTime, part => Show(from + ((to - from) * part))).For(text).Id(text);

        void Show(double value)
        {
            keep(value);
            text.Content = value < MostShown ? Math.Floor(value).ToString(CultureInfo.InvariantCulture) : UIManager.SetNumGUI(value);
        }
    }
}

public sealed class TimeRedPacketData
{
    /// <summary>When the player took the last one; 0 if he may take the next.</summary>
    public ulong startMergeRecoveryTime;
}

/// <summary>Red packets can be taken from time to time.</summary>
public sealed class TimeRedPacketManager : Component
{
    private const string SaveKey = "TimeRedPacketManager";

    public ulong resetTimeVal = 10;
    public Graphic createBtn = null!;
    public Text lCreateTime = null!;
    public Color normalColor = Color.White;
    public Color grayColor = Color.FromBytes(0x7f7f7fff);

    private ulong shownAt;

    public static TimeRedPacketManager Ins => Scene.Get<TimeRedPacketManager>();

    public TimeRedPacketData timeData { get; private set; } = new();

    /// <summary>The seconds until then.</summary>
    public ulong curTimeCount { get; private set; }

    public bool IsCounting => curTimeCount > 0;

    public void Begin()
    {
        timeData.startMergeRecoveryTime = Utils.Now;
        CheckTime(Utils.Now);
        Preferences.SetText(SaveKey, Json.Write(timeData));
        Preferences.Save();
    }

    public void CheckTime(ulong now)
    {
        if (timeData.startMergeRecoveryTime > now)
            timeData.startMergeRecoveryTime = now; // somebody has set the clock back
        var waited = now - timeData.startMergeRecoveryTime;
        curTimeCount = waited < resetTimeVal ? resetTimeVal - waited : 0;
        lCreateTime.Content = IsCounting ? string.Create(CultureInfo.InvariantCulture, $"{curTimeCount / 60:D2}:{curTimeCount % 60:D2}") : "";
        createBtn.Color = IsCounting ? grayColor : normalColor;
        shownAt = now;
    }

    protected override void OnCreate()
    {
        var text = Preferences.GetText(SaveKey);
        timeData = (text.Length > 0 ? Json.Read<TimeRedPacketData>(text) : null) ?? new TimeRedPacketData();
    }

    protected override void OnUpdate()
    {
        var now = Utils.Now;
        if (now != shownAt)
            CheckTime(now);
    }
}
