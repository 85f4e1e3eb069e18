using Engine;

namespace WheelScribble;

/// <summary>How the riders take it when the lead changes, and when the player gets stuck.</summary>
public sealed class UIPlayerInfo : Component
{
    private const float Patience = 5;

    private MyGameManager race = null!;
    private float Showtime; // so long the player has stood still

    /// <summary>Small, beside the rival's head on the bar.</summary>
    public Text AiName = null!;
    public Image AiIcon = null!;

    [NotStored]
    public bool isLead = true;

    public void ShowEmoji()
    {
        race.changjcaozuo.Emoji.Show(isLead);
        if (race.aicaozuo != null)
            race.aicaozuo.Emoji.Show(!isLead);
    }

    protected override void OnCreate() => MyGameManager.Instance.plinfo = this;

    protected override void OnStart()
    {
        race = MyGameManager.Instance;
        AiName.Content = LevelData.Getname();
        AiIcon.Sprite = race.cjkongzhiqi.icons[Chance.Range(0, race.cjkongzhiqi.icons.Count)];
    }

    protected override void OnUpdate()
    {
        var player = race.changjcaozuo;
        var isStill = race.isgame && player.Car.Velocity.Length() < 1;
        Showtime = isStill ? Showtime + Time.Step : 0;
        if (Showtime > Patience)
            BikeStop();
    }

    /// <summary>He would like to go on.</summary>
    private void BikeStop() => race.changjcaozuo.Emoji.Show(leads: false);
}
