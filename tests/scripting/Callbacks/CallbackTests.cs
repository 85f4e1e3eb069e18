using Scripting.Tests.Sample;

namespace Scripting.Tests;

/// <summary>C# calls scripts.</summary>
public sealed class CallbackTests : ScriptTest
{
    private readonly Thing thing = new("bob");

    public CallbackTests() => Scripts.Globals.Set("t", thing);

    [Fact]
    public void A_function_becomes_a_delegate_and_comes_back_as_itself()
    {
        Scripts.Run("function f(a, b) return a * b end; t.Adder = f");
        Assert.Equal(42, thing.Adder!(6, 7));
        Assert.Equal("true", Text("t.Adder == f"));

        thing.Adder = (a, b) => a - b;
        Assert.Equal("2.0", Text("t.Adder:Invoke(5, 3)"));
        Assert.Equal("2.0", Text("t.Adder(5, 3)"));
    }

    [Fact]
    public void A_delegate_of_several_functions_is_no_single_one_of_them()
    {
        Scripts.Run("called = '' function one() called = called .. 'a' end function other() called = called .. 'b' end t.Done = one");
        thing.Done += Scripts.Globals.Find<Action>("other");
        Scripts.Run("t.Done()  local kept = t.Done  t.Done = nil  t.Done = kept");
        thing.Done!();
        Assert.Equal("abab", Get("called"));
    }

    /// <summary>As the callback with which a game asks for an asset, and the one that loaders take.</summary>
    [Fact]
    public void A_delegate_can_be_handed_on_as_one_of_another_type()
    {
        var sum = 0.0;
        Scripts.Globals.Set("multiply", (Func<double, double, double>)((a, b) => a * b));
        Scripts.Globals.Set("count", (Action<double>)(number => sum += number));
        Scripts.Run("t.Adder = multiply t:add_Changed(count) t:Raise(3) t:remove_Changed(count) t:Raise(4)");
        Assert.Equal((42, 3, 0), (thing.Adder!(6, 7), sum, thing.Listeners));
        Assert.Equal("true", Text("t.Adder == multiply"));
    }

    [Fact]
    public void A_listener_can_be_removed()
    {
        Scripts.Run("""
            sum = 0
            function listen(n) sum = sum + n end
            t:add_Changed(listen)
            t:Raise(3)
            t:remove_Changed(listen)
            t:Raise(4)
            """);
        Assert.Equal((3, 0), (Scripts.Globals.Find<int>("sum"), thing.Listeners));
    }

    [Fact]
    public void Ref_and_out_arguments_come_after_the_result()
    {
        Scripts.Run("t.Splitter = function(text, count) return #text > 2, count + 1, text:sub(2) end");
        var count = 5;
        Assert.True(thing.Splitter!("abc", ref count, out var rest));
        Assert.Equal((6, "bc"), (count, rest));

        Scripts.Run("t.Splitter = function() return true end");
        thing.Splitter("abc", ref count, out rest);
        Assert.Equal((6, null), (count, rest));
    }

    [Fact]
    public void A_table_stands_for_an_interface()
    {
        Scripts.Run("""
            local class = {}
            class.__index = class
            function class:Open(level, owner) self.text = owner.Name .. level end
            function class:Describe(what) return what .. self.text end
            game = setmetatable({State = 3}, class)
            """);
        Assert.Equal("xbob7.05", Get("t:Play(game)"));
        Assert.Equal("5.0", Text("game.State"));

        var game = Scripts.Globals.Find<IGame>("game")!;
        Assert.Same(game, Scripts.Globals.Find<IGame>("game"));
        Scripts.Globals.Set("same", game);
        Assert.Equal("true", Text("same == game"));
    }

    [Fact]
    public void Functions_are_found_by_path_and_called()
    {
        Scripts.Run("M = {f = {g = function(x, y) return x * 2, y end}}");
        Assert.Equal(42, Scripts.Globals.FindPath<Func<int, int>>("M.f.g")!(21));
        Assert.Null(Scripts.Globals.FindPath<Action>("M.x.y"));
        Assert.Equal([4L, "b"], Scripts.Globals.FindPath<ScriptFunction>("M.f.g")!.Call(2L, "b"));
    }

    [Fact]
    public void A_call_in_a_coroutine_works()
    {
        Scripts.Run("co = coroutine.wrap(function() t.Adder = function(a, b) return a - b end coroutine.yield() result = t.Adder(5, 3) end) co() co()");
        Assert.Equal(2, Scripts.Globals.Find<int>("result"));
        Assert.Empty(Scripts.Run("return coroutine.wrap(function() end)()"));
        Assert.Equal([null, 2L], Scripts.Run("return coroutine.wrap(function() return nil, 2 end)()"));
    }

    [Fact]
    public void Calls_allocate_nothing()
    {
        Scripts.Run("n = 0; function f(a, b) n = n + a return n end; function g() for i = 1, 1000 do t.Health = t:Add(i, t.Health); t:Total(t.Position) end end");
        var add = Scripts.Globals.Find<Sum>("f")!;
        var use = Scripts.Globals.Find<Action>("g")!;
        use();
        add(1, 2);

        Assert.Equal(0, Enumerable.Range(0, 3).Min(_ => BytesOfCalls())); // .NET itself needs some now and then

        long BytesOfCalls()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            use();
            for (var i = 0; i < 1000; i++)
                add(i, 2);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
