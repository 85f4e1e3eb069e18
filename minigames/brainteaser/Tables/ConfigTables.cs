using System.Globalization;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;

namespace VeskBrainTeaser.Scripts.CSharp.Data.Static;

/// <summary>A table in a database. Each row is read when it is first asked for.</summary>
public abstract class DatabaseStatic<T>(string name) : IStatic where T : class
{
    private readonly Dictionary<int, T> byId = [];
    private readonly Dictionary<int, T> byIndex = [];
    private SQLiteStaticReader reader = null!;

    public int Count { get; private set; }

    public void Parse()
    {
        reader = SQLiteStaticReader.Create(Databases.PathOf(name));
        if (reader.OpenTable(name))
            Count = reader.GetTableRowCount();
    }

    /// <param name="index">From 0.</param>
    public T? Get(int index)
    {
        if (index < 0 || index >= Count)
            return null;
        return byIndex.TryGetValue(index, out var known) ? known : reader.ReadAtIndex(name, index) ? Take() : null;
    }

    public T? GetByKey(int key) =>
        byId.TryGetValue(key, out var known) ? known : reader.ReadByKey(name, "id", key.ToString(CultureInfo.InvariantCulture)) ? Take() : null;

    /// <summary>The rows that have all these values.</summary>
    /// <returns>Null if there are no such columns.</returns>
    public List<T>? GetByComboKey(IReadOnlyDictionary<string, string> keys)
    {
        if (!reader.ReadByComboKey(name, keys))
            return null;

        var found = new List<T>();
        while (reader.ReadNextRow())
            found.Add(Take());
        return found;
    }

    protected abstract (int Id, T Item) Read(SQLiteStaticReader row);

    private T Take()
    {
        var index = reader.GetRow() - 1;
        var (id, item) = Read(reader);
        byId[id] = byIndex[index] = item;
        return item;
    }
}

public sealed record GlobalConfigItem(int Id, int Param1, string Param2, string Desc);

/// <summary>Single numbers: 5 are the coins for a passed level, 2 by how many ten-thousandths an advert multiplies them.</summary>
public sealed class GlobalConfigStatic() : DatabaseStatic<GlobalConfigItem>("global_config")
{
    protected override (int Id, GlobalConfigItem Item) Read(SQLiteStaticReader row)
    {
        var item = new GlobalConfigItem(row.NextIntColumn(), row.NextIntColumn(), row.NextTextColumn(), row.NextTextColumn());
        return (item.Id, item);
    }
}

public sealed record SignItem(int Id, int RewardType, int Count);

/// <summary>What each day of a week brings.</summary>
public sealed class SignStatic() : DatabaseStatic<SignItem>("sign")
{
    protected override (int Id, SignItem Item) Read(SQLiteStaticReader row)
    {
        var item = new SignItem(row.NextIntColumn(), row.NextIntColumn(), row.NextIntColumn());
        return (item.Id, item);
    }
}

/// <param name="Cost">1 for an advert, 2 for coins.</param>
/// <param name="GoodsCount">Bulbs.</param>
public sealed record StoreItem(int Id, int Cost, int CostCount, int Goods, int GoodsCount);

public sealed class StoreStatic() : DatabaseStatic<StoreItem>("store")
{
    protected override (int Id, StoreItem Item) Read(SQLiteStaticReader row)
    {
        var item = new StoreItem(row.NextIntColumn(), row.NextIntColumn(), row.NextIntColumn(), row.NextIntColumn(), row.NextIntColumn());
        return (item.Id, item);
    }
}
