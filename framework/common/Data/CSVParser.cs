using System.Text;
using System.Text.RegularExpressions;
using Engine;

/// <summary>
/// Tables as text: cells between commas, and lines like "{name}id,title" that name the columns. A cell holds neither a comma
/// nor a line end.
/// </summary>
public static partial class CSVParser
{
    private const string Names = "{name}";

    static CSVParser() => Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);

    public static RecordFile? Load(string filePath, string encodingName)
    {
        var encoding = Encoding.GetEncoding(encodingName);
        filePath = Path.GetFullPath(filePath);
        if (!File.Exists(filePath))
        {
            Log.Error("文件不存在:" + filePath);
            return null;
        }

        var table = new RecordFile();
        using var reader = new StreamReader(new FileStream(filePath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite), encoding);
        while (reader.ReadLine() is { } line)
            table.Add(line);
        return table;
    }

    /// <summary>Reads a table from a text; unlike in a file, empty lines don't count.</summary>
    public static RecordFile? LoadFileData(string? strFileData)
    {
        if (string.IsNullOrEmpty(strFileData))
        {
            Log.Error("文件内容为空");
            return null;
        }

        var table = new RecordFile();
        foreach (var line in strFileData.Replace("\r", "").Split('\n', StringSplitOptions.RemoveEmptyEntries))
            table.Add(line);
        return table;
    }

    public static bool Save(string filePath, RecordFile recordFile, string encodingName)
    {
        try
        {
            var encoding = Encoding.GetEncoding(encodingName);
            var text = string.Join("\r\n", recordFile.parsedData.Select(record => record.ToString(recordFile.colName)));
            SafeFile.Write(filePath, [.. encoding.Preamble, .. encoding.GetBytes(text)]);
            Log.Warning($"保存:{filePath}, 成功。");
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"保存:{filePath}, 失败。{error}");
            return false;
        }
    }

    [GeneratedRegex(@"\{.+\}[^,]*")]
    private static partial Regex Header();

    public class RecordFile
    {
        public List<string> colName = [];

        /// <summary>All lines, those that name things too.</summary>
        public List<RecordData> parsedData = [];

        /// <summary>The number of the last line that isn't data; the first one is 1.</summary>
        public int bias;

        /// <summary>A row of data, counted from 0, or null.</summary>
        public RecordData? GetRecord(int rowIdx)
        {
            if (rowIdx + bias < parsedData.Count)
                return parsedData[rowIdx + bias];

            Log.Error($"最大行数:{MaxRecord()},行数越界:{rowIdx + 1}");
            return null;
        }

        public List<RecordData> GetRecord(string colName, string? colValue) => parsedData.FindAll(record => record[colName] == colValue);

        /// <summary>The number of rows with data.</summary>
        public int MaxRecord() => parsedData.Count - bias;

        public void ClearRecord(bool bClearHeader)
        {
            var kept = bClearHeader ? 0 : bias;
            parsedData.RemoveRange(kept, parsedData.Count - kept);
        }

        internal void Add(string line)
        {
            var cells = line.Split(',');
            var record = new RecordData { idx = parsedData.Count + 1 };
            if (Header().Match(line) is { Success: true, Value: var header })
            {
                bias = record.idx;
                if (header.Contains(Names))
                    colName.AddRange([header.Replace(Names, ""), .. cells[1..]]);
            }

            for (var i = 0; i < cells.Length; i++)
                record.AddColValue(i, cells[i], colName);
            parsedData.Add(record);
        }
    }

    public class RecordData
    {
        /// <summary>The number of its line, from 1 on.</summary>
        public int idx;
        public Dictionary<string, string> data = [];

        public string? this[string colName] => data.GetValueOrDefault(colName);

        public bool AddColValue(int colIdx, string value, List<string> colName)
        {
            if (colIdx >= colName.Count)
            {
                Log.Error($"添加第{colIdx}列失败，超出最大列:{colName.Count}");
                return false;
            }

            data[colName[colIdx]] = value;
            return true;
        }

        public string ToString(List<string> colNameSet) => string.Join(',', colNameSet.Select(name => this[name]));
    }
}
