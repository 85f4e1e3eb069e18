using System.Collections;
using System.Reflection;

namespace Scripting;

/// <summary>How values of one type go to scripts and come back.</summary>
internal static class Conversion<T>
{
    public static readonly Func<nint, int, T> Read = Conversions.Reader(typeof(T)).CreateDelegate<Func<nint, int, T>>();
    public static readonly Action<nint, T> Push = CreatePusher();

    private static Action<nint, T> CreatePusher()
    {
        var pusher = Conversions.Pusher(typeof(T));
        if (!typeof(T).IsValueType || pusher.GetParameters()[1].ParameterType.IsValueType)
            return pusher.CreateDelegate<Action<nint, T>>();
        return (L, value) => ToScript.Any(L, value);
    }
}

/// <summary>Finds the methods of <see cref="FromScript"/> and <see cref="ToScript"/> for each type.</summary>
internal static class Conversions
{
    private const BindingFlags Methods = BindingFlags.Public | BindingFlags.Static;

    /// <summary>A method (state, place) that returns the type.</summary>
    public static MethodInfo Reader(Type type)
    {
        if (SimpleName(type) is { } name)
            return Plain(typeof(FromScript), name);
        if (type.IsEnum)
            return Reader(Enum.GetUnderlyingType(type));
        if (type == typeof(Type))
            return Plain(typeof(FromScript), nameof(FromScript.Class));
        if (type == typeof(ScriptTable))
            return Plain(typeof(FromScript), nameof(FromScript.Table));
        if (type == typeof(ScriptFunction))
            return Plain(typeof(FromScript), nameof(FromScript.Function));
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Generic(typeof(FromScript), nameof(FromScript.Nullable), inner);
        if (type.IsValueType)
            return Generic(typeof(FromScript), Structs.IsPlain(type) ? nameof(FromScript.Struct) : nameof(FromScript.Boxed), type);
        if (type.IsSubclassOf(typeof(Delegate)))
            return Generic(typeof(FromScript), nameof(FromScript.Delegate), type);
        if (type.IsSZArray)
            return Generic(typeof(FromScript), nameof(FromScript.Array), type.GetElementType()!);
        return CollectionReader(type)
            ?? Generic(typeof(FromScript), type.IsInterface ? nameof(FromScript.Interface) : nameof(FromScript.Object), type);
    }

    /// <summary>A method (state, value). If it takes an object, a struct has to be boxed for it.</summary>
    public static MethodInfo Pusher(Type type)
    {
        if (SimpleName(type) is { } name)
            return typeof(ToScript).GetMethod(name, Methods, [typeof(nint), type])!;
        if (type == typeof(ReadOnlySpan<byte>))
            return typeof(ToScript).GetMethod(nameof(ToScript.Bytes), Methods, [typeof(nint), type])!;
        if (type.IsEnum)
            return Pusher(Enum.GetUnderlyingType(type));
        if (type.IsSubclassOf(typeof(ScriptReference)))
            return Plain(typeof(ToScript), nameof(ToScript.Reference));
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Generic(typeof(ToScript), nameof(ToScript.Nullable), inner);
        if (Structs.IsPlain(type))
            return Generic(typeof(ToScript), nameof(ToScript.Struct), type);
        if (type.IsSubclassOf(typeof(Delegate)))
            return Plain(typeof(ToScript), nameof(ToScript.Delegate));
        return Plain(typeof(ToScript), type == typeof(object) || type.IsInterface || type.IsValueType ? nameof(ToScript.Any) : nameof(ToScript.Object));
    }

    /// <summary>True for classes whose values are always objects in scripts, too.</summary>
    public static bool IsPlainClass(Type type) =>
        Reader(type) is { IsGenericMethod: true, Name: nameof(FromScript.Object) };

    private static string? SimpleName(Type type) => type.IsEnum ? null : Type.GetTypeCode(type) switch
    {
        TypeCode.Boolean => nameof(FromScript.Bool),
        TypeCode.Char => nameof(FromScript.Char),
        TypeCode.SByte => nameof(FromScript.SByte),
        TypeCode.Byte => nameof(FromScript.Byte),
        TypeCode.Int16 => nameof(FromScript.Short),
        TypeCode.UInt16 => nameof(FromScript.UShort),
        TypeCode.Int32 => nameof(FromScript.Int),
        TypeCode.UInt32 => nameof(FromScript.UInt),
        TypeCode.Int64 => nameof(FromScript.Long),
        TypeCode.UInt64 => nameof(FromScript.ULong),
        TypeCode.Single => nameof(FromScript.Float),
        TypeCode.Double => nameof(FromScript.Double),
        TypeCode.String => nameof(FromScript.Text),
        _ when type == typeof(object) => nameof(FromScript.Any),
        _ when type == typeof(byte[]) => nameof(FromScript.Bytes),
        _ => null,
    };

    /// <summary>For the collections that a script's table is copied into.</summary>
    private static MethodInfo? CollectionReader(Type type)
    {
        if (type == typeof(IEnumerable) || type == typeof(IList))
            return Generic(typeof(FromScript), nameof(FromScript.ListAs), type, typeof(object));
        if (!type.IsGenericType)
            return null;

        var inner = type.GetGenericArguments();
        if (inner.Length == 1 && type.IsAssignableFrom(typeof(List<>).MakeGenericType(inner)))
            return Generic(typeof(FromScript), nameof(FromScript.ListAs), [type, .. inner]);
        if (inner.Length == 2 && typeof(Dictionary<,>).MakeGenericType(inner) is var usual && (type.IsAssignableFrom(usual) || type.IsSubclassOf(usual)))
            return Generic(typeof(FromScript), nameof(FromScript.DictionaryAs), [type, .. inner]);
        return null;
    }

    private static MethodInfo Plain(Type owner, string name) =>
        owner.GetMethods(Methods).First(method => method.Name == name && !method.IsGenericMethod);

    private static MethodInfo Generic(Type owner, string name, params Type[] types) =>
        owner.GetMethods(Methods).First(method => method.Name == name && method.IsGenericMethod).MakeGenericMethod(types);
}
