namespace Vesk.MiniGameBase;

/// <summary>A row of a small table that is only read.</summary>
public interface IStaticItem
{
    int Id { get; }

    /// <summary>Its place in the table, from 0.</summary>
    int SelfIndex { get; set; }
}

public interface IStatic
{
    /// <summary>Makes the rows known by their ids. One that occurs twice is an error.</summary>
    void Parse();
}

/// <summary>Rows in the order of their file, and by id.</summary>
public abstract class StaticTable<T>(List<T> rows) : IStatic where T : class, IStaticItem
{
    private readonly Dictionary<int, T> byId = [];

    public int Count => rows.Count;

    public void Parse()
    {
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].SelfIndex = i;
            byId.Add(rows[i].Id, rows[i]);
        }
    }

    public T? Get(int index) => index >= 0 && index < rows.Count ? rows[index] : null;

    public T? GetByKey(int id) => byId.GetValueOrDefault(id);
}

/// <summary>The tables of a game, one of each class.</summary>
public sealed class StaticTables
{
    private readonly Dictionary<Type, IStatic> tables = [];

    public void Register<T>(T table) where T : class, IStatic
    {
        table.Parse();
        tables.Add(typeof(T), table);
    }

    public T Get<T>() where T : class, IStatic => (T)tables[typeof(T)];

    public void Clear() => tables.Clear();
}
