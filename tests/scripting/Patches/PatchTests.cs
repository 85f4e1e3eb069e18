using System.Diagnostics;
using Woven;

namespace Scripting.Tests;

/// <summary>Scripts replace methods of a woven assembly, and give them back.</summary>
public sealed class PatchTests : ScriptTest
{
    private readonly Unit unit = new(3);

    public PatchTests() => Scripts.Run("Unit = Client.Woven.Unit");

    [Fact]
    public void Methods_are_replaced_until_nil()
    {
        Scripts.Run("""
            function Unit:Add(a, b) return b and a * b + self.Health or 7 end
            function Unit:Secret(value) return value * 10 end
            function Unit:Find(key, count) return true, count + 5, #key * 2 end
            function Unit.Twice(value) return -value end
            function Unit:get_Health() return 100 end
            function Unit:Always() return 1 end
            function Client.Woven.Door.ToHidden() return "open" end
            """);
        var count = 1;
        Assert.Equal((142, 50, -4, 100, 1), (unit.Add(6, 7), unit.UseSecret(), Unit.Twice(4), unit.Health, unit.Always()));
        Assert.True(unit.Find("abc", ref count, out var value));
        Assert.Equal((6, 6, "open"), (count, value, Door.ToHidden()));

        Scripts.Run("Unit.Add = nil Unit.Secret = nil Unit.get_Health = nil Client.Woven.Door.ToHidden = nil");
        Assert.Equal((13, 6, 3, "hidden"), (unit.Add(6, 7), unit.UseSecret(), unit.Health, Door.ToHidden()));
        Assert.Equal(-4, Unit.Twice(4));
    }

    [Fact]
    public void One_overload_and_hidden_classes_can_be_meant()
    {
        Scripts.Run("""
            Unit["Add(System.String)"] = function(self, text) return text .. "?" end
            function Client.Woven.Hidden.Name() return "found" end
            """);
        Assert.Equal((3, "a?", "found"), (unit.Add(1, 2), unit.Add("a"), Door.ToHidden()));
        Assert.Contains("nothing to write named NoSuchMethod", ErrorOf("function Unit:NoSuchMethod() end"));
    }

    [Fact]
    public void Constructors_structs_and_generic_code_are_replaced()
    {
        Scripts.Run("""
            Unit[".ctor(System.Int32)"] = function(self, health) self.Health = health * 2 end
            function Client.Woven.Pair:Sum(more) return self.A * more end
            function Client.Woven.Pair:Grow() self.A = self.A + 10 return self end
            function Unit:Pick(a, b) return b end
            function Unit:Fill(a) return a, a end
            local Box = Client.Woven.Box
            function Box:Describe(prefix) return prefix .. "box" .. tostring(self.Content) end
            function Box:Swap(other) return other end
            Box[".ctor"] = function(self, content) end
            """);
        _ = new Promise(5, false);
        Assert.Equal(6, Promise.Last!());
        Scripts.Run("""Client.Woven.Promise[".ctor"] = function(self, value, isLate) end""");
        _ = new Promise(7, false);
        Assert.Equal(6, Promise.Last());
        var made = new Unit(4);
        Assert.Equal((8, "made"), (made.Health, made.Log));

        var pair = new Pair(5, 1);
        pair.Grow();
        Assert.Equal((15, 30), (pair.A, pair.Sum(2)));

        var (a, text) = (1, "t");
        unit.Fill(ref a, out var b);
        unit.Fill(ref text, out var copy);
        Assert.Equal((2, "y", 1, "t"), (unit.Pick(1, 2), unit.Pick("x", "y"), b, copy));
        Assert.Equal(("abox1.0", 9L, DayOfWeek.Friday), (new Box<int>(1).Describe("a"), new Box<long>(1).Swap(9), new Box<DayOfWeek>(0).Swap(DayOfWeek.Friday)));
    }

    [Fact]
    public void Patches_end_with_their_state()
    {
        using (var other = new ScriptState())
        {
            other.Run("function Client.Woven.Unit:Add() return 1 end function Client.Woven.Unit:Secret() return 2 end");
            Scripts.Run("function Unit:Secret() return 3 end");
        }

        Assert.Equal((13, 3), (unit.Add(6, 7), unit.UseSecret()));
    }
}

/// <summary>A woven assembly by itself.</summary>
public sealed class WeaverTests
{
    private readonly Unit unit = new(3);

    [Fact]
    public async Task Without_patches_everything_is_as_it_was()
    {
        var count = 0;
        Assert.Equal((3, "a!", 6), (unit.Add(1, 2), unit.Add("a"), unit.UseSecret()));
        Assert.True(unit.Find("abc", ref count, out var value));
        Assert.Equal((1, 3, -1, 8), (count, value, Unit.Twice(int.MaxValue), Unit.Twice(4)));
        Assert.Equal([0, 1, 2], unit.Steps(3));
        Assert.Equal((5, "x", "made with 1"), (await unit.Later(5), unit.Pick("x", "y"), new Unit().Log));
        Assert.Equal((6, "b1"), (new Pair(1, 2).Sum(3), new Box<int>(1).Describe("b")));
        Assert.Equal(3, unit.SpanLength("abc"));
        Assert.Throws<InvalidOperationException>(() => unit.Always());
    }

    [Fact]
    public void Woven_code_can_be_debugged()
    {
        var error = Assert.Throws<InvalidOperationException>(() => unit.Fail());
        var frame = new StackTrace(error, fNeedFileInfo: true).GetFrame(0)!;
        Assert.EndsWith("Unit.cs", frame.GetFileName());
        Assert.Equal(78, frame.GetFileLineNumber());
    }
}
