using Engine;
using Microsoft.Data.Sqlite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;

/// <summary>A database file, open for reading, with one question at a time. Whoever asks for the same path gets the same one.</summary>
public sealed class SQLite
{
    public const int SQLITE_OK = 0;
    public const int SQLITE_ERROR = 1;
    public const int SQLITE_ROW = 100;
    public const int SQLITE_DONE = 101;
    public const int SQLITE_OPEN_READONLY = 1;

    private SqliteConnection? connection;
    private SqliteCommand? question;
    private SqliteDataReader? rows;
    private bool isPaused;
    private string pathOrName = "";

    private static Dictionary<string, SQLite> All => Statics<State>.Now.All;

    /// <returns>Null if there is no such file, or if it can't be opened.</returns>
    public static SQLite? Create(string path)
    {
        if (All.TryGetValue(path, out var open))
            return open;

        var made = new SQLite();
        return made.Init(path) ? made : null;
    }

    public static void PauseAll()
    {
        foreach (var database in All.Values)
            database.Pause();
    }

    public static void ResumAll()
    {
        foreach (var database in All.Values.ToList())
            database.Resume();
    }

    public static void CloseAll()
    {
        foreach (var database in All.Values)
            database.Dispose();
        All.Clear();
    }

    public static void RemoveSingleDB(string path) => All.Remove(path);

    public bool Init(string path)
    {
        pathOrName = path;
        var file = FileUtils.Instance.FullPathForFilename(path);
        if (file == "")
            return false;

        try
        {
            connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Mode = SqliteOpenMode.ReadOnly, Pooling = false }.ConnectionString);
            connection.Open();
        }
        catch (SqliteException)
        {
            Dispose();
            Log.Warning($"SQLite can not open {path}");
            return false;
        }

        All.TryAdd(path, this);
        return true;
    }

    /// <summary>Asks something. Values from outside belong into the parameters: $0, $1 and so on.</summary>
    public int Prepare(string sql, params ReadOnlySpan<object> values)
    {
        Finalized();
        if (connection == null)
            return SQLITE_ERROR;

        try
        {
            question = connection.CreateCommand();
            question.CommandText = sql;
            for (var i = 0; i < values.Length; i++)
                question.Parameters.AddWithValue($"${i}", values[i]);
            rows = question.ExecuteReader();
            return SQLITE_OK;
        }
        catch (SqliteException error)
        {
            Finalized();
            return error.SqliteErrorCode;
        }
    }

    public int Step()
    {
        try
        {
            return rows == null ? SQLITE_ERROR : rows.Read() ? SQLITE_ROW : SQLITE_DONE;
        }
        catch (SqliteException error)
        {
            return error.SqliteErrorCode;
        }
    }

    public int ColumnCount() => rows?.FieldCount ?? 0;

    public int ColumnInt(int column) => unchecked((int)ColumnLong(column));

    public long ColumnLong(int column) => IsNothing(column) ? 0 : rows!.GetValue(column) is long number ? number : (long)ColumnDouble(column);

    public double ColumnDouble(int column) => IsNothing(column) ? 0 : rows!.GetDouble(column);

    public string? ColumnText(int column) => IsNothing(column) ? null : rows!.GetString(column);

    /// <summary>Forgets the question.</summary>
    public void Finalized()
    {
        rows?.Dispose();
        question?.Dispose();
        (rows, question) = (null, null);
    }

    /// <summary>Runs a statement that has no answer.</summary>
    public int Excute(string sql)
    {
        var result = Prepare(sql);
        Finalized();
        return result;
    }

    public void Dispose()
    {
        Finalized();
        connection?.Dispose();
        connection = null;
    }

    public void Close()
    {
        Dispose();
        All.Remove(pathOrName);
    }

    /// <summary>Lets go of the file until <see cref="Resume"/>.</summary>
    public void Pause()
    {
        Dispose();
        isPaused = true;
    }

    public void Resume()
    {
        if (isPaused)
            Init(pathOrName);
        isPaused = false;
    }

    private bool IsNothing(int column) => rows == null || column >= rows.FieldCount || rows.IsDBNull(column);

    private sealed class State : IDisposable
    {
        public readonly Dictionary<string, SQLite> All = [];

        public void Dispose()
        {
            foreach (var database in All.Values)
                database.Dispose();
        }
    }
}
