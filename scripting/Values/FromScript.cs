using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Reads single values from a script's stack. Missing ones are null where C# knows null, and an error elsewhere. Methods that
/// scripts call are compiled into calls of these.
/// </summary>
internal static unsafe partial class FromScript
{
    // Compiled into every member that uses them, they would double the time of its first use.
    private const MethodImplOptions Apart = MethodImplOptions.NoInlining;

    [MethodImpl(Apart)]
    public static double Double(nint L, int place)
    {
        int isNumber;
        var value = lua_tonumberx(L, place, &isNumber);
        return isNumber != 0 ? value : throw Wrong(L, place, "number");
    }

    [MethodImpl(Apart)]
    public static long Long(nint L, int place)
    {
        int isInteger;
        var value = lua_tointegerx(L, place, &isInteger);
        return isInteger != 0 ? value : (long)Double(L, place);
    }

    [MethodImpl(Apart)]
    public static ulong ULong(nint L, int place)
    {
        int isInteger;
        var value = lua_tointegerx(L, place, &isInteger);
        return isInteger != 0 ? (ulong)value : (ulong)Double(L, place);
    }

    [MethodImpl(Apart)]
    public static float Float(nint L, int place) => (float)Double(L, place);

    /// <summary>Of a whole number that is too long, the lowest bits count, as of a colour's 0xFFFFFFFF; math.huge is the greatest there is.</summary>
    [MethodImpl(Apart)]
    public static int Int(nint L, int place)
    {
        int isInteger;
        var value = lua_tointegerx(L, place, &isInteger);
        return isInteger != 0 ? (int)value : (int)Double(L, place);
    }

    [MethodImpl(Apart)]
    public static uint UInt(nint L, int place) => (uint)Long(L, place);

    [MethodImpl(Apart)]
    public static short Short(nint L, int place) => (short)Long(L, place);

    [MethodImpl(Apart)]
    public static ushort UShort(nint L, int place) => (ushort)Long(L, place);

    [MethodImpl(Apart)]
    public static byte Byte(nint L, int place) => (byte)Long(L, place);

    [MethodImpl(Apart)]
    public static sbyte SByte(nint L, int place) => (sbyte)Long(L, place);

    [MethodImpl(Apart)]
    public static bool Bool(nint L, int place) => lua_toboolean(L, place) != 0;

    /// <summary>A character is a text of one, or its number.</summary>
    [MethodImpl(Apart)]
    public static char Char(nint L, int place) =>
        lua_type(L, place) == LuaType.String && Text(L, place) is [var character] ? character : (char)Long(L, place);

    /// <summary>Whole numbers are written as such: the 7 that C# has returned comes back as "7", not as "7.0".</summary>
    [MethodImpl(Apart)]
    public static string? Text(nint L, int place)
    {
        var type = lua_type(L, place);
        if (type <= LuaType.Nil)
            return null;

        int isWhole;
        if (type == LuaType.Number && lua_tointegerx(L, place, &isWhole) is var number && isWhole != 0)
            return number.ToString(CultureInfo.InvariantCulture);

        nuint length;
        var bytes = lua_tolstring(L, place, &length);
        return bytes != null ? Encoding.UTF8.GetString(bytes, (int)length) : throw Wrong(L, place, "string");
    }

    [MethodImpl(Apart)]
    public static byte[]? Bytes(nint L, int place)
    {
        if (lua_type(L, place) <= LuaType.Nil)
            return null;
        if (ScriptState.ObjectAt(L, place) is byte[] array)
            return array;

        nuint length;
        var bytes = lua_tolstring(L, place, &length);
        return bytes != null ? new Span<byte>(bytes, (int)length).ToArray() : throw Wrong(L, place, "string");
    }

    [MethodImpl(Apart)]
    public static ScriptTable? Table(nint L, int place) => lua_type(L, place) switch
    {
        LuaType.Table => new ScriptTable(L, place),
        <= LuaType.Nil => null,
        _ => throw Wrong(L, place, "table"),
    };

    [MethodImpl(Apart)]
    public static ScriptFunction? Function(nint L, int place) => lua_type(L, place) switch
    {
        LuaType.Function => new ScriptFunction(L, place),
        <= LuaType.Nil => null,
        _ => throw Wrong(L, place, "function"),
    };

    /// <summary>A class is named by its place below "Client", or is a Type that C# has returned.</summary>
    [MethodImpl(Apart)]
    public static Type? Class(nint L, int place) =>
        lua_type(L, place) <= LuaType.Nil ? null : ClassAt(L, place) ?? throw Wrong(L, place, "class");

    public static Type? ClassAt(nint L, int place)
    {
        if (lua_type(L, place) != LuaType.Table)
            return ScriptState.ObjectAt(L, place) as Type;

        place = lua_absindex(L, place);
        lua_rawgeti(L, Registry, Slot.Classes);
        lua_pushvalue(L, place);
        var type = lua_rawget(L, -2) == LuaType.Number ? ClassNames.Get((int)lua_tointegerx(L, -1, null)).Type : null;
        Pop(L, 2);
        return type;
    }

    /// <summary>The object whose method is called.</summary>
    [MethodImpl(Apart)]
    public static object Self(nint L) =>
        ScriptState.ObjectAt(L, 1) ?? Structs.BoxAt(L, 1) ?? throw new WrongValueException(0, $"needs an object before the colon, got {NameOf(L, 1)}");

    [MethodImpl(Apart)]
    public static object? Object(nint L, int place) =>
        lua_type(L, place) <= LuaType.Nil ? null : ScriptState.ObjectAt(L, place) ?? throw Wrong(L, place, "object");

    [MethodImpl(Apart)]
    public static object? Any(nint L, int place) => lua_type(L, place) switch
    {
        LuaType.Boolean => lua_toboolean(L, place) != 0,
        LuaType.Number => lua_isinteger(L, place) != 0 ? (object)lua_tointegerx(L, place, null) : lua_tonumberx(L, place, null),
        LuaType.String => Text(L, place),
        LuaType.Table => ClassAt(L, place) ?? (object)new ScriptTable(L, place),
        LuaType.Function => new ScriptFunction(L, place),
        LuaType.Userdata => ScriptState.ObjectAt(L, place) ?? Structs.BoxAt(L, place),
        _ => null,
    };

    /// <summary>All values from one place on. What lies above another place is taken from the stack.</summary>
    public static object?[] Rest(nint L, int first, int top)
    {
        var values = new object?[Math.Max(0, lua_gettop(L) - first + 1)];
        for (var i = 0; i < values.Length; i++)
            values[i] = Any(L, first + i);
        lua_settop(L, top);
        return values;
    }

    /// <summary>The text of an error, whatever it is.</summary>
    public static string AnyText(nint L, int place) =>
        lua_type(L, place) is LuaType.String or LuaType.Number ? Text(L, place)! : $"({NameOf(L, place)})";

    public static Exception Wrong(nint L, int place, string expected) =>
        new WrongValueException(place, $"{expected} expected, got {NameOf(L, place)}");

    public static string NameOf(nint L, int place) => lua_type(L, place) switch
    {
        <= LuaType.Nil => "nil",
        LuaType.Userdata or LuaType.LightUserdata => (ScriptState.ObjectAt(L, place) ?? Structs.BoxAt(L, place))?.GetType().Name ?? "userdata",
        var type => type.ToString().ToLowerInvariant(),
    };
}
