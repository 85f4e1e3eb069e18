using System.Text;
using War.Common;

namespace Framework.Tests;

public sealed class ResScriptTests
{
    private readonly MemoryFiles files = [];
    private readonly IResScript2 script = CBaseToolsExporter.CreateBaseToolsLib().CreateResScript(0);

    [Theory]
    [InlineData("""<r _r_nid_="8" size="3"><!-- one --><a/>text<b size="5"/></r>""", "r 0: a 1, b 2")]
    [InlineData("""<x magic="dset1" maxobjid="9"><x _r_nname_="r" _r_nid_="4" size="3"><x _r_nname_="a" _r_nid_="9"/><!-- two --><x _r_nname_="b" _r_nid_="2"/></x></x>""", "r 4: a 9, b 2")]
    public void Both_forms_are_read(string text, string expected)
    {
        files.Add("script", text);
        var root = script.GetResObjectRoot();

        Assert.True(script.LoadResScript("script", files), script.GetLastError());
        var children = Enumerable.Range(0, root.GetSubObjectCount()).Select(i => root.GetSubObjectByIndex(i)!);
        Assert.Equal(expected, $"{root.GetObjectName()} {root.GetID()}: {string.Join(", ", children.Select(child => $"{child.GetObjectName()} {child.GetID()}"))}");
        Assert.Equal((3, 7, "none"), (root.GetPropertyInt("size", 7), root.GetPropertyInt("other", 7), root.GetPropertyString("_r_nid_", "none")));
    }

    [Theory]
    [InlineData("""<x magic="dset1"><!-- first --><x _r_nid_="0"/></x>""", "RootElement 结点为null, 脚本文件已经损坏. 如果不是手工编辑文件, 请联系开发人员.")]
    [InlineData("""<x magic="dset1" maxobjid="3"><x _r_nid_="4"/></x>""", "注册结点时ID产生异常,  ObjID: 4     MaxObjID:3 ")]
    [InlineData("""<x magic="dset1" maxobjid="3"><x _r_nid_="2"><x _r_nid_="2"/></x></x>""", "注册结点时发现重复的ObjID: 2")]
    public void What_contradicts_itself_is_refused(string text, string error)
    {
        files.Add("script", text);

        Assert.False(script.LoadResScript("script", files));
        Assert.Equal(error, script.GetLastError());
    }

    [Fact]
    public void Scrambled_scripts_are_read_unless_they_are_damaged()
    {
        var text = $"<r>{new string(' ', 100)}</r>";
        files["script"] = ResScriptCipher.Encrypt(Encoding.UTF8.GetBytes(text));
        Assert.Equal(-1, files["script"].AsSpan().IndexOf("<r>"u8));
        Assert.True(script.LoadResScript("script", files), script.GetLastError());

        files["script"] = files["script"][..^1];
        Assert.False(script.LoadResScript("script", files));
        Assert.Equal("解密文件时发生错误.   file:script", script.GetLastError());
    }

    [Fact]
    public void However_deep_objects_lie_they_are_read()
    {
        const int Depth = 100_000;
        files.Add("script", string.Concat(Enumerable.Repeat("<a>", Depth)) + string.Concat(Enumerable.Repeat("</a>", Depth)));

        Assert.True(script.LoadResScript("script", files), script.GetLastError());
    }
}
