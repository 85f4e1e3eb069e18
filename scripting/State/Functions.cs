using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// The C# functions that scripts call, shared by all states. Lua gets the same native function for all of them; a number
/// that it keeps with each closure tells which is meant. They take the state and return how many results they left there.
/// </summary>
internal static unsafe class Functions
{
    private static Func<nint, int>[] functions = new Func<nint, int>[1024];
    private static (string Name, int FirstArgument)[] names = new (string, int)[1024];
    private static int count;

    /// <param name="name">How errors call it.</param>
    /// <param name="firstArgument">Where the arguments begin that a caller would count.</param>
    public static int Add(string name, int firstArgument, Func<nint, int> function)
    {
        if (count == functions.Length)
        {
            Array.Resize(ref functions, count * 2);
            Array.Resize(ref names, count * 2);
        }

        (functions[count], names[count]) = (function, (name, firstArgument));
        return count++;
    }

    /// <summary>For functions of this library, whose errors speak for themselves.</summary>
    public static int Add(Func<nint, int> function) => Add("", 0, function);

    public static void Push(nint L, int number)
    {
        lua_pushinteger(L, number);
        lua_pushcclosure(L, &Enter, 1);
    }

    /// <summary>Pushes a function that lives only as long as scripts hold it.</summary>
    public static void Push(nint L, string name, RawFunction function)
    {
        ToScript.Object(L, function);
        ToScript.Text(L, name);
        lua_pushcclosure(L, &EnterRaw, 2);
    }

    /// <summary>Only for what Lua has called directly: nothing may be done with the state afterwards.</summary>
    public static int Run(nint L, int number)
    {
        try
        {
            return functions[number](L);
        }
        catch (Exception error)
        {
            return ScriptErrors.Raise(L, error, names[number].Name, names[number].FirstArgument);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Enter(nint L) => Run(L, (int)lua_tointegerx(L, Upvalue(1), null));

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int EnterRaw(nint L)
    {
        try
        {
            return ((RawFunction)ScriptState.ObjectAt(L, Upvalue(1))!)(new RawState(L));
        }
        catch (Exception error)
        {
            return ScriptErrors.Raise(L, error, FromScript.Text(L, Upvalue(2)) ?? "", firstArgument: 1);
        }
    }
}
