using static Scripting.Lua;

namespace Scripting;

/// <summary>A function of a script.</summary>
public sealed class ScriptFunction : ScriptReference
{
    internal ScriptFunction(nint L, int place)
        : base(L, place)
    {
    }

    /// <summary>Calls it and returns all results. Code that calls often takes a delegate by <see cref="As"/>.</summary>
    public object?[] Call(params object?[] arguments)
    {
        var L = ScriptCalls.Begin(this, out var top);
        if (lua_checkstack(L, arguments.Length) == 0)
            throw new InvalidOperationException("Too many arguments.");
        try
        {
            foreach (var argument in arguments)
                ToScript.Any(L, argument);
            ScriptCalls.Run(L, top, arguments.Length, -1);
            return FromScript.Rest(L, top + 2, top);
        }
        finally
        {
            lua_settop(L, top);
        }
    }

    /// <summary>The function as a delegate, always the same one, so that it can be removed from an event again.</summary>
    public T As<T>() where T : Delegate
    {
        Check();
        var L = State.L;
        Push(L);
        try
        {
            return (T)StandIns.Get(L, -1, typeof(T));
        }
        finally
        {
            Pop(L);
        }
    }
}
