using System.Text;
using System.Xml.Linq;
using War.Common;

namespace Pack.Tables;

/// <summary>
/// The tables of the game and the description that names them. Table 0 lists the names of the others, so that scripts needn't
/// know their numbers.
/// </summary>
internal sealed class DataSet(Job job)
{
    public const string Folder = "gamescp/";

    private readonly XElement files = new("FileInfo");
    private readonly XElement types = new("StructDefine");

    public static void Convert(Job job) => new DataSet(job).Write();

    private void Write()
    {
        var names = new TableFile([Column.Parse("name")]);
        foreach (var source in job.Sources)
            names.Add([Path.GetFileNameWithoutExtension(source)]);
        Add("tables", names, "");
        foreach (var source in job.Sources)
            job.Try(source, () => Add(Path.GetFileNameWithoutExtension(source), Read(job, source), job.ReadText(source)));

        var description = new XElement("root", files, types).ToString();
        if (job.Errors.IsEmpty)
            job.Write(Folder + "GameScheme.dsr", ResScriptCipher.Encrypt(Encoding.UTF8.GetBytes(description)));
    }

    /// <exception cref="SourceException">A row or a cell doesn't fit the names of the columns, which tell their types.</exception>
    public static TableFile Read(Job job, string source)
    {
        TableFile? table = null;
        foreach (var (number, cells) in CsvFile.Read(job, source))
        {
            try
            {
                if (table == null)
                    table = new TableFile(ParseHead(cells));
                else
                    table.Add(cells);
            }
            catch (FormatException error)
            {
                throw new SourceException(source, number, error.Message);
            }
        }

        return table ?? throw new SourceException(source, 1, "the names of the columns are missing");
    }

    private static List<Column> ParseHead(IReadOnlyList<string> cells)
    {
        var columns = cells.Select(Column.Parse).ToList();
        var twice = columns.GroupBy(static column => column.Name).FirstOrDefault(static group => group.Count() > 1);
        return twice == null ? columns : throw new FormatException($"there are {twice.Count()} columns \"{twice.Key}\"");
    }

    private void Add(string name, TableFile table, string source)
    {
        var id = files.Elements().Count();
        var type = $"Record{id}";
        job.Write($"{Folder}{name}.bin", table.ToBytes(source));
        types.Add(new XElement(type, table.Columns.Select(static column => new XElement(
            "field", new XAttribute("NAME", column.Name), new XAttribute("FIELD_TYPE", column.FieldType), new XAttribute("FIELD_COUNT", column.Count)))));
        files.Add(new XElement(
            "file", new XAttribute("FILEID", id), new XAttribute("BIN_FILE_NAME", name + ".bin"), new XAttribute("STRCUT_NAME", type),
            new XAttribute("RECORD_LEN", table.RecordLength), new XAttribute("STR_ENCODING", 1)));
    }
}
