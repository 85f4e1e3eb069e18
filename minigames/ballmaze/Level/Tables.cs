using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>A level. The columns of the table fill the fields of the same names.</summary>
public sealed class LevelStaticItem : IStaticItem
{
    private int m_id;
    private int m_initBall;
    private int m_requiredBall;
    private string m_levelTemplate = "";

    public int Id => m_id;
    public int SelfIndex { get; set; }
    public int InitBall => m_initBall;
    public int RequiredBall => m_requiredBall;
    public string LevelTemplate => m_levelTemplate;
}

public sealed class LevelStatic(List<LevelStaticItem> rows) : StaticTable<LevelStaticItem>(rows);

/// <summary>The game's table, from the file that its template names.</summary>
public sealed class StaticPool : OneInLevel<StaticPool>
{
    private readonly StaticTables tables = new();

    public static T Get<T>() where T : class, IStatic => Instance.tables.Get<T>();

    /// <summary>The names of the columns come first, then three lines for people.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        tables.Register(new LevelStatic(CsvUtil.LoadObjects<LevelStaticItem>(Object.Get<GameMgr>().levelTextAsset.Bytes, CsvUtil.CreateConfig(true, 0, 4, 2))));
    }
}
