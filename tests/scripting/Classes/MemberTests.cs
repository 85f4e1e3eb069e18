namespace Scripting.Tests;

/// <summary>C# members as scripts see them.</summary>
public sealed class MemberTests : ScriptTest
{
    public MemberTests() => Scripts.Run("t = Thing('bob')");

    [Theory]
    [InlineData("t.Name", "bob")]
    [InlineData("t.Health", "10.0")]
    [InlineData("t.Count", "3.0")]
    [InlineData("t:Add(1, 2)", "3.0")]
    [InlineData("t:Next(9007199254740993)", "9007199254740994")]
    [InlineData("t:Next(math.maxinteger - 1)", "9223372036854775807")]
    [InlineData("Thing.Species", "thing")]
    [InlineData("Thing.Inner.Name", "inner")]
    [InlineData("Sample.SpecialThing.Inner.Name", "inner")] // as all that it has of its base
    [InlineData("Sample.Mood.Cross", "5.0")]
    [InlineData("Sample.LongMood.Endless", "1152921504606846976")]
    [InlineData("t.Mood == Sample.Mood.Calm", "true")]
    [InlineData("t.Parent", "nil")]
    [InlineData("t.NoSuchMember", "nil")]
    [InlineData("Client.No.Such.Class", "error")]
    [InlineData("Client.NoSuchClass", "nil")]
    [InlineData("Thing.Describe(Sample.SpecialThing)", "SpecialThing")]
    [InlineData("Sample.SpecialThing().Health", "7.0")]
    [InlineData("Sample.SpecialThing().Play", "catch")]
    [InlineData("Sample.SpecialThing():Over(true)", "bool True")]
    [InlineData("Sample.SpecialThing():Over(5)", "long 5")]
    [InlineData("t:Describe(Sample.SpecialThing)", "SpecialThing")]
    [InlineData("t.Species", "thing")]
    [InlineData("(function() t.Made = 4 return Thing.Made end)()", "4.0")]
    [InlineData("t:Greet('hello')", "hello bob")]
    [InlineData("(function() local box = Sample.Box(Client.System.String)() box.Content = 'hat' return box:Open() end)()", "hat")]
    [InlineData("Sample.SpecialThing():Greet('hello')", "hello thing")]
    [InlineData("t:NameWith(Client.System.Int32, 'my')", "my Int32 bob")]
    [InlineData("Sample.Shelf().a", "new a")]
    [InlineData("t", "Scripting.Tests.Sample.Thing")]
    public void A_member_is_read_or_called(string expression, string expected)
    {
        if (expected == "error")
            Assert.Contains("nil value", ErrorOf("return " + expression));
        else
            Assert.Equal(expected, Text(expression));
    }

    [Theory]
    [InlineData("t:Over(9007199254740993)", "long 9007199254740993")]
    [InlineData("t:Over(1.5)", "double 1.5")]
    [InlineData("t:Over('s')", "string s3")]
    [InlineData("t:Over('s', t.Count + 1)", "string s4")]
    [InlineData("t:Over('s', nil)", "string s3")]
    [InlineData("t:Over(t)", "thing bob")]
    [InlineData("t:Over(true)", "object True")]
    [InlineData("Client.System.Math.Max(300, 200)", "300.0")]
    [InlineData("Client.System.Convert.ToString(-5000000000)", "-5000000000")]
    [InlineData("#Client.System.BitConverter.GetBytes(5)", "4")]
    [InlineData("(function() local name t:Visit(function(thing) name = thing.Name end) return name end)()", "bob")]
    [InlineData("t:Optional('a')", "a 3 Cross 0.5")]
    [InlineData("t:Optional('a', nil, Sample.Mood.Calm, 2)", "a 3 Calm 2")]
    [InlineData("t:Optional('a', math.huge)", "a 2147483647 Cross 0.5")]
    [InlineData("t:Optional('a', 0xFFFFFFFF)", "a -1 Cross 0.5")]
    [InlineData("t:All('-', 1, 2, 3)", "1-2-3")]
    [InlineData("t:All('-')", "")]
    [InlineData("t:Read('a', 'b', 'c')", "text abc")]
    [InlineData("t:Read('a', { 'b', 'c' })", "text abc")]
    [InlineData("t:Read('a', 0, 1)", "bytes 0 1")]
    [InlineData("t:Read(5)", "text 5")]
    [InlineData("t:Show(nil)", "shown False")]
    [InlineData("select(2, t:Try('42'))", "42.0")]
    [InlineData("select(2, t:Swap(1, 2))", "1.0")]
    [InlineData("t:TypeName(Thing, 2)", "Thing2")]
    [InlineData("t:Same(Thing, t) == t and t:Same(t) == t", "true")]
    [InlineData("t:At(t.Words, 1)", "b")]
    [InlineData("#t:Bytes('a\\0b')", "5")]
    public void Arguments_choose_and_fill_the_method(string call, string expected) => Assert.Equal(expected, Text(call));

    [Fact]
    public void What_only_the_main_program_may_do_is_hidden()
    {
        foreach (var name in new[] { "Game.Reset", "Game.RunFrame", "Game.add_Ended", "PlayedGame", "Window", "Screen.Fit" })
            Assert.Equal("nil", Text("Client.Engine." + name));
        Assert.Contains("nothing to write named Persistent", ErrorOf("Client.Engine.Folders.Persistent = '/tmp'"));
        Assert.Equal("function string", Get("type(Client.Engine.Game.Quit) .. ' ' .. type(Client.Engine.Folders.Persistent)"));
    }

    [Fact]
    public void Members_are_written()
    {
        Scripts.Run("""
            t.Name = "ann"
            t.Health = 5
            t.Mood = Sample.Mood.Cross
            t.Parent = Thing("mother")
            t.Tint = Client.Engine.Color(1, 0, 0, 1)
            Thing.Instance = t
            Thing.Made = 7
            """);

        var thing = Sample.Thing.Instance!;
        Assert.Equal(("ann", 5.0, Sample.Mood.Cross, "mother"), (thing.Name, thing.Health, thing.Mood, thing.Parent!.Name));
        Assert.Equal(new Engine.Color(1, 0, 0), thing.Tint);
        Assert.Equal("true", Text("Thing.Instance == t and Thing.Made == 7"));
        Scripts.Run("t.Parent = nil; t.Tint = nil");
        Assert.Null(thing.Parent);
        Assert.Null(thing.Tint);
    }
}
