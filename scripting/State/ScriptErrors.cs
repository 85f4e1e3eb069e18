using static Scripting.Lua;

namespace Scripting;

/// <summary>The way of errors from C# to scripts and back. How it works is told in errors.lua.</summary>
internal static unsafe class ScriptErrors
{
    private const string TraceTitle = "\nstack traceback:\n";

    private static readonly int reportLost = Functions.Add(L =>
    {
        Engine.Log.Error($"A script's finaliser or hook failed: {FromScript.Text(L, 1)}");
        return 0;
    });

    private static nint hook;

    /// <summary>
    /// An error that couldn't be raised, since calls were nested too deeply even for that. The call from C# that runs the
    /// script throws it instead.
    /// </summary>
    public static string? Undelivered { get; set; }

    public static void Install(ScriptState state)
    {
        var L = state.L;
        state.LoadHost("errors.lua");
        Functions.Push(L, reportLost);
        EndlessCalls.PushFinish(L);
        state.CallHost(2, 2);
        lua_rawseti(L, Registry, Slot.Trace);
        lua_rawseti(L, Registry, Slot.PrepareError);
        hook = lua_gethook(L);
        lua_sethook(L, 0, 0, 0);
    }

    /// <summary>
    /// Ends the running C# function with a script error, as in "catch (Exception e) { return Raise(…); }". Nothing else may
    /// be done with the state before that function has returned.
    /// </summary>
    public static int Raise(nint L, Exception error, string function, int firstArgument)
    {
        var text = Describe(error, firstArgument);
        if (function != "")
            text = $"{function}: {text}";
        ScriptState.Of(L).LastCause = (text, error);

        lua_settop(L, 0);
        lua_rawgeti(L, Registry, Slot.PrepareError);
        ToScript.Text(L, text);
        DebugRecord record;
        lua_getstack(L, 0, &record);
        fixed (byte* functionItself = "f\0"u8)
            lua_getinfo(L, functionItself, &record);

        var isPrepared = lua_pcallk(L, 2, 0, 0, 0, 0) == 0;
        lua_settop(L, 0);
        if (isPrepared)
            lua_sethook(L, hook, ReturnHook, 0);
        else
            Undelivered = text;
        return 0;
    }

    /// <summary>Takes the error that a protected call has left, and everything else above a place of the stack.</summary>
    public static ScriptException Take(nint L, int top)
    {
        var text = FromScript.AnyText(L, -1);
        lua_settop(L, top);

        var state = ScriptState.Of(L);
        var end = text.LastIndexOf(TraceTitle, StringComparison.Ordinal);
        var message = end < 0 ? text : text[..end];
        var cause = state.LastCause.Text is { } known && message.Contains(known) ? state.LastCause.Error : null;
        state.LastCause = default;

        var error = new ScriptException(message, end < 0 ? "" : text[(end + TraceTitle.Length)..], cause);
        if (!IsRunning(L))
            state.ReportUncaught(error);
        return error;
    }

    private static string Describe(Exception error, int firstArgument) => error switch
    {
        WrongValueException wrong when firstArgument > 0 && wrong.Place >= firstArgument => $"argument {wrong.Place - firstArgument + 1}: {wrong.Message}",
        ScriptException or WrongValueException or InvalidCastException => error.Message,
        _ => $"{error.GetType().Name}: {error.Message}",
    };
}

/// <summary>An error of a script. Its trace begins with the script's functions.</summary>
public sealed class ScriptException : Exception
{
    internal ScriptException(string message, string trace = "", Exception? cause = null)
        : base(message, cause) => ScriptTrace = trace;

    public string ScriptTrace { get; }

    public override string? StackTrace => $"{ScriptTrace}\n{base.StackTrace}";
}

/// <summary>A value from a script that isn't what C# needs.</summary>
internal sealed class WrongValueException(int place, string message) : Exception(message)
{
    /// <summary>Where it lies on the stack, or 0.</summary>
    public int Place { get; } = place;
}
