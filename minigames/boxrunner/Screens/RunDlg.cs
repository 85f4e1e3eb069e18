using System.Globalization;
using System.Numerics;
using Engine;

namespace BoxRunner;

public enum AdmireType
{
    Good,
    Greate,
    Yahoo,
    Yeah,
    Prefect,
}

/// <summary>What is seen during a run: the score, and praise. The level stands in the client's header.</summary>
public sealed class RunDlg : BaseDlg
{
    private const float TimeToScore = 0.4f;
    private const float BesideRunner = 90;
    private const float RoomForNeed = 150; // a bubble, beside the runner

    public Text lScore = null!;

    /// <summary>In the order of the kinds.</summary>
    public List<SceneObject> admires = [];

    public UiRect addScoreParent = null!;

    /// <summary>What a brick brings where there are red packets.</summary>
    public int woodRedPacketPrice = 1;

    private int shownScore;

    public static RunDlg instance => Scene.Get<RunDlg>();

    public int score { get; private set; }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        HidePraise();
        (score, shownScore) = (0, 0);
        lScore.Content = "0";
    }

    public void AddScore()
    {
        score++;
        ShowAtRunner(0, BesideRunner);
        PlayWoodRedPacket();
        Tweens.CallLater(TimeToScore, ShowScore).For(this);
    }

    /// <summary>There is no brick for the gap before the runner.</summary>
    public void ShowNeed()
    {
        HidePraise();
        ShowAtRunner(1, RoomForNeed);
    }

    /// <summary>Ten red packets fly to the bar.</summary>
    public static void PlayGetAct(Transform from, double price) => GetPackets(from, price, count: 10);

    /// <summary>A brick brings a red packet, where there are any.</summary>
    public void PlayWoodRedPacket()
    {
        if (App.IsShowRedPacket() && woodRedPacketPrice > 0)
            GetPackets(addScoreParent, woodRedPacketPrice, count: 1);
    }

    public void PlayAdmire(AdmireType type)
    {
        for (var i = 0; i < admires.Count; i++)
            admires[i].Active = i == (int)type;

        var praise = admires[(int)type].Transform;
        Tweens.Kill(praise);
        praise.LocalScale = new Vector3(0.3f);
        Tweens.Sequence()
            .Append(praise.ScaleTo(1, 0.3f).Ease(Ease.OutBack))
            .Wait(0.6f)
            .Append(praise.ScaleTo(0, 0.2f))
            .For(praise).Id(praise);
        if (type == AdmireType.Good)
            SoundManager.Instance.Play(SoundId.good);
    }

    protected override void OnClick(string button)
    {
        var runner = PlayerControl.instance;
        if (button == "SetBtn" && !runner.gameOver && !runner.gameReadyOver)
            UIManager.Instance.ShowDlg<PauseDlg>();
    }

    /// <summary>They are the player's already, and only seem to arrive.</summary>
    private static void GetPackets(Transform from, double price, int count)
    {
        TopMoney.instance.AddRedPackets(price);
        EfPool.instance.CreateUI(1, from.Position, TopMoney.instance.RedPacketIcon, count);
    }

    private void HidePraise()
    {
        foreach (var praise in admires)
            praise.Active = false;
    }

    /// <summary>On his right, or where the picture ends there, on his left.</summary>
    private void ShowAtRunner(int pop, float distance)
    {
        var (runner, screen) = (PlayerControl.instance, (UiRect)Transform);
        if (runner.followY.Get<Camera>().WorldToCanvas(runner.dimianOnAvator.Position, screen) is { } place)
            addScoreParent.LocalPosition = new Vector3(place.X + (place.X + (2 * distance) > screen.Rect.Max.X ? -distance : distance), place.Y, 0);
        AddScorePool.instance.CreateItem(pop, addScoreParent.Object, default);
    }

    private void ShowScore()
    {
        shownScore++;
        lScore.Content = shownScore.ToString(CultureInfo.InvariantCulture);
    }
}
