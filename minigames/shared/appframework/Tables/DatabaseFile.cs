using System.Globalization;
using Microsoft.Data.Sqlite;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;

/// <summary>Makes a database file of a table in text form.</summary>
public static class DatabaseFile
{
    /// <summary>Takes the place of an older file when it is complete.</summary>
    /// <param name="rows">The first has the names of the columns.</param>
    public static void Write(string path, string table, List<List<string>> rows)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var half = $"{path}.{Guid.NewGuid():N}";
        try
        {
            using (var database = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = half, Pooling = false }.ConnectionString))
            {
                database.Open();
                using var all = database.BeginTransaction();
                Run(database, $"create table {Quote(table)} ({string.Join(", ", rows[0].Select((name, column) => $"{Quote(name)} {KindOf(rows, column)}"))})");
                var places = string.Join(", ", rows[0].Select(static (_, column) => $"${column}"));
                foreach (var row in rows.Skip(1))
                    Run(database, $"insert into {Quote(table)} values ({places})", [.. row.Select(ValueOf)]);
                all.Commit();
            }

            File.Move(half, path, overwrite: true);
        }
        finally
        {
            File.Delete(half);
        }
    }

    private static string Quote(string name) => $"\"{name.Replace("\"", "\"\"")}\"";

    private static string KindOf(List<List<string>> rows, int column) => rows.Skip(1).All(row => ValueOf(row[column]) is long) ? "integer" : "text";

    private static object ValueOf(string cell) => long.TryParse(cell, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : cell;

    private static void Run(SqliteConnection database, string sql, params ReadOnlySpan<object> values)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i}", values[i]);
        command.ExecuteNonQuery();
    }
}
