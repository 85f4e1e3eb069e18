/*
 * Puts two Lua hosts behind the same members, one on ScriptState and one on NLua, so that the same
 * work can be run through either. Both constructors set the globals thing and v and define sum
 * from the text in Code. Loop turns a line of Lua into a delegate that repeats it, and CallBack
 * calls sum from C#. The delegates run in the host's state, so they are for use before Dispose.
 */
using System.Numerics;
using Scripting;

namespace Lua.Bench;

public delegate double Sum(double a, double b);

public sealed class Thing
{
    public double Health { get; set; } = 10;

    public double Add(double a, double b) => a + b;

    public float Total(Vector3 v) => v.X + v.Y + v.Z;
}

internal static class Code
{
    public const string Function = "function sum(a, b) return a + b end";

    /// <summary>
    /// Copies the globals into locals outside the function, so that the body reaches them without a
    /// global lookup on each turn. A body may use i, n, r, thing and v.
    /// </summary>
    public static string Loop(string body) => $"local thing, v = thing, v return function(n) local r for i = 1, n do {body} end end";
}

internal sealed class Ours : IDisposable
{
    private readonly ScriptState state = new();
    private readonly Sum sum;

    public Ours()
    {
        state.Globals.Set("thing", new Thing());
        state.Globals.Set("v", new Vector3(1, 2, 3));
        state.Run(Code.Function);
        // Found once, after the script has defined it, so that CallBack doesn't pay for the
        // lookup.
        sum = state.Globals.Find<Sum>("sum")!;
    }

    public Action<int> Loop(string body) => ((ScriptFunction)state.Run(Code.Loop(body))[0]!).As<Action<int>>();

    public void CallBack(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum(i, 2);
    }

    public void Dispose() => state.Dispose();
}

internal sealed class Peer : IDisposable
{
    private readonly NLua.Lua state = new();
    private readonly NLua.LuaFunction sum;

    public Peer()
    {
        state["thing"] = new Thing();
        state["v"] = new Vector3(1, 2, 3);
        state.DoString(Code.Function);
        sum = (NLua.LuaFunction)state["sum"];
    }

    public Action<int> Loop(string body)
    {
        var function = (NLua.LuaFunction)state.DoString(Code.Loop(body))[0];
        return calls => function.Call(calls);
    }

    public void CallBack(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum.Call((double)i, 2.0);
    }

    public void Dispose() => state.Dispose();
}
