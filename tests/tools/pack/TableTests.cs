using Scripting;
using War.Common;
using War.Script;

namespace Pack.Tests;

public sealed class TableTests : PackTest
{
    [Fact]
    public void Tables_reach_scripts()
    {
        WriteSource("gamescp/prizes.csv", """
            name,worth:int32,size:float,corners:int16[2],parts:uint8[],names:string[2]
            "A ""red"" ball, large",-5,0.5,1;-2,7;8;9,a;b

            盒子,,,3;4,,c;d
            """);
        WriteSource("gamescp/about.csv", "id:uint8\n");
        Assert.Empty(Run());

        Assert.Equal("about,prizes", Read("t[0][2][1].name .. ',' .. t[0][2][2].name"));
        Assert.Equal("0", Read("string.format('%d', #t[1][2])"));
        Assert.Equal("A \"red\" ball, large|-5.0|0.5|-2.0|3.0|9.0|b", Read("r[1].name, r[1].worth, r[1].size, r[1].corners[1], r[1].parts.count, r[1].parts.data[2], r[1].names[1]"));
        Assert.Equal("盒子|0.0|0.0|4.0|0.0|nil|d", Read("r[2].name, r[2].worth, r[2].size, r[2].corners[1], r[2].parts.count, r[2].parts.data[0], r[2].names[1]"));
    }

    [Theory]
    [InlineData("id:int\n", "gamescp/things.csv(1): \"id:int\" is no column")]
    [InlineData("id:int8,name,id\n", "gamescp/things.csv(1): there are 2 columns \"id\"")]
    [InlineData("id:int8,name\n1,a\n\n300,b", "gamescp/things.csv(4): id: \"300\" is no int8")]
    [InlineData("id:int8[2]\n1;2;3", "gamescp/things.csv(2): id: \"1;2;3\" is no int8[2]")]
    [InlineData("id:int8,name\n1", "gamescp/things.csv(2): 1 cells for 2 columns")]
    [InlineData("name\na \"b\" c", "gamescp/things.csv(2): cell 1")]
    [InlineData("", "gamescp/things.csv(1): the names of the columns are missing")]
    public void Mistakes_are_named_with_their_line(string table, string error)
    {
        WriteSource("gamescp/things.csv", table);

        Assert.StartsWith(error, Assert.Single(Run()));
        Assert.False(IsPacked("gamescp/GameScheme.dsr"));
    }

    private static string Read(string values)
    {
        using var scripts = new ScriptState();
        var data = CBaseToolsExporter.CreateBaseToolsLib().CreateDataCenter();
        Assert.True(data.OpenDataSet(Engine.Assets.Folder + "/gamescp/GameScheme.dsr", Engine.Assets.Folder + "/gamescp", null), data.GetLastError());
        scripts.SetFunction("export", state => data.ExportDataToLua(new GameSchemeMgr.LuaInstance(state), -1, -1) ? 0 : throw new InvalidOperationException(data.GetLastError()));
        return (string)scripts.Run($$"""
            local t = {}
            export(t)
            local r = t[2][2]
            local shown = table.pack({{values}})
            for i = 1, shown.n do shown[i] = tostring(shown[i]) end
            return table.concat(shown, "|")
            """, "test")[0]!;
    }
}
