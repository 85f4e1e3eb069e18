using Engine;
using Engine.Tests;

namespace Framework.Tests;

public sealed class CSVParserTests : EngineTest
{
    [Fact]
    public void Rows_are_found_by_place_and_by_cell()
    {
        var table = CSVParser.LoadFileData("{name}id,title,count\r\n\r\n{type}int,string,int\n1,a,5\n2,b\n")!;
        Assert.Equal(2, table.MaxRecord());
        Assert.Equal("b", table.GetRecord(1)!["title"]);
        Assert.Null(table.GetRecord(1)!["count"]);
        Assert.Equal(4, Assert.Single(table.GetRecord("title", "b")).idx);

        Assert.Null(table.GetRecord(2));
        Assert.Equal(["最大行数:2,行数越界:3"], Play.Errors);
        Assert.Null(CSVParser.LoadFileData(""));
        Assert.Null(CSVParser.Load("nowhere.csv", "utf-8"));
        table.ClearRecord(false);
        Assert.Equal((0, 2), (table.MaxRecord(), table.parsedData.Count));
    }

    [Theory]
    [InlineData("utf-8")]
    [InlineData("gb2312")]
    public void A_table_is_saved_as_it_was_read(string encoding)
    {
        var path = Path.Combine(Folders.Temporary, "table.csv");
        Assert.True(CSVParser.Save(path, CSVParser.LoadFileData("{name}id,title\n1,木头\n2")!, encoding));
        var table = CSVParser.Load(path, encoding)!;
        Assert.Equal("{name}id,title", table.parsedData[0].ToString(table.colName));
        Assert.Equal("木头", table.GetRecord(0)!["title"]);
        Assert.Equal("", table.GetRecord(1)!["title"]);

        Assert.False(CSVParser.Save("/proc/nowhere/table.csv", table, encoding));
    }
}
