using System.Globalization;
using System.Text;
using Engine;

namespace BoxRunner;

/// <summary>Records that are made of the lines of a table.</summary>
public abstract class BaseConfig : DataAsset
{
    public TextAsset? Table;

    /// <param name="headContents">The names of the columns.</param>
    /// <param name="data">The cells of each line.</param>
    public abstract void ReSet(List<string> headContents, List<List<string>> data);

    protected static int NumberOf(string cell) => int.Parse(cell, CultureInfo.InvariantCulture);

    /// <summary>Reads the table, when somebody first asks for a record.</summary>
    protected void Import()
    {
        var lines = (Table != null ? Table.Text : "").Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries).Select(Split).ToList();
        ReSet(lines.FirstOrDefault() ?? [], [.. lines.Skip(1)]);
    }

    /// <summary>Cells that hold commas stand in quotes.</summary>
    private static List<string> Split(string line)
    {
        var cells = new List<string>();
        var cell = new StringBuilder();
        var isQuoted = false;
        foreach (var letter in line)
        {
            if (letter == '"')
                isQuoted = !isQuoted;
            else if (letter == ',' && !isQuoted)
                End();
            else
                cell.Append(letter);
        }

        End();
        return cells;

        void End()
        {
            cells.Add(cell.ToString());
            cell.Clear();
        }
    }
}

/// <typeparam name="T">The record of a line.</typeparam>
public abstract class BaseConfig<T> : BaseConfig where T : class
{
    private List<T>? rows;

    public List<T> infos
    {
        get
        {
            if (rows == null)
                Import();
            return rows!;
        }
    }

    /// <summary>Should a line be wrong, those before it stay.</summary>
    public override void ReSet(List<string> headContents, List<List<string>> data)
    {
        rows = [];
        foreach (var cells in data)
            rows.Add(MakeInfo(cells));
    }

    /// <summary>The first record with that number.</summary>
    public virtual T? GetInfo(int id) => infos.Find(info => IdOf(info) == id);

    protected abstract T MakeInfo(List<string> cells);

    protected abstract int IdOf(T info);
}
