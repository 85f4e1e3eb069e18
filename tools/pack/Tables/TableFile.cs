using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using War.Common;

namespace Pack.Tables;

/// <summary>Writes a table as the client reads it: a head, the records, and the texts and lists to which these refer.</summary>
internal sealed class TableFile(IReadOnlyList<Column> columns)
{
    private readonly MemoryStream texts = new();
    private readonly Dictionary<string, int> places = [];
    private readonly BinaryWriter records = new(new MemoryStream());
    private int count;

    public IReadOnlyList<Column> Columns => columns;

    public int RecordLength => columns.Sum(static column => column.Length);

    /// <exception cref="FormatException">A cell doesn't fit its column.</exception>
    public void Add(IReadOnlyList<string> cells)
    {
        if (cells.Count != columns.Count)
            throw new FormatException($"{cells.Count} cells for {columns.Count} columns");

        for (var i = 0; i < columns.Count; i++)
            Write(columns[i], cells[i]);
        count++;
    }

    /// <param name="source">What it was made of.</param>
    public byte[] ToBytes(string source)
    {
        var file = new BinaryWriter(new MemoryStream());
        var recordBytes = ((MemoryStream)records.BaseStream).ToArray();
        file.Write(CDataChunk.Magic);
        file.Write(CDataChunk.HeadLength + recordBytes.Length + (int)texts.Length);
        file.Write((ushort)0); // indexes
        file.Write(RecordLength);
        file.Write(count);
        file.Write(Encoding.ASCII.GetBytes(Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(source))) + '\0'));
        file.Write(recordBytes);
        file.Write(texts.ToArray());
        return ((MemoryStream)file.BaseStream).ToArray();
    }

    private void Write(Column column, string cell)
    {
        try
        {
            if (column.IsList)
                records.Write(PlaceOf(column, cell));
            else if (column.Count == 1)
                WriteValue(records, column.Type, cell);
            else
                WriteAll(records, column.Type, SplitList(cell) is var items && items.Length == column.Count ? items : throw new FormatException());
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            throw new FormatException($"{column.Name}: \"{cell}\" is no {column}");
        }
    }

    private static string[] SplitList(string cell) => cell == "" ? [] : cell.Split(';');

    private void WriteAll(BinaryWriter to, string type, string[] items)
    {
        foreach (var item in items)
            WriteValue(to, type, item);
    }

    private void WriteValue(BinaryWriter to, string type, string text)
    {
        if (type == "string")
            to.Write(PlaceOf(text));
        else
            WriteNumber(to, type, text == "" ? "0" : text);
    }

    private static void WriteNumber(BinaryWriter to, string type, string text)
    {
        var culture = CultureInfo.InvariantCulture;
        switch (type)
        {
            case "int8": to.Write(sbyte.Parse(text, culture)); break;
            case "int16": to.Write(short.Parse(text, culture)); break;
            case "int32": to.Write(int.Parse(text, culture)); break;
            case "int64": to.Write(long.Parse(text, culture)); break;
            case "uint8": to.Write(byte.Parse(text, culture)); break;
            case "uint16": to.Write(ushort.Parse(text, culture)); break;
            case "uint32": to.Write(uint.Parse(text, culture)); break;
            case "uint64": to.Write(ulong.Parse(text, culture)); break;
            case "float": to.Write(float.Parse(text, NumberStyles.Float, culture)); break;
            case "double": to.Write(double.Parse(text, NumberStyles.Float, culture)); break;
        }
    }

    /// <summary>Equal texts share a place.</summary>
    private int PlaceOf(string text)
    {
        if (places.TryGetValue(text, out var place))
            return place;

        places[text] = place = (int)texts.Length;
        texts.Write(Encoding.UTF8.GetBytes(text));
        texts.WriteByte(0);
        return place;
    }

    private int PlaceOf(Column column, string cell)
    {
        var items = SplitList(cell);
        var list = new BinaryWriter(new MemoryStream());
        list.Write(items.Length);
        WriteAll(list, column.Type, items);

        var place = (int)texts.Length;
        texts.Write(((MemoryStream)list.BaseStream).ToArray());
        return place;
    }
}
