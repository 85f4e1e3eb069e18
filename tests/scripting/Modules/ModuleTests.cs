namespace Scripting.Tests;

/// <summary>The modules that every script can require.</summary>
public sealed class ModuleTests : ScriptTest
{
    private const string Types = """
        syntax = "proto3"; // the newer kind
        package game.net;
        import "other.proto";
        option java_package = "x";
        /* Everything
           that a field can be */
        message Hero {
            reserved 90 to 99;
            int32 id = 1;
            sint64 delta = 2;
            uint64 big = 3 [deprecated = true];
            string name = 4;
            repeated int32 levels = 5;
            repeated Item items = 6;
            map<string, int32> counts = 7;
            oneof place { double x = 8; bytes raw = 9; }
            Mood mood = 10;
            message Item { fixed32 kind = 1; float weight = 2; bool worn = 3; Hero owner = 4; }
            enum Mood { CALM = 0; CROSS = 5; }
            optional int32 rank = 11;
        }
        service Heroes { rpc Get (Hero) returns (Hero) {} }
        """;

    public ModuleTests()
    {
        Scripts.Globals.Set("types", Types);
        Scripts.Run("""
            pb = require "pb"
            function hex(bytes) return (bytes:gsub(".", function(c) return ("%02x"):format(c:byte()) end)) end
            function bytes(hex) return (hex:gsub("%s", ""):gsub("..", function(c) return string.char(tonumber(c, 16)) end)) end
            pb.parse(types)
            """);
    }

    [Theory]
    [InlineData("{id = 150}", "089601")]
    [InlineData("{id = -1}", "08ffffffffffffffffff01")]
    [InlineData("{id = 0, name = ''}", "")]
    [InlineData("{delta = -2, big = -1}", "100318ffffffffffffffffff01")]
    [InlineData("{name = 'testing', levels = {3, 270, 86942}}", "220774657374696e672a06038e029ea705")]
    [InlineData("{items = {{kind = 1}, {weight = 1.0}}}", "32050d01000000320515 0000803f")]
    [InlineData("{counts = {a = 1}, mood = 'CROSS', x = 0}", "3a050a01611001410000000000000000 5005")]
    [InlineData("{rank = 0}", "5800")]
    public void Messages_are_written_as_everybody_writes_them(string message, string expected)
    {
        Assert.Equal(expected.Replace(" ", ""), Get($"hex(pb.encode('game.net.Hero', {message}))"));
        Assert.Equal(expected.Replace(" ", ""), Get($"hex(pb.encode('game.net.Hero', pb.decode('game.net.Hero', bytes '{expected}')))"));
    }

    [Theory]
    [InlineData("080a", "m.id == 10 and m.name == '' and #m.items == 0 and m.mood == 0 and m.rank == nil")]
    [InlineData("2803 2804", "m.levels[1] == 3 and m.levels[2] == 4")]
    [InlineData("32 04 22 02 08 05", "m.items[1].owner.id == 5 and not m.items[1].worn")]
    [InlineData("f2060161 080a", "m.id == 10")]
    public void Messages_are_read_from_any_writer(string bytes, string check) =>
        Assert.Equal("true", Text($"(function(m) return {check} end)(pb.decode('.game.net.Hero', bytes '{bytes}'))"));

    [Theory]
    [InlineData("pb.decode('game.net.Hero', bytes '22ff')", "pb.decode: InvalidDataException: the message is cut off")]
    [InlineData("pb.decode('game.net.Hero', bytes '22ffffffff0f')", "cut off")]
    [InlineData("pb.decode('game.net.Hero', ('\\x32\\x7f\\x22\\x7f'):rep(200))", "cut off")]
    [InlineData("pb.decode('Nobody', '')", "there is no message type \"Nobody\"")]
    [InlineData("pb.encode('game.net.Hero', {items = {{weight = 'x'}}})", "weight: number expected, got string")]
    [InlineData("pb.encode('game.net.Hero', {mood = 'GLAD'})", "mood: has no value GLAD")]
    [InlineData("(function() local t = {} t.items = {{owner = t}} pb.encode('game.net.Hero', t) end)()", "nested too deeply")]
    [InlineData("pb.parse('message A {\\n int32 = 1; }')", "line 2: ")]
    [InlineData("pb.parse('message A { B b = 1; }')", "needs the type \"B\"")]
    [InlineData("(function() pb.parse('message Bytes {} message A { Bytes b = 1; }') pb.encode('A', {b = 'x'}) end)()", "Bytes needs a table, got string")]
    public void Damaged_messages_and_wrong_types_are_errors(string call, string message) => Assert.Contains(message, ErrorOf($"return {call}"));

    [Fact]
    public void A_missing_type_is_told_once_and_leaves_the_others_alone()
    {
        Assert.Contains("needs the type \"Later\"", ErrorOf("pb.parse('message A { Later b = 1; }')"));
        Scripts.Run("pb.parse('message C { D d = 1; } message D { string s = 1; }')");
        Assert.Equal("0a030a0178", Get("hex(pb.encode('C', {d = {s = 'x'}}))"));
        Scripts.Run("pb.parse('message Later {}')");
        Assert.Equal("0a00", Get("hex(pb.encode('A', {b = {}}))"));
    }

    [Fact]
    public void A_field_may_be_encoded_when_it_is_asked_for()
    {
        Scripts.Run("""
            pb.parse('message Outer { string name = 1; bytes inner = 2; } message Inner { string text = 1; }')
            lazy = setmetatable({name = 'n'}, {__index = function(_, key) return pb.encode('Inner', {text = key}) end})
            """);
        Assert.Equal("0a016e12070a05696e6e6572", Get("hex(pb.encode('Outer', lazy))"));
    }

    [Fact]
    public void Types_are_read_from_descriptors()
    {
        // package "p", message M { repeated sint32 a = 1 [packed = true]; optional E e = 2 [default = TWO]; } and enum E { ONE = 1; TWO = 2; }
        Scripts.Run("""
            local function part(number, text) return string.char(number * 8 + 2, #text) .. text end
            local a = part(1, "a") .. bytes "1801 2003 2811" .. part(8, bytes "1001")
            local e = part(1, "e") .. bytes "1802 2001 280e" .. part(6, ".p.E") .. part(7, "TWO")
            local m = part(1, "M") .. part(2, a) .. part(2, e)
            local enum = part(1, "E") .. part(2, part(1, "ONE") .. bytes "1001") .. part(2, part(1, "TWO") .. bytes "1002")
            pb.load(part(1, part(1, "p.proto") .. part(2, "p") .. part(4, m) .. part(5, enum)))
            """);
        Assert.Equal("0a0201031001", Get("hex(pb.encode('p.M', {a = {-1, -2}, e = 'ONE'}))"));
        Assert.Equal("true", Text("pb.decode('p.M', '').e == 2 and pb.enum('p.E', 'TWO') == 2 and pb.enum('p.E', 'SIX') == nil"));
    }

    [Theory]
    [InlineData("tostring(-1)", "18446744073709551615")]
    [InlineData("tostring(uint64.parse('18446744073709551615'))", "18446744073709551615")]
    [InlineData("parse('18446744073709551616')", "nil")]
    [InlineData("parse('12a')", "nil")]
    [InlineData("divide(-1, 10)", "1844674407370955161")]
    [InlineData("remainder(-1, 10)", "5")]
    [InlineData("compare(-1, 1)", "1")]
    public void Integers_without_a_sign(string call, string expected) =>
        Assert.Equal(expected, Text($"(function() uint64 = require 'uint64' return uint64.{call} end)()"));
}
