using Engine;
using Vesk.MiniGameBase;

namespace BlobArena;

/// <summary>The game's tables, from the files that its template names.</summary>
public sealed class StaticPool : OneInLevel<StaticPool>
{
    public TextAsset mLevelObj = null!;
    public TextAsset mGlobalConfigObj = null!;
    public TextAsset mRateObj = null!;
    public TextAsset mRobotObj = null!;

    private readonly StaticTables tables = new();
    private readonly Dictionary<ERateType, List<RateStaticItem>> rates = [];

    public static T Get<T>() where T : class, IStatic => Instance.tables.Get<T>();

    /// <summary>In the order of the table; an error if there are none of that type.</summary>
    public static List<RateStaticItem> GetRateListByType(ERateType type) => Instance.rates[type];

    /// <summary>A row of the general settings.</summary>
    public static GlobalConfigStaticItem Global(int id) =>
        Get<GlobalConfigStatic>().GetByKey(id) ?? throw new InvalidDataException($"The table of settings has no row {id}.");

    protected override void OnCreate()
    {
        base.OnCreate();
        tables.Register(new LevelStatic(Read<LevelStaticItem>(mLevelObj)));
        tables.Register(new GlobalConfigStatic(Read<GlobalConfigStaticItem>(mGlobalConfigObj)));
        tables.Register(new RateStatic(Read<RateStaticItem>(mRateObj)));
        tables.Register(new RobotStatic(Read<RobotStaticItem>(mRobotObj)));
        var all = Get<RateStatic>();
        for (var i = 0; i < all.Count; i++)
        {
            var rate = all.Get(i)!;
            var type = (ERateType)(rate.Type - 1);
            if (!rates.TryGetValue(type, out var list))
                rates.Add(type, list = []);
            list.Add(rate);
        }
    }

    /// <summary>The names of the columns come first, then three lines for people.</summary>
    private static List<T> Read<T>(TextAsset file) where T : new() =>
        CsvUtil.LoadObjects<T>(new StringReader(file.Text), CsvUtil.CreateConfig(true, 0, 4, 2));
}
