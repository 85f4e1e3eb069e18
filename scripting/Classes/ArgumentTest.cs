using static Scripting.Lua;

namespace Scripting;

/// <summary>Tells whether a script's value can be an argument of some type.</summary>
internal static class ArgumentTest
{
    public static bool Fits(nint L, int place, Type type, bool isExact)
    {
        if (type.IsByRef)
            type = type.GetElementType()!;
        if (type == typeof(object) || type.IsGenericParameter)
            return true;

        var inner = Nullable.GetUnderlyingType(type);
        var given = lua_type(L, place);
        if (given <= LuaType.Nil)
            return !type.IsValueType || inner != null;

        type = inner ?? type;
        return given switch
        {
            LuaType.Boolean => type == typeof(bool),
            LuaType.Number => FitsNumber(L, place, type, isExact),
            LuaType.String => type == typeof(string) || (!isExact && (type == typeof(byte[]) || (type == typeof(char) && lua_rawlen(L, place) == 1))),
            LuaType.Function => type == typeof(ScriptFunction) || type.IsSubclassOf(typeof(Delegate)),
            LuaType.Table => FitsTable(L, place, type, isExact),
            LuaType.Userdata => type.IsInstanceOfType(ScriptState.ObjectAt(L, place) ?? Structs.BoxAt(L, place)),
            _ => false,
        };
    }

    /// <summary>Exactly means: 3 for an integer, 3.0 for a floating-point number.</summary>
    private static bool FitsNumber(nint L, int place, Type type, bool isExact)
    {
        var isInteger = lua_isinteger(L, place) != 0;
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Single or TypeCode.Double:
                return !isExact || !isInteger;
            case >= TypeCode.SByte and <= TypeCode.UInt64:
                return isInteger || (!isExact && double.IsInteger(FromScript.Double(L, place)));
            case TypeCode.Char:
                return !isExact;
            default:
                return false;
        }
    }

    private static bool FitsTable(nint L, int place, Type type, bool isExact)
    {
        if (type == typeof(ScriptTable))
            return true;
        if (type == typeof(Type))
            return FromScript.ClassAt(L, place) != null;
        return !isExact && FromScript.ClassAt(L, place) == null && (type.IsInterface || type.IsArray || type.IsGenericType);
    }
}
