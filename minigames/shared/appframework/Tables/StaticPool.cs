using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;

/// <summary>A table of the game's fixed data.</summary>
public interface IStatic
{
    void Parse();
}

/// <summary>Keeps one table of each class, which is parsed when it is first asked for.</summary>
public sealed class StaticPool
{
    private readonly Dictionary<string, IStatic> tables = [];

    private StaticPool()
    {
    }

    public static StaticPool GetInstance() => Statics<StaticPool>.Now;

    public static T Get<T>() where T : IStatic, new()
    {
        var tables = GetInstance().tables;
        if (tables.TryGetValue(typeof(T).Name, out var known))
            return (T)known;

        var made = new T();
        tables[typeof(T).Name] = made; // before it is read, since that may ask for it
        try
        {
            made.Parse();
        }
        catch
        {
            tables.Remove(typeof(T).Name); // or it would count as empty
            throw;
        }

        return made;
    }

    public static void destory() => GetInstance().tables.Clear();
}
