using System.Text;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// One Lua 5.3 state. Its scripts see the public classes of the program below the global table "Client". It belongs to the
/// thread that made it. Any number of states can live side by side.
/// </summary>
public sealed unsafe partial class ScriptState : IDisposable
{
    private static ScriptState?[] all = new ScriptState?[4];

    internal readonly nint L;
    private readonly int number;
    private int thread = Environment.CurrentManagedThreadId;

    public ScriptState()
    {
        L = luaL_newstate();
        number = Array.IndexOf(all, null);
        if (number < 0)
        {
            number = all.Length;
            Array.Resize(ref all, number * 2);
        }

        all[number] = this;
        *(long*)(L - sizeof(long)) = number;

        luaL_openlibs(L);
        do
            lua_pushboolean(L, 0); // takes the places that are filled below
        while (luaL_ref(L, Registry) < Slot.Last);
        ScriptErrors.Install(this);
        EndlessCalls = new EndlessCalls(this);
        InstallObjects();
        InstallTables();
        InstallClasses();
        InstallModules();
        lua_rawgeti(L, Registry, GlobalsIndex);
        Globals = new ScriptTable(L, -1);
        Pop(L);
    }

    /// <summary>An error that no script has caught, before it goes on to the C# code that called the script.</summary>
    public event Action<ScriptException>? Uncaught;

    /// <summary>One sentence that says what to install before there can be any state, or null. For the program's start.</summary>
    public static string? MissingLibrary => LuaLibrary.FindTrouble();

    /// <summary>How long a call from C# may take. After that, an endless loop gets an error.</summary>
    public TimeSpan LongestCall
    {
        get => EndlessCalls.LongestCall;
        set => EndlessCalls.LongestCall = value;
    }

    public ScriptTable Globals { get; }

    public bool IsDisposed { get; private set; }

    internal EndlessCalls EndlessCalls { get; }

    /// <summary>The last C# error that was handed to a script, to be found again if it comes back.</summary>
    internal (string? Text, Exception? Error) LastCause { get; set; }

    /// <summary>Runs a text and returns what it returns.</summary>
    /// <param name="name">How errors call it.</param>
    public object?[] Run(string code, string name = "chunk") => Run(Encoding.UTF8.GetBytes(code), name);

    /// <inheritdoc cref="Run(string, string)"/>
    public object?[] Run(ReadOnlySpan<byte> code, string name)
    {
        Check();
        var top = lua_gettop(L);
        lua_checkstack(L, 20);
        lua_rawgeti(L, Registry, Slot.Trace);
        EndlessCalls.Begin(null);
        if (!Load(L, code, "@" + name) || EndlessCalls.Call(L, 0, -1, top + 1) != 0)
            throw ScriptErrors.Take(L, top);
        return FromScript.Rest(L, top + 2, top);
    }

    public ScriptTable NewTable()
    {
        Check();
        lua_createtable(L, 0, 0);
        var table = new ScriptTable(L, -1);
        Pop(L);
        return table;
    }

    /// <summary>Sets a global function that works on the raw state.</summary>
    public void SetFunction(string name, RawFunction function)
    {
        Check();
        lua_rawgeti(L, Registry, GlobalsIndex);
        ToScript.Text(L, name);
        Functions.Push(L, name, function);
        lua_rawset(L, -3);
        Pop(L);
    }

    /// <summary>Makes the calling thread the one that runs the scripts.</summary>
    public void Claim() => thread = Environment.CurrentManagedThreadId;

    /// <summary>Ends the state. Functions and tables that C# still holds can't be used any more.</summary>
    public void Dispose()
    {
        if (IsDisposed)
            return;

        Check();
        if (IsRunning(L))
            throw new InvalidOperationException("A script can't end its own state. Dispose it when no script is running.");

        RemovePatches();
        LongestCall = TimeSpan.FromSeconds(1); // for finalisers
        lua_close(L);
        IsDisposed = true;
        all[number] = null;
    }

    /// <summary>Whether a delegate calls a script whose state has ended, so that it can only fail.</summary>
    public static bool IsOver(Delegate call) => (call.Target as ScriptReference ?? (call.Target as TableStandIn)?.Table)?.State.IsDisposed == true;

    /// <summary>The state that a coroutine or the main thread of Lua belongs to: its number lies in the 8 bytes before.</summary>
    internal static ScriptState Of(nint L) => all[*(int*)(L - sizeof(long))]!;

    internal void Check()
    {
        if (Environment.CurrentManagedThreadId != thread)
            throw new InvalidOperationException("Scripts run on the thread that made their state. Hand the work over with MainThread.Post.");
        ObjectDisposedException.ThrowIf(IsDisposed, this);
    }

    internal void ReportUncaught(ScriptException error) => Uncaught?.Invoke(error);

    /// <summary>Pushes the function of a text, or a message if it has an error.</summary>
    /// <param name="name">Begins with "@" for files and modules, with "=" for anything else.</param>
    internal static bool Load(nint L, ReadOnlySpan<byte> code, string name)
    {
        ReadOnlySpan<byte> mark = [0xEF, 0xBB, 0xBF];
        if (code.StartsWith(mark))
            code = code[mark.Length..];

        // Only text: a damaged binary chunk can crash Lua.
        fixed (byte* bytes = code, chunk = Encoding.UTF8.GetBytes(name + "\0"), mode = "t\0"u8)
            return luaL_loadbufferx(L, bytes, (nuint)code.Length, chunk, mode) == 0;
    }

    /// <summary>Pushes the function of one of the Lua files that belong to this library.</summary>
    internal void LoadHost(string file)
    {
        using var stream = typeof(ScriptState).Assembly.GetManifestResourceStream(file)!;
        var code = new byte[stream.Length];
        stream.ReadExactly(code);
        if (!Load(L, code, "=[C#]"))
            throw ScriptErrors.Take(L, 0);
    }

    internal void CallHost(int arguments, int results)
    {
        if (lua_pcallk(L, arguments, results, 0, 0, 0) != 0)
            throw ScriptErrors.Take(L, 0);
    }
}

/// <summary>What the library keeps in Lua's registry. The first two places are Lua's own, those behind are for references.</summary>
internal static class Slot
{
    public const int Objects = 3;
    public const int Trace = 4;
    public const int PrepareError = 5;
    public const int NewMetatable = 6;
    public const int NewClass = 7;
    public const int Classes = 8;
    public const int Get = 9;
    public const int Set = 10;
    public const int Length = 11;
    public const int Keys = 12;
    public const int Find = 13;
    public const int Member = 14;
    public const int EndCall = 15;
    public const int Last = EndCall;
}
