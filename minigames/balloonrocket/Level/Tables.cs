using Engine;
using Vesk.MiniGameBase;

namespace BalloonRocket;

/// <summary>Which template a level has. The columns of the table fill the fields of the same names.</summary>
public sealed class LevelStaticItem : IStaticItem
{
    private int m_id;
    private string m_templateName = "";

    public int Id => m_id;
    public string TemplateName => m_templateName;
    public int SelfIndex { get; set; }
}

public sealed class LevelStatic(List<LevelStaticItem> rows) : StaticTable<LevelStaticItem>(rows);

/// <summary>The game's table, from the file that its template names.</summary>
public sealed class StaticPool : OneInLevel<StaticPool>
{
    public TextAsset levelObj = null!;

    private readonly StaticTables tables = new();

    public static T Get<T>() where T : class, IStatic => Instance.tables.Get<T>();

    /// <summary>The names of the columns come first, then three lines for people.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        tables.Register(new LevelStatic(CsvUtil.LoadObjects<LevelStaticItem>(levelObj.Bytes, CsvUtil.CreateConfig(true, 0, 4, 2))));
    }
}
