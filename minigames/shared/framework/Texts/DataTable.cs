namespace BraskG;

/// <summary>A table as text: a line for remarks, one with the names of the columns, then the rows; cells end at commas.</summary>
public sealed class DataTable
{
    private DataTable(string[] columns, List<string[]> rows) => (Columns, Rows) = (columns, rows);

    public string[] Columns { get; }

    /// <summary>Each has as many cells as there are columns.</summary>
    public List<string[]> Rows { get; }

    /// <summary>Leaves out rows with more or fewer cells than columns, and empty lines.</summary>
    public static DataTable Read(string text)
    {
        var lines = text.Replace("\r", "").Split('\n');
        var columns = lines.Length > 1 ? lines[1].Split(',') : [];
        var rows = lines.Skip(2).Where(line => !string.IsNullOrWhiteSpace(line)).Select(line => line.Split(','));
        return new DataTable(columns, [.. rows.Where(row => row.Length == columns.Length)]);
    }
}
