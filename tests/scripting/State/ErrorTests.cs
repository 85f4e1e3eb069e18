using Scripting.Tests.Sample;

namespace Scripting.Tests;

/// <summary>Errors go from C# to scripts and back without passing through the other side's frames.</summary>
public sealed class ErrorTests : ScriptTest
{
    private readonly List<Engine.LogLine> logged = [];

    public ErrorTests()
    {
        Engine.Log.Written += logged.Add;
        Scripts.SetFunction("collect", _ =>
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            return 0;
        });
        Scripts.Run("t = Thing('bob'); function fail(text) t:Fail(tostring(text)) end; function fails(f, ...) local ok, e = pcall(f, ...) collect() assert(not ok) return e end");
    }

    public override void Dispose()
    {
        Engine.Log.Written -= logged.Add;
        base.Dispose();
    }

    [Theory]
    [InlineData("t.Fail, t, 'x'", "Thing:Fail: InvalidOperationException: x")]
    [InlineData("function() t:Fail('x') end", "test:1: Thing:Fail: InvalidOperationException: x")]
    [InlineData("t.Add, t, 1, {}", "Thing:Add: argument 2: number expected, got table")]
    [InlineData("t.Add, nil, 1, 2", "Thing:Add: needs an object before the colon, got nil")]
    [InlineData("t.Over, t, 1, 2, 3", "Thing:Over: (number, number, number) fits none of (Int64), (Double), (String, Int32), (Thing), (Object)")]
    [InlineData("function() t.Numbers = 'text' end", "test:1: Thing.Numbers: List`1 expected, got string")]
    [InlineData("function() t.NoSuchMember = 1 end", "test:1: Thing has nothing to write named NoSuchMember")]
    [InlineData("function() Client.System.Math() end", "test:1: Math: can't be created")]
    public void A_failing_call_is_a_script_error(string call, string message) => Assert.Equal(message, Get($"fails({call})"));

    [Theory]
    [InlineData("coroutine", "local co = coroutine.create(function() local e = fails(fail, 'a') coroutine.yield(e) fail('b') end) local _, a = coroutine.resume(co) local _, b = coroutine.resume(co) collect() return a .. b .. coroutine.status(co)", "InvalidOperationException: a", "InvalidOperationException: bdead")]
    [InlineData("coroutine that resumes itself", "return coroutine.wrap(function() local done, e = coroutine.resume(coroutine.running()) return tostring(done) .. e end)()", "falsecannot resume non-suspended coroutine")]
    [InlineData("metamethods", "local m = setmetatable({}, {__index = function(_, k) fail(k) end, __add = fail, __eq = fail, __len = fail, __call = fail}) return fails(function() return m.x end) .. fails(function() return m + 1 end) .. fails(function() return #m end) .. fails(m)", "InvalidOperationException: x")]
    [InlineData("sort", "return fails(table.sort, {3, 2, 1, 5, 4}, function() fail('s') end)", "InvalidOperationException: s")]
    [InlineData("gsub", "return fails(string.gsub, 'abc', 'b', fail)", "InvalidOperationException: b")]
    [InlineData("nested", "t.Adder = function() collect() fail('deep') end return fails(function() t.Adder(1, 2) end) .. fails(function() t:Same(t.Adder)(1, 2) end)", "InvalidOperationException: deep")]
    [InlineData("through C#", "t:add_Changed(function(n) if n > 0 then t:Raise(n - 1) else fail('bottom') end end) return fails(function() t:Raise(20) end)", "Thing:Raise: ", "InvalidOperationException: bottom")]
    [InlineData("own hook", "local n = 0 debug.sethook(function() n = n + 1 end, '', 100) fails(fail, 'x') for i = 1, 10000 do end local kept = debug.gethook() ~= nil debug.sethook() return tostring(kept and n > 0)", "true")]
    public void Errors_stop_at_the_nearest_pcall(string where, string code, params string[] parts)
    {
        var result = (string)Scripts.Run(code, where)[0]!;
        Assert.All(parts, part => Assert.Contains(part, result));
        Assert.Empty(logged);
    }

    [Theory]
    [InlineData("while true do end")]
    [InlineData("while true do\npcall(function() while true do end end) end")]
    [InlineData("coroutine.wrap(function() coroutine.wrap(function()\nwhile true do end end)() end)()")]
    [InlineData("error(select(2, coroutine.resume(coroutine.create(function(co) while true do end end), coroutine.create(print))), 0)")]
    [InlineData("t:add_Changed(function() while true do t:Add(1, 2) end end) coroutine.wrap(function() t:Raise(1) end)()")]
    public void Endless_loops_end_with_an_error_that_names_their_line(string code)
    {
        Scripts.LongestCall = TimeSpan.FromSeconds(0.1);
        Assert.Matches($"test:{code.Split('\n').Length}: this call has taken too long", ErrorOf(code));

        Scripts.LongestCall = TimeSpan.FromSeconds(10);
        Assert.Equal(3_000_000d, Get("(function() local sum = 0.0 for i = 1, 3000000 do sum = sum + 1 end return sum end)()")); // the next call has its own time
        Assert.Null(Get("debug.gethook()"));
    }

    [Fact]
    public void A_function_that_never_ends_is_called_a_few_times_only()
    {
        Scripts.LongestCall = TimeSpan.FromSeconds(0.1);
        Scripts.Run("function Good() end function Bad() calls = (calls or 0) + 1 while true do end end");
        var (good, bad) = (Scripts.Globals.Find<Action>("Good")!, Scripts.Globals.Find<Action>("Bad")!);
        for (var frame = 0; frame < 6; frame++)
        {
            good();
            Assert.Throws<ScriptException>(bad);
        }

        Assert.Equal(3, Scripts.Globals.Find<int>("calls"));
    }

    [Theory]
    [InlineData("t:add_Changed(function(n) t:Raise(n) end) t:Raise(1)")]
    [InlineData("t:add_Changed(function(n) assert(coroutine.resume(coroutine.create(function() t:Raise(n) end))) end) t:Raise(1)")]
    [InlineData("t.Parent = setmetatable({}, {__index = function(p, k) return p[k] end}).x")]
    public void Endless_calls_end_with_an_error(string code) =>
        Assert.Contains("overflow", (string?)Scripts.Run($"return fails(function() {code} end)")[0] ?? "");

    [Fact]
    public void Finalisers_that_fail_are_logged_and_disturb_nobody()
    {
        Scripts.Run("""
            for i = 1, 3 do
                setmetatable({}, {__gc = function() error("lost " .. i) end})
                setmetatable({}, {__gc = function() fail("missing " .. i) end})
            end
            for i = 1, 20000 do t:Over("text " .. i) end
            collectgarbage()
            collect()
            assert(t:Add(1, 2) == 3)
            """);
        Assert.Equal(6, logged.Count);
        Assert.Contains(logged, line => line.Text.Contains("lost 2"));
        Assert.Contains(logged, line => line.Text.Contains("missing 3"));
    }

    [Fact]
    public void Finalisers_that_never_end_are_ended_and_cost_nobody_else_his_time()
    {
        Scripts.LongestCall = TimeSpan.FromSeconds(0.5);
        Scripts.Run("""
            local function loop() while true do end end
            setmetatable({}, {__gc = loop})
            debug.setmetatable({}, {__gc = function() pcall(loop) loop() end})
            collectgarbage()
            for i = 1, 1000000 do end
            """);
        Assert.Equal(2, logged.Count(line => line.Text.Contains("this call has taken too long")));

        Scripts.Run("setmetatable({}, {__gc = function() while true do end end})");
        var table = Scripts.NewTable();
        for (var i = 0; logged.Count < 3 && i < 1_000_000; i++)
            table.Set("key", $"text {i}"); // now the collector runs in calls from C#
        Assert.Equal(3, logged.Count);

        Scripts.Run("last = setmetatable({}, {__gc = function() while true do end end})");
        Scripts.Dispose();
        Assert.Equal(4, logged.Count);
    }

    [Fact]
    public void Many_errors_leave_no_trace()
    {
        Scripts.Run("for i = 1, 30000 do pcall(t.Fail, t, 'x') if i % 1000 == 0 then collect() end end");
        Assert.Equal("3.0", Text("t:Add(1, 2)"));
    }

    [Fact]
    public void An_error_that_nobody_catches_reaches_CSharp_with_its_trace()
    {
        var uncaught = new List<ScriptException>();
        Scripts.Uncaught += uncaught.Add;
        Scripts.Run("function deep() t:Fail('top') end", "module");

        var deep = Scripts.Globals.Find<Action>("deep")!;
        var error = Assert.Throws<ScriptException>(deep);
        Assert.Equal("module:1: Thing:Fail: InvalidOperationException: top", error.Message);
        Assert.Contains("module:1: in function", error.ScriptTrace);
        Assert.Equal("top", Assert.IsType<InvalidOperationException>(error.InnerException).Message);
        Assert.Equal([error], uncaught);

        Assert.Contains("broken:1: syntax error", Assert.Throws<ScriptException>(() => Scripts.Run("x x", "broken")).Message);
        Assert.Equal("an error that has no text", ErrorOf("error(setmetatable({}, {__tostring = error}))"));
    }

    [Fact]
    public void Results_of_the_wrong_kind_are_errors_in_CSharp()
    {
        var thing = new Thing();
        Scripts.Globals.Set("t", thing);
        Scripts.Run("t.Adder = function() return 'text' end");
        Assert.Contains("number expected, got string", Assert.ThrowsAny<Exception>(() => thing.Adder!(1, 2)).Message);
    }
}
