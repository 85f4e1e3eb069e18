using static Scripting.Lua;

namespace Scripting;

/// <summary>Reads and writes script tables on the stack, by way of their metatables if they have any.</summary>
internal static class TableAccess
{
    /// <summary>Replaces the key at the top by what the table has there.</summary>
    public static void Get(nint L, int table)
    {
        if (IsSimple(L, table))
        {
            lua_rawget(L, table);
            return;
        }

        lua_pushvalue(L, table);
        lua_rotate(L, -2, 1);
        Call(L, Slot.Get, 2, 1);
    }

    /// <summary>Takes the value at the top, and the key below it, into the table.</summary>
    public static void Set(nint L, int table)
    {
        if (IsSimple(L, table) && IsGoodKey(L, -2))
        {
            lua_rawset(L, table);
            return;
        }

        lua_pushvalue(L, table);
        lua_rotate(L, -3, 1);
        Call(L, Slot.Set, 3, 0);
    }

    public static int Length(nint L, int table)
    {
        if (IsSimple(L, table))
            return (int)lua_rawlen(L, table);

        lua_pushvalue(L, table);
        Call(L, Slot.Length, 1, 1);
        var length = FromScript.Int(L, -1);
        Pop(L);
        return length;
    }

    public static KeyValuePair<TKey, TValue>[] Pairs<TKey, TValue>(nint L, int table)
    {
        table = lua_absindex(L, table);
        lua_pushvalue(L, table);
        Call(L, Slot.Keys, 1, 1);
        var keys = lua_gettop(L);

        var pairs = new KeyValuePair<TKey, TValue>[lua_rawlen(L, keys)];
        for (var i = 0; i < pairs.Length; i++)
        {
            lua_rawgeti(L, keys, i + 1);
            lua_pushvalue(L, -1);
            Get(L, table);
            pairs[i] = new(Conversion<TKey>.Read(L, keys + 1), Conversion<TValue>.Read(L, keys + 2));
            lua_settop(L, keys);
        }

        Pop(L);
        return pairs;
    }

    /// <summary>Calls one of the functions of tables.lua, whose arguments lie at the top.</summary>
    public static void Call(nint L, int function, int arguments, int results)
    {
        lua_rawgeti(L, Registry, function);
        lua_rotate(L, -arguments - 1, 1);
        if (EndlessCalls.Call(L, arguments, results, 0) != 0)
            throw ScriptErrors.Take(L, -2);
    }

    /// <summary>A raw set with a key that Lua refuses, as nil or "not a number", would raise an error below C# code.</summary>
    private static bool IsGoodKey(nint L, int place) => lua_type(L, place) switch
    {
        LuaType.Nil => false,
        LuaType.Number => !double.IsNaN(FromScript.Double(L, place)),
        _ => true,
    };

    private static bool IsSimple(nint L, int table)
    {
        if (lua_type(L, table) != LuaType.Table)
            return false;
        if (lua_getmetatable(L, table) == 0)
            return true;

        Pop(L);
        return false;
    }
}
