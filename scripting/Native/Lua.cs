using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

[assembly: DisableRuntimeMarshalling]

namespace Scripting;

/// <summary>
/// Lua's own C interface, under its own names. An error that Lua raises below C# code ends the process sooner or later, so
/// only functions that can't raise are here; everything else goes through <see cref="lua_pcallk"/>.
/// </summary>
internal static unsafe partial class Lua
{
    public const int Registry = -1_001_000;
    public const int GlobalsIndex = 2;
    public const int ReturnHook = 2;

    private const string Library = LuaLibrary.Name;

    public static int Upvalue(int number) => Registry - number;

    // These may allocate, collect or call back.
    [LibraryImport(Library)] public static partial nint luaL_newstate();
    [LibraryImport(Library)] public static partial void luaL_openlibs(nint L);
    [LibraryImport(Library)] public static partial void lua_close(nint L);
    [LibraryImport(Library)] public static partial int luaL_loadbufferx(nint L, byte* code, nuint length, byte* name, byte* mode);
    [LibraryImport(Library)] public static partial int lua_pcallk(nint L, int arguments, int results, int handler, nint context, nint continuation);
    [LibraryImport(Library)] public static partial int lua_resume(nint L, nint from, int arguments);
    [LibraryImport(Library)] public static partial byte* lua_pushlstring(nint L, byte* text, nuint length);
    [LibraryImport(Library)] public static partial void lua_pushcclosure(nint L, delegate* unmanaged[Cdecl]<nint, int> function, int upvalues);
    [LibraryImport(Library)] public static partial void lua_createtable(nint L, int items, int fields);
    [LibraryImport(Library)] public static partial void* lua_newuserdata(nint L, nuint size);
    [LibraryImport(Library)] public static partial byte* lua_tolstring(nint L, int index, nuint* length);
    [LibraryImport(Library)] public static partial void lua_rawset(nint L, int index);
    [LibraryImport(Library)] public static partial void lua_rawseti(nint L, int index, long key);
    [LibraryImport(Library)] public static partial int luaL_ref(nint L, int table);
    [LibraryImport(Library)] public static partial void luaL_unref(nint L, int table, int reference);
    [LibraryImport(Library)] public static partial int lua_getinfo(nint L, byte* what, DebugRecord* record);

    // These do none of it and are over at once, so they can skip the runtime's preparations for long calls.
    [LibraryImport(Library), SuppressGCTransition] public static partial double* lua_version(nint L);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_checkstack(nint L, int free);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_status(nint L);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_gettop(nint L);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_settop(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_pushvalue(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_xmove(nint from, nint to, int count);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_rotate(nint L, int index, int places);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_absindex(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial LuaType lua_type(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_isinteger(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial double lua_tonumberx(nint L, int index, int* isNumber);
    [LibraryImport(Library), SuppressGCTransition] public static partial long lua_tointegerx(nint L, int index, int* isInteger);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_toboolean(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial void* lua_touserdata(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial nint lua_tothread(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial nint lua_topointer(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial nuint lua_rawlen(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_pushnil(nint L);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_pushnumber(nint L, double value);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_pushinteger(nint L, long value);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_pushboolean(nint L, int value);
    [LibraryImport(Library), SuppressGCTransition] public static partial LuaType lua_rawget(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial LuaType lua_rawgeti(nint L, int index, long key);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_getmetatable(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_setmetatable(nint L, int index);
    [LibraryImport(Library), SuppressGCTransition] public static partial void lua_sethook(nint L, nint hook, int mask, int count);
    [LibraryImport(Library), SuppressGCTransition] public static partial nint lua_gethook(nint L);
    [LibraryImport(Library), SuppressGCTransition] public static partial int lua_getstack(nint L, int level, DebugRecord* record);

    public static void Pop(nint L, int count = 1) => lua_settop(L, -count - 1);

    /// <summary>Removes what lies below the top value.</summary>
    public static void RemoveBelowTop(nint L)
    {
        lua_rotate(L, -2, 1);
        lua_settop(L, -2);
    }

    /// <summary>True while the state runs anything.</summary>
    public static bool IsRunning(nint L)
    {
        DebugRecord record;
        return lua_getstack(L, 0, &record) != 0;
    }

    /// <summary>100 bytes in Lua 5.3 for 64-bit systems. Only Lua looks inside.</summary>
    [InlineArray(32)]
    public struct DebugRecord
    {
        private long first;
    }
}

internal enum LuaType
{
    None = -1,
    Nil,
    Boolean,
    LightUserdata,
    Number,
    String,
    Table,
    Function,
    Userdata,
    Thread,
}
