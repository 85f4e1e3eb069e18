using System.ComponentModel;
using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using Engine;

namespace Vesk.MiniGameBase;

/// <param name="strict">Whether lines with too few cells are reported.</param>
/// <param name="fieldLineNum">The line with the names of the columns, from 0.</param>
/// <param name="dataStartLineNum">The first line with data.</param>
/// <param name="dataStartColumnNum">The first column that counts.</param>
public record struct CsvConfig(bool strict, int fieldLineNum, int dataStartLineNum, int dataStartColumnNum);

/// <summary>
/// Tables as records, and back. A column "max_speed" belongs to the member m_maxSpeed; the names of members are compared
/// without regard to case.
/// </summary>
public static partial class CsvUtil
{
    private const BindingFlags AnyMember = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase;

    public static CsvConfig CreateConfig(bool strict, int fieldLineNum, int startLineNum, int startColumnNum) =>
        new(strict, fieldLineNum, startLineNum, startColumnNum);

    public static List<T> LoadObjects<T>(string filename, CsvConfig csvConfig) where T : new()
    {
        using var reader = new StreamReader(filename);
        return LoadObjects<T>(reader, csvConfig);
    }

    public static List<T> LoadObjects<T>(byte[] datas, CsvConfig csvConfig) where T : new()
    {
        using var reader = new StreamReader(new MemoryStream(datas));
        return LoadObjects<T>(reader, csvConfig);
    }

    public static List<T> LoadObjects<T>(TextReader rdr, CsvConfig config) where T : new()
    {
        var columns = ReadHeader(rdr, config);
        var objects = new List<T>();
        while (columns.Count > 0 && rdr.ReadLine() is { } line)
        {
            var cells = Split(line);
            object record = new T(); // boxed, if it is a struct
            var isUsed = false;
            foreach (var (name, column) in columns)
            {
                if (column < cells.Count)
                    isUsed |= Store(record, name, cells[column], line);
                else if (config.strict)
                    Log.Warning($"CsvUtil: error parsing line '{line}': not enough fields");
            }

            if (isUsed)
                objects.Add((T)record);
        }

        return objects;
    }

    /// <summary>The rows of a table, as far as it holds whole numbers: those in the given columns, which its first line names.</summary>
    public static List<Dictionary<string, int>> LoadNumbers(string text, params string[] columns)
    {
        var lines = text.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var names = lines[0].Split(',');
        return [.. lines.Skip(1).Select(line => names.Zip(line.Split(',')).Where(cell => columns.Contains(cell.First)).ToDictionary(static cell => cell.First, cell => NumberIn(cell.Second, cell.First, line)))];
    }

    public static void LoadObject<T>(string filename, T destObject) where T : class
    {
        using var reader = new StreamReader(filename);
        LoadObject(reader, destObject);
    }

    /// <summary>Reads lines of a member's name and its value.</summary>
    public static void LoadObject<T>(TextReader rdr, T destObject) where T : class
    {
        while (rdr.ReadLine() is { } line)
        {
            if (line.StartsWith('#'))
                continue;

            var cells = Split(line);
            if (cells.Count >= 2)
                Store(destObject, RemoveSpace(cells[0]), cells[1], line);
            else
                Log.Warning($"CsvUtil: ignoring line '{line}': not enough fields");
        }
    }

    public static void SaveObject<T>(T obj, string filename)
    {
        using var writer = new StreamWriter(filename, append: false, Encoding.UTF8);
        SaveObject(obj, writer);
    }

    public static void SaveObject<T>(T obj, TextWriter w) =>
        w.Write(string.Join(Environment.NewLine, FieldsOf<T>().Select(field => $"{field.Name},{TextOf(obj, field)}")));

    public static void SaveObjects<T>(T[] objs, string filename)
    {
        using var writer = new StreamWriter(filename, append: false, Encoding.UTF8);
        SaveObjects(objs, writer);
    }

    public static void SaveObjects<T>(T[] objs, TextWriter w)
    {
        var fields = FieldsOf<T>();
        WriteHeader(fields, w);
        for (var i = 0; i < objs.Length; i++)
        {
            if (i > 0)
                w.Write(Environment.NewLine);
            WriteObjectToLine(objs[i], fields, w);
        }
    }

    public static void WriteHeader(FieldInfo[] fi, TextWriter w) => w.WriteLine(string.Join(',', fi.Select(field => field.Name)));

    public static void WriteObjectToLine<T>(T obj, FieldInfo[] fi, TextWriter w) => w.Write(string.Join(',', fi.Select(field => TextOf(obj, field))));

    private static Dictionary<string, int> ReadHeader(TextReader reader, CsvConfig config)
    {
        var columns = new Dictionary<string, int>();
        for (var i = 0; i < config.dataStartLineNum && reader.ReadLine() is { } line; i++)
        {
            if (i != config.fieldLineNum)
                continue;

            var cells = Split(line);
            for (var column = config.dataStartColumnNum; column < cells.Count; column++)
                if (!cells[column].Trim().StartsWith('#'))
                    columns[MemberNameOf(RemoveSpace(cells[column]))] = column;
        }

        return columns;
    }

    /// <summary>"max_speed" becomes "m_maxSpeed", "item_array" "m_itemText".</summary>
    private static string MemberNameOf(string column)
    {
        var parts = column.Split('_');
        return "m_" + parts[0] + string.Concat(parts.Skip(1).Where(part => part != "")
            .Select(part => part == "array" ? "Text" : char.ToUpperInvariant(part[0]) + part[1..]));
    }

    private static string RemoveSpace(string text) => string.Concat(text.Where(letter => !char.IsWhiteSpace(letter)));

    /// <summary>The cells of a line.</summary>
    public static List<string> Split(string line) => Cell().Matches(line).Select(match => match.Groups["x"].Value).ToList();

    /// <summary>An empty cell before a comma, a quoted one, or a plain one.</summary>
    [GeneratedRegex("""(((?<x>(?=[,\r\n]+))|"(?<x>([^"]|"")+)"|(?<x>[^,\r\n]+)),?)""", RegexOptions.ExplicitCapture)]
    private static partial Regex Cell();

    private static int NumberIn(string cell, string column, string line) =>
        int.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : throw Fault(cell, column, line, "that is no whole number");

    private static InvalidDataException Fault(string cell, string column, string line, string reason) =>
        new($"A table's line \"{line}\" has \"{cell}\" as \"{column}\": {reason}");

    /// <param name="line">Where it stands, for reports.</param>
    private static bool Store(object record, string name, string cell, string line)
    {
        var type = record.GetType();
        var property = Array.Find(type.GetProperties(AnyMember), property => IsNamed(property, name) && property.CanWrite);
        property?.SetValue(record, Value(property.PropertyType));

        var field = Array.Find(type.GetFields(AnyMember), field => IsNamed(field, name));
        field?.SetValue(record, Value(field.FieldType));
        return property != null || field != null;

        object? Value(Type type)
        {
            try
            {
                return Convert(cell, type);
            }
            catch (Exception error) when (error is ArgumentException or FormatException or NotSupportedException)
            {
                throw Fault(cell, name, line, error.Message);
            }
        }
    }

    private static bool IsNamed(MemberInfo member, string name) => string.Equals(member.Name, name, StringComparison.OrdinalIgnoreCase);

    private static object? Convert(string cell, Type type) =>
        type == typeof(string) ? cell : TypeDescriptor.GetConverter(type).ConvertFromInvariantString(cell);

    private static FieldInfo[] FieldsOf<T>() => typeof(T).GetFields();

    private static string TextOf(object? record, FieldInfo field)
    {
        var text = System.Convert.ToString(field.GetValue(record), CultureInfo.InvariantCulture) ?? "";
        return text.StartsWith('"') || text.AsSpan().ContainsAny(",;\n") ? $"\"{text.Replace("\"", "\"\"")}\"" : text;
    }
}
