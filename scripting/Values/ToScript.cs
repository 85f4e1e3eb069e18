using System.Runtime.CompilerServices;
using System.Text;
using Engine;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Pushes single values onto a script's stack. Integers of 64 bits are integers there, all other numbers floats; null and
/// destroyed objects are nil.
/// </summary>
internal static unsafe class ToScript
{
    private const MethodImplOptions Apart = MethodImplOptions.NoInlining; // see FromScript

    [MethodImpl(Apart)]
    public static void Double(nint L, double value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void Float(nint L, float value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void Int(nint L, int value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void Short(nint L, short value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void UShort(nint L, ushort value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void Byte(nint L, byte value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void SByte(nint L, sbyte value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void UInt(nint L, uint value) => lua_pushnumber(L, value);

    [MethodImpl(Apart)]
    public static void Long(nint L, long value) => lua_pushinteger(L, value);

    [MethodImpl(Apart)]
    public static void ULong(nint L, ulong value) => lua_pushinteger(L, (long)value);

    [MethodImpl(Apart)]
    public static void Bool(nint L, bool value) => lua_pushboolean(L, value ? 1 : 0);

    [MethodImpl(Apart)]
    public static void Char(nint L, char value) => Text(L, value.ToString());

    [MethodImpl(Apart)]
    public static void Text(nint L, string? value)
    {
        if (value == null)
        {
            lua_pushnil(L);
            return;
        }

        const int small = 512;
        if (value.Length * 3 > small)
        {
            Bytes(L, Encoding.UTF8.GetBytes(value));
            return;
        }

        var bytes = stackalloc byte[small];
        lua_pushlstring(L, bytes, (nuint)Encoding.UTF8.GetBytes(value, new Span<byte>(bytes, small)));
    }

    [MethodImpl(Apart)]
    public static void Bytes(nint L, byte[]? value)
    {
        if (value == null)
            lua_pushnil(L);
        else
            Bytes(L, value.AsSpan());
    }

    [MethodImpl(Apart)]
    public static void Bytes(nint L, ReadOnlySpan<byte> value)
    {
        fixed (byte* bytes = value)
            lua_pushlstring(L, bytes, (nuint)value.Length);
    }

    [MethodImpl(Apart)]
    public static void Reference(nint L, ScriptReference? value)
    {
        if (value == null)
            lua_pushnil(L);
        else
            value.Push(L);
    }

    /// <summary>A delegate made from a script's function is that function again.</summary>
    [MethodImpl(Apart)]
    public static void Delegate(nint L, Delegate? value)
    {
        if (value is { HasSingleTarget: true, Target: ScriptFunction function })
            function.Push(L);
        else
            Object(L, value);
    }

    [MethodImpl(Apart)]
    public static void Object(nint L, object? value)
    {
        if (value is null or EngineObject { IsDestroyed: true })
            lua_pushnil(L);
        else
            ScriptState.Of(L).PushLiving(L, value);
    }

    public static void Struct<T>(nint L, T value) where T : unmanaged => Structs.Push(L, value);

    public static void Nullable<T>(nint L, T? value) where T : struct
    {
        if (value == null)
            lua_pushnil(L);
        else
            Conversion<T>.Push(L, value.Value);
    }

    /// <summary>Pushes a value by what it is, for members that don't tell.</summary>
    [MethodImpl(Apart)]
    public static void Any(nint L, object? value)
    {
        switch (value)
        {
            case null:
                lua_pushnil(L);
                break;
            case string text:
                Text(L, text);
                break;
            case bool truth:
                Bool(L, truth);
                break;
            case char character:
                Char(L, character);
                break;
            case byte[] bytes:
                Bytes(L, bytes);
                break;
            case ScriptReference reference:
                reference.Push(L);
                break;
            case TableStandIn standIn:
                standIn.Table.Push(L);
                break;
            case Delegate function:
                Delegate(L, function);
                break;
            case ValueType plain:
                Plain(L, plain);
                break;
            default:
                Object(L, value);
                break;
        }
    }

    private static void Plain(nint L, ValueType value)
    {
        var type = value.GetType();
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Int64:
                Long(L, Convert.ToInt64(value));
                break;
            case TypeCode.UInt64:
                ULong(L, Convert.ToUInt64(value));
                break;
            case TypeCode.Object or TypeCode.DateTime or TypeCode.Decimal:
                if (Structs.IsPlain(type))
                    Structs.PushBox(L, value);
                else
                    Object(L, value);
                break;
            default:
                Double(L, Convert.ToDouble(value));
                break;
        }
    }
}
