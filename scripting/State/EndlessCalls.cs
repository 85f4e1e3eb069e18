using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Ends calls of scripts that never end by themselves. Until a call has taken too long, all that this costs is a number for
/// each call: only then does it set Lua's hook, from another thread, which Lua allows.
/// </summary>
internal sealed unsafe class EndlessCalls : IDisposable
{
    private const int Looks = 10; // at the same call, before it counts as endless
    private const int MostEnds = 3; // of one function, which may be called in each frame
    private const int CountHook = 8;
    private const int Yielded = 1;

    // A script that had to wait for C# must get a chance to end.
    private const int LastInstructions = 1_000_000;

    private static readonly int isEndless = Functions.Add(L =>
    {
        lua_pushboolean(L, ScriptState.Of(L).EndlessCalls.IsEndless ? 1 : 0);
        return 1;
    });

    private static readonly int resume = Functions.Add("coroutine.resume", 1, static L => ScriptState.Of(L).EndlessCalls.Resume(L));

    private static readonly int finish = Functions.Add(static L => ScriptState.Of(L).EndlessCalls.Finish(L));

    private static readonly int stop = Functions.Add(static L =>
    {
        ScriptState.Of(L).EndlessCalls.Dispose();
        return 0;
    });

    private static int lastNumber = 1;

    private readonly nint L;
    private readonly Lock gate = new();
    private readonly Timer timer;
    private ScriptReference? called;
    private nint routine;
    private int isSettingHooks;
    private int watched;
    private int looks;
    private bool isDisposed;

    public EndlessCalls(ScriptState state)
    {
        L = state.L;
        StopAfterLastFinaliser();
        state.LoadHost("endless.lua");
        Functions.Push(L, isEndless);
        Functions.Push(L, resume);
        state.CallHost(2, 1);
        lua_rawseti(L, Registry, Slot.EndCall);
        timer = new Timer(static calls => ((EndlessCalls)calls!).Look(), this, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        LongestCall = TimeSpan.FromSeconds(10);
    }

    public TimeSpan LongestCall
    {
        get;
        set
        {
            field = value;
            timer.Change(value / Looks, value / Looks);
        }
    }

    private bool IsEndless => looks >= Looks && Volatile.Read(ref NumberOf(L)) == watched;

    /// <summary>Calls the function below its arguments, as <see cref="lua_pcallk"/> does.</summary>
    public static int Call(nint L, int arguments, int results, int handler)
    {
        ref var number = ref NumberOf(L);
        var outer = number;
        if (outer == 0)
            number = lastNumber += 2; // never 0
        var status = lua_pcallk(L, arguments, results, handler, 0, 0);
        if (status != 0 && outer == 0)
            ScriptState.Of(L).EndlessCalls.CountEnd();
        number = outer;
        return status;
    }

    /// <summary>Comes before each call from C#. A function that never ends is called only a few times.</summary>
    /// <param name="function">Null for code that runs once.</param>
    public void Begin(ScriptReference? function)
    {
        if (function?.TimesEnded >= MostEnds)
            throw new ScriptException("this function never ends, and isn't called any more");
        if (NumberOf(L) == 0)
            called = function;
    }

    /// <summary>Pushes what runs a coroutine as a finaliser. It may come in the middle of any call, or of none, and has a time of its own.</summary>
    public static void PushFinish(nint L) => Functions.Push(L, finish);

    public void Dispose()
    {
        lock (gate)
            isDisposed = true;
        timer.Dispose();
    }

    /// <summary>That of the running call, or 0. It lies beside the state's own number, see <see cref="ScriptState.Of"/>.</summary>
    private static ref int NumberOf(nint L) => ref *(int*)(L - sizeof(int));

    /// <summary>When a state closes, Lua runs the finaliser last that was set first.</summary>
    private void StopAfterLastFinaliser()
    {
        lua_createtable(L, 0, 0);
        lua_createtable(L, 0, 1);
        ToScript.Text(L, "__gc");
        Functions.Push(L, stop);
        lua_rawset(L, -3);
        lua_setmetatable(L, -2);
        luaL_ref(L, Registry);
    }

    private int Finish(nint L)
    {
        ref var number = ref NumberOf(this.L);
        var outer = number;
        number = lastNumber += 2;
        var results = Resume(L);
        number = outer == 0 ? 0 : lastNumber += 2; // who had to wait has his whole time again
        return results;
    }

    private void CountEnd()
    {
        if (IsEndless && called is { } function)
            function.TimesEnded++;
    }

    private void Look()
    {
        lock (gate)
        {
            if (isDisposed)
                return;

            var number = Volatile.Read(ref NumberOf(L));
            (watched, looks) = (number, number != 0 && number == watched ? looks + 1 : 0);
            if (looks < Looks)
                return;

            // Nothing else of a running state may be touched from here.
            var end = (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&End;
            lua_sethook(L, end, CountHook, LastInstructions);
            Interlocked.Exchange(ref isSettingHooks, 1);
            if (Volatile.Read(ref routine) is not 0 and var running)
                lua_sethook(running, end, CountHook, LastInstructions);
            Volatile.Write(ref isSettingHooks, 0);
        }
    }

    /// <summary>What Lua's own function of this name does. While a coroutine stands in <see cref="routine"/>, it can't be collected.</summary>
    private int Resume(nint L)
    {
        var inner = lua_tothread(L, 1);
        if (inner == 0)
            throw new WrongValueException(1, "coroutine expected");

        var arguments = lua_gettop(L) - 1;
        if (lua_status(inner) == 0 && lua_gettop(inner) == 0)
            return Fail("cannot resume dead coroutine");
        if (lua_checkstack(inner, arguments) == 0)
            return Fail("too many arguments to resume");

        lua_xmove(L, inner, arguments);
        var outer = routine;
        Interlocked.Exchange(ref routine, inner);
        var status = lua_resume(inner, L, arguments);
        Interlocked.Exchange(ref routine, outer);
        while (Volatile.Read(ref isSettingHooks) != 0)
            Thread.SpinWait(1);

        var hasFailed = status is not (0 or Yielded);
        var results = hasFailed ? 1 : lua_gettop(inner);
        if (lua_checkstack(L, results + 1) == 0)
        {
            Pop(inner, results);
            return Fail("too many results to resume");
        }

        lua_xmove(inner, L, results); // they are there already if it has tried to resume itself
        lua_pushboolean(L, hasFailed ? 0 : 1);
        lua_rotate(L, -results - 1, 1);
        return results + 1;

        int Fail(string message)
        {
            lua_pushboolean(L, 0);
            ToScript.Text(L, message);
            return 2;
        }
    }

    /// <summary>Lua calls this on its own thread. From now on, each line of the call is an error.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void End(nint L, nint record)
    {
        lua_sethook(L, 0, 0, 0);
        lua_rawgeti(L, Registry, Slot.EndCall);
        if (lua_pcallk(L, 0, 0, 0, 0, 0) != 0)
            Pop(L);
    }
}
