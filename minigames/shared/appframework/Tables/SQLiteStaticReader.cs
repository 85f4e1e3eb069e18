using System.Globalization;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;

/// <summary>
/// Reads a table row by row, and each row column by column. The first column is always the number of the row, from 1; rows are
/// asked for from 0. Where there is nothing to read, it gives 0, "" or false.
/// </summary>
public sealed class SQLiteStaticReader
{
    private readonly Dictionary<string, string> comboKey = [];
    private SQLite? database;
    private string tableName = "";
    private int columnIndex;
    private int columnCount;

    public static SQLiteStaticReader Create(string path)
    {
        var reader = new SQLiteStaticReader();
        reader.Init(path);
        return reader;
    }

    public bool Init(string path)
    {
        database = SQLite.Create(path);
        return database != null;
    }

    public void Close() => database?.Close();

    public bool OpenTable(string name)
    {
        if (database == null)
            return false;

        database.Finalized();
        (tableName, columnCount) = (name, 0);
        return true;
    }

    public int GetTableRowCount() => Ask(tableName, "select count(*) from {0}") && ReadNextRow() ? NextIntColumn() : 0;

    public bool ReadAtIndex(string table, int index) => Ask(table, "select rowid, * from {0} where rowid = $0", index + 1) && ReadNextRow();

    /// <summary>Prepares several rows, to be taken by <see cref="ReadNextRow"/>.</summary>
    /// <param name="count">How many follow the first.</param>
    public bool PreReadAtIndex(string table, int index, int count) =>
        Ask(table, "select rowid, * from {0} where rowid >= $0 and rowid <= $1", index + 1, index + 1 + count);

    /// <summary>Reads the first row with that value in a column.</summary>
    public bool ReadByKey(string table, string keyName, string keyValue) =>
        NameOf(table, keyName) is { } column && Ask(table, $"select rowid, * from {{0}} where {column} = $0", keyValue) && ReadNextRow();

    public void AddComboKey(string key, string value) => comboKey[key] = value;

    public void ClearComboKey() => comboKey.Clear();

    public bool ReadByComboKeyEnd(string table)
    {
        var isPrepared = ReadByComboKey(table, comboKey);
        comboKey.Clear();
        return isPrepared;
    }

    /// <summary>Prepares the rows that have all these values, to be taken by <see cref="ReadNextRow"/>.</summary>
    public bool ReadByComboKey(string table, IReadOnlyDictionary<string, string> keys)
    {
        var columns = keys.Keys.Select(key => NameOf(table, key)).ToList();
        if (columns.Count == 0 || columns.Contains(null))
            return false;

        var conditions = string.Join(" and ", columns.Select(static (column, number) => $"{column} = ${number}"));
        return Ask(table, $"select rowid, * from {{0}} where {conditions}", [.. keys.Values]);
    }

    public bool ReadNextRow()
    {
        columnIndex = 0;
        return database != null && database.Step() == SQLite.SQLITE_ROW;
    }

    public int NextIntColumn() => HasColumn ? database!.ColumnInt(columnIndex++) : 0;

    public long NextLongColumn() => HasColumn ? database!.ColumnLong(columnIndex++) : 0;

    public double NextDoubleColumn() => HasColumn ? database!.ColumnDouble(columnIndex++) : 0;

    public string NextTextColumn() => HasColumn ? database!.ColumnText(columnIndex++) ?? "" : "";

    /// <summary>The number of the row, if it is the first thing that is read of it; else -1.</summary>
    public int GetRow() => columnIndex == 0 ? NextIntColumn() : -1;

    public int ColumnCount() => database?.ColumnCount() ?? 0;

    private bool HasColumn => database != null && columnIndex < columnCount;

    /// <param name="question">Its {0} is the table, whose name must be one of the database.</param>
    private bool Ask(string table, string question, params ReadOnlySpan<object> values)
    {
        columnIndex = columnCount = 0;
        if (NameOf(table) is not { } name || database!.Prepare(string.Format(CultureInfo.InvariantCulture, question, name), values) != SQLite.SQLITE_OK)
            return false;

        columnCount = database.ColumnCount();
        return true;
    }

    /// <summary>Names can't be parameters, so only those count that the database has. Views don't: some have rows without end.</summary>
    private string? NameOf(string table, string? column = null)
    {
        if (database == null)
            return null;

        var isThere = column == null
            ? database.Prepare("select name from sqlite_master where type = 'table' and name = $0 collate nocase", table)
            : database.Prepare("select name from pragma_table_info($0) where name = $1 collate nocase", table, column);
        var name = isThere == SQLite.SQLITE_OK && database.Step() == SQLite.SQLITE_ROW ? database.ColumnText(0) : null;
        database.Finalized();
        return name == null ? null : $"\"{name.Replace("\"", "\"\"")}\"";
    }
}
