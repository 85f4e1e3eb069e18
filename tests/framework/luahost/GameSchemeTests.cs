using System.Text;
using Engine;
using War.Script;

namespace Framework.Tests;

public sealed class GameSchemeTests : HostTest
{
    private const string Description = """
        <root>
            <FileInfo><file BIN_FILE_NAME="words.bin" STRCUT_NAME="Word"/></FileInfo>
            <StructDefine><Word><f NAME="text" FIELD_TYPE="string"/></Word></StructDefine>
        </root>
        """;

    private static GameSchemeMgr Schemes => GameSchemeMgr.Instance!;

    [Fact]
    public void Scripts_read_tables_once_they_are_open()
    {
        PackWords("gamescp", "GameScheme.dsr", "wood");
        Start();
        Assert.Null(Get("ExportGameSchemeToLua"));

        var calls = 0;
        Schemes.Init(() => calls++);
        Schemes.Init(() => calls++);
        Play.RunFrames(10);
        Schemes.Init(() => calls++);

        Assert.Equal(1, calls);
        Assert.Equal("wood", Get("(function() local t = {}; assert(ExportGameSchemeToLua(0, t)); return t[0][2][1].text end)()"));
        Assert.Equal(false, Get("ExportGameSchemeToLua({}, 0)"));
        Assert.Empty(Play.Errors);
        Assert.Equal(false, Get("ExportGameSchemeToLua(1, {})"));
        Assert.Equal("导出GameScheme失败 指定的数据文件不存在, id = 1", Assert.Single(Play.Errors));
    }

    [Fact]
    public void Another_try_is_allowed_after_a_failure()
    {
        Pack("gamescp", "nothing");
        Start();
        Schemes.Init(() => Assert.Fail("There are no tables."));
        Play.RunFrames(10);
        Assert.Equal("打开GameScheme dataset失败，GameScheme.dsr文件不存在", Assert.Single(Play.Errors));

        Schemes.Init(null);
        Play.RunFrames(10);
        Assert.Equal(2, Play.Errors.Count);
    }

    [Fact]
    public void The_language_asked_for_last_is_the_one_in_use()
    {
        PackWords("english", "lang.dsr", "wood");
        PackWords("chinese", "lang.dsr", "木头");
        Start();
        Schemes.InitLangScheme("english", "lang.dsr", null);
        Schemes.InitLangScheme("chinese", "lang.dsr", null);
        Play.RunFrames(10);
        Assert.Equal("木头", FindWord());

        Schemes.InitLangScheme("english", "other.dsr", null);
        Play.RunFrames(10);
        Assert.Equal("打开other.dsr 失败，other.dsr文件不存在", Assert.Single(Play.Errors));
        Assert.Equal("木头", FindWord());
    }

    private static object? FindWord() => Get("(function() local t = {}; ExportGameSchemeToLua_Lang(0, t); return t[0][2][1].text end)()");

    private void Start() => Begin("").Add<GameSchemeMgr>();

    private void PackWords(string bundle, string description, string word)
    {
        var writer = new BundleWriter();
        writer.Add("art/picture.png", Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=="));
        writer.Add("data/" + description, Encoding.UTF8.GetBytes(Description.Replace("STRCUT", "STR_ENCODING=\"1\" STRCUT")));
        writer.Add("data/words.bin", TableBytes.WithHead(4, 1).U32(0).Text(word).ToArray());
        Pack(bundle, writer);
    }
}
