using System.Runtime.CompilerServices;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Structs without references lie as plain bytes in script values of their own, so that vectors and colours cost C# no
/// memory. Scripts change their fields in place.
/// </summary>
internal static unsafe class Structs
{
    private static readonly Dictionary<Type, bool> plain = [];
    private static readonly Dictionary<Type, int> numbers = [];
    private static readonly List<(Func<nint, object> Box, Action<nint, object> Push)> kinds = [];

    public static bool IsPlain(Type type)
    {
        if (!type.IsValueType || type.IsPrimitive || type.IsEnum || Nullable.GetUnderlyingType(type) != null)
            return false;

        if (!plain.TryGetValue(type, out var isPlain))
        {
            var hasReferences = typeof(RuntimeHelpers).GetMethod(nameof(RuntimeHelpers.IsReferenceOrContainsReferences))!;
            plain[type] = isPlain = !(bool)hasReferences.MakeGenericMethod(type).Invoke(null, null)!;
        }

        return isPlain;
    }

    public static ref T At<T>(nint L, int place) where T : unmanaged
    {
        var header = (StructHeader*)lua_touserdata(L, place);
        if (header != null && header->Mark == StructHeader.Ours && header->Kind == Kind<T>.Number)
            return ref *(T*)(header + 1);
        throw FromScript.Wrong(L, place, typeof(T).Name);
    }

    public static void Push<T>(nint L, T value) where T : unmanaged
    {
        var header = (StructHeader*)lua_newuserdata(L, (nuint)(sizeof(StructHeader) + sizeof(T)));
        *header = new StructHeader(Kind<T>.Number);
        *(T*)(header + 1) = value;
        ScriptState.Of(L).PushStructMetatable(L, Kind<T>.Number, typeof(T));
        lua_setmetatable(L, -2);
    }

    /// <summary>The number of a struct's type, or -4 for any other value.</summary>
    public static int KindAt(nint L, int place)
    {
        var header = (StructHeader*)lua_touserdata(L, place);
        return header != null && header->Mark == StructHeader.Ours ? header->Kind : -4;
    }

    public static object? BoxAt(nint L, int place)
    {
        var header = (StructHeader*)lua_touserdata(L, place);
        return header != null && header->Mark == StructHeader.Ours ? kinds[header->Kind].Box((nint)(header + 1)) : null;
    }

    public static void PushBox(nint L, object value)
    {
        if (!numbers.TryGetValue(value.GetType(), out var number))
        {
            RuntimeHelpers.RunClassConstructor(typeof(Kind<>).MakeGenericType(value.GetType()).TypeHandle);
            number = numbers[value.GetType()];
        }

        kinds[number].Push(L, value);
    }

    private static class Kind<T> where T : unmanaged
    {
        public static readonly int Number = Add();

        private static int Add()
        {
            kinds.Add((bytes => *(T*)bytes, (L, value) => Push(L, (T)value)));
            return numbers[typeof(T)] = kinds.Count - 1;
        }
    }
}

/// <summary>The first bytes of a struct's script value.</summary>
internal readonly struct StructHeader(int kind)
{
    public const uint Ours = 0x5C81_7A3D;

    public readonly uint Mark = Ours;
    public readonly int Kind = kind;
}
