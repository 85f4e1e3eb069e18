using static Scripting.Lua;

namespace Scripting;

/// <summary>How well a script's value suits a parameter.</summary>
internal enum Fit
{
    /// <summary>It is of that type, which says more than "any object".</summary>
    Exactly,

    /// <summary>Any object will do, or a whole number is written as 3.0.</summary>
    Nearly,

    /// <summary>It can be converted, or is left out.</summary>
    Somehow,
}

/// <summary>Tells whether a script's value can be an argument of some type.</summary>
internal static class ArgumentTest
{
    public static bool Fits(nint L, int place, Type type, Fit fit)
    {
        if (type.IsByRef)
            type = type.GetElementType()!;
        if (type == typeof(object) || type.IsGenericParameter)
            return fit != Fit.Exactly || type.IsGenericParameter;

        var inner = Nullable.GetUnderlyingType(type);
        var given = lua_type(L, place);
        if (given <= LuaType.Nil)
            return !type.IsValueType || inner != null || (fit == Fit.Somehow && type == typeof(bool));

        type = inner ?? type;
        return given switch
        {
            LuaType.Boolean => type == typeof(bool),
            LuaType.Number => FitsNumber(L, place, type, fit),
            LuaType.String => type == typeof(string) || (fit == Fit.Somehow && (type == typeof(byte[]) || (type == typeof(char) && lua_rawlen(L, place) == 1))),
            LuaType.Function => type == typeof(ScriptFunction) || type.IsSubclassOf(typeof(Delegate)),
            LuaType.Table => FitsTable(L, place, type, fit),
            LuaType.Userdata => FitsObject(type, ScriptState.ObjectAt(L, place) ?? Structs.BoxAt(L, place), fit),
            _ => false,
        };
    }

    /// <summary>A number for arguments of these types, if they are a few numbers, truth values and structs; else 0.</summary>
    public static ulong ShapeFrom(nint L, int first)
    {
        const int most = 7;
        var last = lua_gettop(L);
        if (last - first >= most)
            return 0;

        var shape = 1UL;
        for (var place = first; place <= last; place++)
        {
            var part = lua_type(L, place) switch
            {
                LuaType.Boolean => 1,
                LuaType.Number => 2 + lua_isinteger(L, place),
                LuaType.Userdata => 4 + Structs.KindAt(L, place), // 0 without a kind
                _ => 0,
            };
            if (part is 0 or > byte.MaxValue)
                return 0;
            shape = (shape << 8) | (uint)part;
        }

        return shape;
    }

    private static bool FitsObject(Type type, object? given, Fit fit) =>
        type.IsInstanceOfType(given) || (type.ContainsGenericParameters && given != null && OpenTypes.Infer(type, given.GetType(), open: null) != null)
        || (fit == Fit.Somehow && given is Delegate && type.IsSubclassOf(typeof(Delegate)));

    /// <summary>Exactly means: 3 for an integer, 3.0 for a floating-point number. What is too large for an integer fits it only somehow.</summary>
    private static bool FitsNumber(nint L, int place, Type type, Fit fit)
    {
        var isInteger = lua_isinteger(L, place) != 0;
        var code = Type.GetTypeCode(type);
        switch (code)
        {
            case TypeCode.Single or TypeCode.Double:
                return fit != Fit.Exactly || !isInteger;
            case >= TypeCode.SByte and <= TypeCode.UInt64:
                var value = FromScript.Double(L, place);
                return (isInteger || (fit != Fit.Exactly && double.IsInteger(value))) && (fit == Fit.Somehow || HasRoom(code, value));
            case TypeCode.Char or TypeCode.String:
                return fit == Fit.Somehow;
            default:
                return false;
        }
    }

    private static bool HasRoom(TypeCode integer, double value) => integer switch
    {
        TypeCode.SByte => value is >= sbyte.MinValue and <= sbyte.MaxValue,
        TypeCode.Byte => value is >= byte.MinValue and <= byte.MaxValue,
        TypeCode.Int16 => value is >= short.MinValue and <= short.MaxValue,
        TypeCode.UInt16 => value is >= ushort.MinValue and <= ushort.MaxValue,
        TypeCode.Int32 => value is >= int.MinValue and <= int.MaxValue,
        TypeCode.UInt32 => value is >= uint.MinValue and <= uint.MaxValue,
        _ => true,
    };

    private static bool FitsTable(nint L, int place, Type type, Fit fit)
    {
        if (type == typeof(ScriptTable))
            return true;
        if (type == typeof(Type))
            return FromScript.ClassAt(L, place) != null;
        return fit == Fit.Somehow && FromScript.ClassAt(L, place) == null && (type.IsInterface || type.IsArray || type.IsGenericType);
    }
}
