namespace WheelScribble;

/// <summary>Where the things of a race find each other. Each race has its own.</summary>
public sealed class MyGameManager
{
    public static MyGameManager Instance => WheelScribbleEnter.Instance.Race;

    public int leveNum { get; init; }

    /// <summary>The player.</summary>
    public TireCreate changjcaozuo { get; set; } = null!;

    /// <summary>The rival, or null.</summary>
    public AILogic? aicaozuo { get; set; }

    public CJManager cjkongzhiqi { get; set; } = null!;

    public EffControl effkongzhi { get; set; } = null!;

    public EndEffect end { get; set; } = null!;

    public ReachEnd EndKongzhi { get; set; } = null!;

    public UIDistance uidis { get; set; } = null!;

    public UIPlayerInfo plinfo { get; set; } = null!;

    /// <summary>From the end of the countdown to the finish.</summary>
    public bool isgame { get; set; }

    public void StarGame()
    {
        if (isgame)
            return;

        isgame = true;
        changjcaozuo.Staryouxi();
        cjkongzhiqi.Star();
        if (aicaozuo != null)
            aicaozuo.Staryouxi();
    }
}
