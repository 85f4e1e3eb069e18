using Engine;
using Vesk.MiniGameBase;

namespace TrampolineRace;

/// <summary>How the rival plays a level. The columns of the table fill the fields of the same names.</summary>
public sealed class LevelStaticItem : IStaticItem
{
    public int m_id;

    /// <summary>Seconds between two throws.</summary>
    public float m_aiShotInterval;

    // How often he hits, in percent, by how many goals he is ahead or behind.
    public int m_aiLead4target;
    public int m_aiLead3target;
    public int m_aiLead2target;
    public int m_aiLead1target;
    public int m_aiDrawPlayer;
    public int m_aiFall1target;
    public int m_aiFall2target;
    public int m_aiFall3target;
    public int m_aiFall4target;

    public int Id => m_id;
    public int SelfIndex { get; set; }

    /// <param name="lead">How many goals the rival is ahead.</param>
    public int RateAt(int lead) => lead switch
    {
        >= 4 => m_aiLead4target,
        3 => m_aiLead3target,
        2 => m_aiLead2target,
        1 => m_aiLead1target,
        0 => m_aiDrawPlayer,
        -1 => m_aiFall1target,
        -2 => m_aiFall2target,
        -3 => m_aiFall3target,
        _ => m_aiFall4target,
    };
}

public sealed class LevelStatic(List<LevelStaticItem> rows) : StaticTable<LevelStaticItem>(rows);

/// <summary>The game's table, from the file that its template names.</summary>
public sealed class StaticPool : OneInLevel<StaticPool>
{
    public TextAsset mLevelObj = null!;

    private readonly StaticTables tables = new();

    public static T Get<T>() where T : class, IStatic => Instance.tables.Get<T>();

    /// <summary>The names of the columns come first, then three lines for people.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        tables.Register(new LevelStatic(CsvUtil.LoadObjects<LevelStaticItem>(new StringReader(mLevelObj.Text), CsvUtil.CreateConfig(true, 0, 4, 2))));
    }
}
