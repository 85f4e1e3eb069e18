using System.Text;

namespace War.Common;

/// <summary>What a description tells of a table file.</summary>
internal sealed class TDataFileInfo(IResObject2 described)
{
    public readonly int iFileID = described.GetPropertyInt("FILEID", 0);
    public readonly string strBinFileName = described.GetPropertyString("BIN_FILE_NAME", "");
    public readonly int dwRecordLen = described.GetPropertyInt("RECORD_LEN", 0);
    public readonly bool IsUtf8 = described.GetPropertyInt("STR_ENCODING", 0) != 0; // whatever the number is
    public readonly bool IsLittleEndian = described.GetPropertyInt("LITTLE_ENDIAN", 1) != 0;
    public readonly string strStructName = described.GetPropertyString("STRCUT_NAME", ""); // spelled so in all descriptions
    public readonly List<string> arrIndexStruct = FindIndexes(described);

    private static List<string> FindIndexes(IResObject2 described)
    {
        var names = new List<string>();
        while (described.GetPropertyString($"INDEX_NAME_{names.Count}", "") is var name and not "")
            names.Add(name);
        return names;
    }
}

/// <summary>
/// A table file: a head, a head for each index, the entries of the indexes, the records, and the texts and arrays to which
/// these refer. It is read anew for each export.
/// </summary>
internal sealed class CDataChunk(TDataFileInfo info, string path, IExternalFileSystem files)
{
    public const uint Magic = 0xFFEEDDBB;
    public const int HeadLength = 51;
    private const int Md5Capacity = 33;
    private const int IndexHeadLength = 12;

    private static readonly Encoding gbk = Encoding.GetEncoding("gbk", EncoderFallback.ExceptionFallback, DecoderFallback.ExceptionFallback);
    private static readonly UTF8Encoding utf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    public void ExportTo(CExportDataToLua exporter)
    {
        var stage = "读取文件时发生异常";
        try
        {
            var bytes = files.ReadAllBytes(path) ?? throw new DataSetException(files.GetLastError());
            var file = new CStreamReader(bytes, info.IsLittleEndian, info.IsUtf8 ? utf8 : gbk);

            stage = "加载数据块头结构发生异常";
            var (indexCount, recordLength, recordCount) = ReadHead(file);
            stage = "加载索引头结构发生异常";
            var indexes = ReadIndexHeads(file, indexCount);
            var indexAreas = indexes.ConvertAll(index => file.ReadArea(index.Length));
            var records = file.ReadArea((long)recordLength * recordCount);
            var texts = new SharedData(file.ReadRest());

            stage = "加载索引数据发生异常";
            for (var i = 0; i < indexes.Count; i++)
                exporter.ExportIndex(info, i, new Rows(indexAreas[i], texts, indexes[i].KeyLength, indexes[i].Count));
            stage = "加载记录数据发生异常";
            exporter.ExportRecords(info, new Rows(records, texts, recordLength, recordCount));
        }
        catch (DataSetException error)
        {
            throw new DataSetException($"{stage}.  File:{path}     Reason:{error.Message}");
        }
    }

    private static (int IndexCount, uint RecordLength, uint RecordCount) ReadHead(CStreamReader file)
    {
        var magic = file.ReadUINT32();
        file.ReadUINT32(); // the file's size
        var head = (file.ReadUINT16(), file.ReadUINT32(), file.ReadUINT32());
        file.SkipSTRING(Md5Capacity);
        return magic == Magic ? head : throw new DataSetException("文件识别标记错误");
    }

    private static List<IndexHead> ReadIndexHeads(CStreamReader file, int count)
    {
        file.AssertRemainBytes((long)count * IndexHeadLength);
        var heads = new List<IndexHead>(count);
        for (var i = 0; i < count; i++)
        {
            file.ReadUINT32(); // where the index begins, which follows from the others' lengths
            heads.Add(new IndexHead(file.ReadUINT32(), file.ReadUINT32()));
        }

        return heads;
    }

    private readonly record struct IndexHead(uint Length, uint KeyLength)
    {
        public uint Count => KeyLength == 0 ? 0 : Length / KeyLength;
    }
}

/// <summary>Records or index entries that lie one after the other.</summary>
internal sealed record Rows(CStreamReader Area, SharedData Texts, uint Length, uint Count);
