using Engine;

namespace WheelScribble;

/// <summary>Gives the crown to whoever leads.</summary>
public sealed class CJManager : Component
{
    private const float Lead = 3;

    public SceneObject wangguan = null!;

    /// <summary>Signs for rivals.</summary>
    public List<Sprite> icons = [];

    private MyGameManager race = null!;

    /// <summary>Whether the player wears it.</summary>
    public bool iswanguang { get; private set; } = true;

    public void Star() => Crown(players: true, isQuiet: true);

    /// <summary>The winner keeps it.</summary>
    public void Over(bool won) => Crown(won || race.aicaozuo == null);

    protected override void OnCreate()
    {
        race = MyGameManager.Instance;
        race.cjkongzhiqi = this;
    }

    protected override void OnUpdate()
    {
        if (!race.isgame || race.aicaozuo == null)
            return;

        var ahead = race.changjcaozuo.Z - race.aicaozuo.Z;
        if (iswanguang ? ahead < -Lead : ahead > Lead)
            Crown(!iswanguang);
    }

    private void Crown(bool players, bool isQuiet = false)
    {
        Rider leader = players ? race.changjcaozuo : race.aicaozuo!;
        Rider? other = players ? race.aicaozuo : race.changjcaozuo;
        iswanguang = players;
        wangguan.Active = true;
        if (leader.mankongzhi.isflag)
            return;

        if (other != null)
            other.mankongzhi.OnHideWangGuan();
        leader.mankongzhi.OnsetWangGuan(wangguan);
        if (!isQuiet)
            SoundManager.Ins.PlaySoundByType(SoundType.ChangeCrown);
    }
}
