using System.Text;
using Scripting;
using War.Common;
using War.Script;

namespace Framework.Tests;

public sealed class DataSetTests : IDisposable
{
    private const string Layout = """
        <Key><f NAME="key" FIELD_TYPE="uint8"/></Key>
        <Thing>
            <f NAME="id" FIELD_TYPE="int32"/>
            <f NAME="name" FIELD_TYPE="int8" IS_POINTER="1"/>
            <f NAME="levels" FIELD_TYPE="int16" FIELD_COUNT="3"/>
            <f NAME="prizes" FIELD_TYPE="TInt8Array"/>
            <f NAME="worth" FIELD_TYPE="uint64"/>
        </Thing>
        """;

    private readonly ScriptState scripts = new();
    private readonly MemoryFiles files = [];
    private readonly IDataCenterLite data = CBaseToolsExporter.CreateBaseToolsLib().CreateDataCenter();

    public DataSetTests()
    {
        scripts.SetFunction("export", state =>
        {
            state.Push(data.ExportDataToLua(new GameSchemeMgr.LuaInstance(state), -1, state.Get<int>(-2)));
            return 1;
        });
        scripts.Run("T = {}");
    }

    public void Dispose() => scripts.Dispose();

    [Theory]
    [InlineData(false, "utf-8")]
    [InlineData(true, "gbk")]
    public void Tables_come_to_scripts_with_their_indexes(bool isBigEndian, string encoding)
    {
        files["thing.bin"] = Thing(isBigEndian, encoding).ToArray();
        Open($"""BIN_FILE_NAME="thing.bin" RECORD_LEN="26" STRCUT_NAME="Thing" INDEX_NAME_0="Key" LITTLE_ENDIAN="{(isBigEndian ? 0 : 1)}" STR_ENCODING="{(encoding == "gbk" ? 0 : 1)}" """);

        Assert.Equal("true", Run("export(0, T)"));
        Assert.Equal("26 2 2 5", Run("T[0].iRecordLen, #T[0][2], #T[0][1][0], T[0][1][0][2].key"));
        Assert.Equal("-7 木头 -1 3 nil", Run("T[0][2][1].id, T[0][2][1].name, T[0][2][1].levels[0], T[0][2][1].levels[2], T[0][2][1].levels[3]"));
        Assert.Equal("2 -2 9", Run("T[0][2][1].prizes.count, T[0][2][1].prizes.data[0], T[0][2][1].prizes.data[1]"));
        Assert.Equal("true 0", Run("T[0][2][1].worth == 2^53, T[0][2][2].prizes.count"));
        Assert.Equal("true 2", Run("export(-1, T), #T[0][2]"));
    }

    [Theory]
    [InlineData("number that no memory holds", "索引头")]
    [InlineData("records without length", "记录")]
    [InlineData("records of another length", "记录")]
    [InlineData("index longer than the file", "索引头")]
    [InlineData("array longer than the file", "记录")]
    [InlineData("text without end", "字符串读取错误, 流数据中未发现结束符")]
    [InlineData("another mark", "头结构")]
    [InlineData("nothing", "头结构")]
    public void Damaged_tables_are_refused(string damage, string stage)
    {
        files["thing.bin"] = damage switch
        {
            "number that no memory holds" => TableBytes.WithHead(26, uint.MaxValue).ToArray(),
            "records without length" => TableBytes.WithHead(0, uint.MaxValue).ToArray(),
            "records of another length" => TableBytes.WithHead(25, 1).U8(new int[40]).ToArray(),
            "index longer than the file" => TableBytes.WithHead(26, 0, uint.MaxValue, 1).ToArray(),
            "array longer than the file" => TableBytes.WithHead(26, 1).U32(1, 0).U16(1, 2, 3).U32(1).U64(1).U8(0).U32(int.MaxValue).ToArray(),
            "text without end" => TableBytes.WithHead(26, 1).U32(1, 0).U16(1, 2, 3).U32(0).U64(1).U8(1, 1).ToArray(),
            "another mark" => TableBytes.WithHead(26, 0, magic: 1).ToArray(),
            _ => [],
        };
        Open("""BIN_FILE_NAME="thing.bin" STRCUT_NAME="Thing" INDEX_NAME_0="Key" """);

        Assert.Equal("false", Run("export(0, T)"));
        Assert.Contains(stage, data.GetLastError());
        Assert.Contains("Reason:", data.GetLastError());
    }

    [Fact]
    public void An_array_that_all_records_share_cant_fill_the_memory()
    {
        const int Records = 10_000;
        files["lists.bin"] = TableBytes.WithHead(4, Records).U32(new uint[Records]).U32(1_000_000).U8(new int[1_000_000]).ToArray();
        Open("""BIN_FILE_NAME="lists.bin" STRCUT_NAME="List" """, """<List><f NAME="items" FIELD_TYPE="TUint8Array"/></List>""");

        Assert.Equal("false", Run("export(0, T)"));
        Assert.Contains("过大", data.GetLastError());
    }

    /// <summary>Whatever a byte is changed into, the answer is a table or an error.</summary>
    [Fact]
    public void No_damage_brings_the_client_down()
    {
        var whole = Thing().ToArray();
        files["thing.bin"] = whole;
        Open("""BIN_FILE_NAME="thing.bin" STRCUT_NAME="Thing" INDEX_NAME_0="Key" """);
        for (var i = 0; i < whole.Length; i++)
        {
            foreach (byte value in (ReadOnlySpan<byte>)[0, 0x7F, 0xFF])
            {
                var damaged = whole.ToArray();
                damaged[i] = value;
                files["thing.bin"] = damaged;
                Assert.Contains(Run("export(0, {})"), new[] { "true", "false" });
            }

            files["thing.bin"] = whole[..i];
            Assert.Equal("false", Run("export(0, {})"));
        }
    }

    [Theory]
    [InlineData("", "<FileInfo/>", "找不到StructDefine结点")]
    [InlineData("", "<StructDefine/>", "找不到FileInfo结点")]
    [InlineData("""FILEID="2" BIN_FILE_NAME="a" """, null, "文件ID异常.  iFileID:2  > 1")]
    [InlineData("", null, "bin文件名为NULL")]
    [InlineData("""BIN_FILE_NAME="missing" """, null, "加载数据文件发生错误.  FileID:0   Reason:missing文件不存在")]
    [InlineData("""BIN_FILE_NAME="../outside" """, null, "不在数据目录内")]
    [InlineData("""FILEID="one" """, null, "one")]
    [InlineData("", """<!DOCTYPE r [<!ENTITY a "aaaa">]><r>&a;</r>""", "DTD")]
    [InlineData("", "<FileInfo>", "FileInfo")]
    public void Damaged_descriptions_are_refused(string file, string? other, string error)
    {
        files.Add("../outside", "");
        files.Add("set.dsr", other == null ? Describe(file, "") : other.StartsWith("<!", StringComparison.Ordinal) ? other : $"<root>{other}</root>");

        Assert.False(data.OpenDataSet("set.dsr", "", files));
        Assert.Contains(error, data.GetLastError());
    }

    [Fact]
    public void A_set_that_cant_be_opened_gives_no_tables()
    {
        files.Add("set.dsr", Describe("""BIN_FILE_NAME="missing" """, ""));
        Assert.False(data.OpenDataSet("set.dsr", "", files));
        Assert.Equal("false", Run("export(-1, {})"));
    }

    [Theory]
    [InlineData("""<int32/>""", "int32  定义已经存在")]
    [InlineData("""<A><f FIELD_TYPE="int8"/></A>""", "A 结构中, 第0个字段的名称为空")]
    [InlineData("""<A><f NAME="b" FIELD_TYPE="B"/></A><B/>""", "A.b 数据类型异常,  Type:B  ")]
    [InlineData("""<A><f NAME="b" FIELD_TYPE="int8"/><f NAME="b" FIELD_TYPE="int8"/></A>""", "A.b (int8)无法添加到结构定义中, 请联系开发人员查证.")]
    public void Damaged_structures_are_refused(string structures, string error)
    {
        files.Add("set.dsr", $"<root><FileInfo/><StructDefine>{structures}</StructDefine></root>");

        Assert.False(data.OpenDataSet("set.dsr", "", files));
        Assert.Equal(error, data.GetLastError());
    }

    private static TableBytes Thing(bool isBigEndian = false, string encoding = "utf-8")
    {
        var name = new TableBytes(isBigEndian).Text("木头", encoding).ToArray();
        var end = (uint)name.Length;
        return TableBytes.WithHead(26, 2, indexLength: 2, keyLength: 1, isBigEndian: isBigEndian)
            .U8(4, 5)
            .U32(unchecked((uint)-7), 0).U16(-1, 2, 3).U32(end).U64((1UL << 53) + 1)
            .U32(0, 0).U16(4, 5, 6).U32(end + 6).U64(0)
            .Text("木头", encoding).U32(2).U8(-2, 9).U32(0);
    }

    private static string Describe(string file, string structures) => $"<root><FileInfo><file {file}/></FileInfo><StructDefine>{structures}</StructDefine></root>";

    private void Open(string file, string structures = Layout)
    {
        files["set.dsr"] = ResScriptCipher.Encrypt(Encoding.UTF8.GetBytes(Describe(file, structures)));
        Assert.True(data.OpenDataSet("set.dsr", "", files), data.GetLastError());
    }

    /// <returns>The values, as scripts write them.</returns>
    private string Run(string values) => (string)scripts.Run($$"""
        local shown = table.pack({{values}})
        for i = 1, shown.n do shown[i] = math.type(shown[i]) and string.format("%.0f", shown[i]) or tostring(shown[i]) end
        return table.concat(shown, " ")
        """, "test")[0]!;
}
