using System.Numerics;

namespace Scripting.Tests;

/// <summary>Structs and collections in scripts.</summary>
public sealed class ValueTests : ScriptTest
{
    public ValueTests() => Scripts.Run("t = Thing('bob'); Vector3 = Client.System.Numerics.Vector3; List = Client.System.Collections.Generic.List; Int32 = Client.System.Int32");

    [Theory]
    [InlineData("t:Total(Vector3(1, 2, 3))", "6.0")]
    [InlineData("Vector3(1, 2, 3) * 2 == Vector3(2, 4, 6)", "true")]
    [InlineData("2 * Vector3(1, 2, 3) - Vector3.One", "<1, 3, 5>")]
    [InlineData("((Client.Engine.LayerSet(5) | Client.Engine.LayerSet(8)) & ~Client.Engine.LayerSet(4)).Bits", "9.0")]
    [InlineData("Vector3().Y", "0.0")]
    [InlineData("Vector3(3, 4, 0):Length()", "5.0")]
    [InlineData("Vector3.Distance(Vector3.Zero, Vector3.UnitX)", "1.0")]
    [InlineData("Client.Engine.Color.White.G", "1.0")]
    public void Structs_are_values(string expression, string expected) => Assert.Equal(expected, Text(expression));

    [Fact]
    public void A_script_changes_its_own_copy_of_a_struct()
    {
        Scripts.Run("""
            v = Vector3(1, 2, 3)
            t.Position = v
            v.X = 10
            seen = t.Position
            """);
        Assert.Equal(new Vector3(10, 2, 3), Scripts.Globals.Find<Vector3>("v"));
        Assert.Equal(new Vector3(1, 2, 3), Scripts.Globals.Find<Vector3>("seen"));
    }

    [Theory]
    [InlineData("t.Numbers[1]", "2.0")]
    [InlineData("#t.Numbers", "3.0")]
    [InlineData("t.Children.key == t and t.Children['no such key'] == nil", "true")]
    [InlineData("t.Children.Count", "1.0")]
    [InlineData("Client.System.String.Join('-', {'a', 'b'})", "a-b")]
    [InlineData("Client.System.Math.Round(2.567, 2)", "2.57")]
    [InlineData("(function() local list = List(Int32)(); list:Add(t.Count); return list[0] end)()", "3.0")]
    [InlineData("(function() local lists = List(List(Int32))(); lists:Add({ 1, 2 }); return #lists[0] end)()", "2.0")]
    [InlineData("Client.System.Text.StringBuilder('abc')[1]", "b")]
    [InlineData("t:Sum({1, 2, 3})", "6.0")]
    [InlineData("t:Sum(t.Numbers)", "6.0")]
    [InlineData("t:Keys({a = 1, b = 2})", "a=1,b=2")]
    [InlineData("(function() t.Name = t.Count return t.Name end)()", "3")]
    [InlineData("(function() t.Name = t.Count * 1e15 return t.Name end)()", "3000000000000000")]
    [InlineData("(function() t.Ages = { ann = 5 } return t.Ages.ann end)()", "5.0")]
    [InlineData("List(Int32)():GetType() == t.Numbers:GetType()", "true")]
    [InlineData("Client.System.Collections.Generic['List`1[System.Int32]']().Count", "0.0")]
    [InlineData("Client.System.Array.CreateInstance(Thing, 2).Length", "2.0")]
    public void Collections_are_read_and_made(string expression, string expected)
    {
        Scripts.Run("t.Children.key = t");
        Assert.Equal(expected, Text(expression));
    }

    [Fact]
    public void Scripts_go_through_collections_and_change_them()
    {
        Scripts.Run("""
            t.Numbers[0] = 9
            t.Numbers:Add(4)
            text = ""
            for i, number in pairs(t.Numbers) do text = text .. i .. number .. " " end
            t.Children.a, t.Children.b = t, t
            t.Children.b = nil
            for key, child in pairs(t.Children) do text = text .. key .. child.Name end
            """);
        Assert.Equal("0.09.0 1.02.0 2.03.0 3.04.0 abob", Scripts.Globals.Find<string>("text"));
    }

    [Fact]
    public void Tables_are_read_and_written_from_CSharp()
    {
        Scripts.Run("""
            settings = {volume = 0.5, big = 1 << 60, names = {"a", "b", "c"}, a = {b = {c = "deep"}}}
            base = {inherited = 5}
            object = setmetatable({}, {__index = base, __newindex = function(_, k, v) base[k] = v .. "!" end})
            """);
        var settings = Scripts.Globals.Find<ScriptTable>("settings")!;
        Assert.Equal((0.5f, 1L << 60, 0), (settings.Find<float>("volume"), settings.Find<long>("big"), settings.Find<int>("missing")));
        Assert.Equal("deep", Scripts.Globals.FindPath<string>("settings.a.b.c"));
        Assert.Null(Scripts.Globals.FindPath<string>("settings.x.y"));

        var names = settings.Find<List<string>>("names")!;
        Assert.Equal(["a", "b", "c"], names);
        Assert.Equal(3, settings.Find<ScriptTable>("names")!.Length);
        Assert.Equal(settings, Scripts.Globals.Find<ScriptTable>("settings"));

        var table = Scripts.Globals.Find<ScriptTable>("object")!;
        table.Set("text", "hello");
        Assert.Equal(("hello!", 5), (table.Find<string>("text"), table.Find<int>("inherited")));

        var made = Scripts.NewTable();
        made.Set(1, "one");
        made.Set("list", settings);
        made.Set<object>(2.5, new Sample.Thing("in a table"));
        Scripts.Globals.Set("made", made);
        Assert.Equal("true", Text("made[1] == 'one' and made.list == settings and made[2.5].Name == 'in a table'"));
        Assert.Equal(3, made.Pairs<object, object>().Length);
        Assert.Throws<ScriptException>(() => made.Set<object?>(double.NaN, 1));
    }

    [Fact]
    public void Other_code_works_on_the_raw_stack()
    {
        Scripts.SetFunction("fill", state =>
        {
            if (!state.IsTable(-1))
                return 0;
            for (var i = 1; i <= state.Get<int>(1); i++)
            {
                state.Push(i);
                state.Push($"record {i}");
                state.SetField(-3);
            }

            state.Push(true);
            return 1;
        });
        Assert.Equal("true record 3", Text("(function() local t = {} return tostring(fill(3, t)) .. ' ' .. t[3] end)()"));
    }
}
