using System.Reflection;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Methods of one name. The arguments tell which is called: first only methods that they fit exactly count, then nearly, then
/// those that can take them. A generic method gets its types as first arguments, unless they follow from the others.
/// </summary>
internal sealed class Overloads
{
    private readonly MethodBase[] methods;
    private readonly Overload[] overloads;
    private readonly Dictionary<ulong, Func<nint, int>>? known; // by the shape of the arguments, where nothing else decides

    public bool IsEmpty => methods.Length == 0;

    public Overloads(MethodBase[] methods)
    {
        this.methods = methods;
        overloads = methods.Select(method => new Overload(method))
            .OrderBy(overload => overload.Parameters.Select(Vagueness).DefaultIfEmpty().Max())
            .ThenBy(overload => overload.Parameters.Length)
            .ThenBy(overload => overload.Parameters.Sum(Vagueness))
            .ToArray();
        if (methods.All(static method => !method.IsGenericMethodDefinition && !method.GetParameters().Any(DependsOnValue)))
            known = [];
    }

    public int Call(nint L)
    {
        var shape = known != null ? ArgumentTest.ShapeFrom(L, methods[0].IsStatic ? 1 : 2) : 0;
        if (shape != 0 && known!.TryGetValue(shape, out var function))
            return function(L);

        var overload = overloads is [{ Method.IsGenericMethodDefinition: false } only]
            ? only // whose own errors say more
            : Choose(L, Fit.Exactly) ?? Choose(L, Fit.Nearly) ?? Choose(L, Fit.Somehow) ?? throw new WrongValueException(0, Complaint(L));
        if (overload.Method.IsGenericMethodDefinition)
            overload = overload.Close(L);
        overload.Function ??= MemberCompiler.Method(overload.Method);
        if (shape != 0)
            known![shape] = overload.Function;
        return overload.Function(L);
    }

    /// <summary>3.0 suits an integer, and 3.5 doesn't.</summary>
    private static bool DependsOnValue(ParameterInfo parameter)
    {
        var type = parameter.ParameterType.IsByRef ? parameter.ParameterType.GetElementType()! : parameter.ParameterType;
        return Type.GetTypeCode(Nullable.GetUnderlyingType(type) ?? type) is >= TypeCode.Char and <= TypeCode.UInt64;
    }

    private Overload? Choose(nint L, Fit fit)
    {
        foreach (var overload in overloads)
        {
            if (overload.Fits(L, fit))
                return overload;
        }

        return null;
    }

    /// <summary>Derived classes are tried before their bases, long integers before short ones, numbers before enums, and objects of any kind last.</summary>
    private static int Vagueness(ParameterInfo parameter)
    {
        var type = parameter.ParameterType;
        if (type == typeof(object))
            return 100;
        if (type.IsInterface)
            return 50;
        if (type.IsEnum)
            return 20;
        if (Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.UInt16)
            return 19;

        // A callback that gets more comes first: a script's function leaves out what it doesn't want.
        var depth = type.IsSubclassOf(typeof(Delegate)) ? type.GetMethod("Invoke")?.GetParameters().Length ?? 0 : 0;
        for (var above = type.BaseType; above != null; above = above.BaseType)
            depth++;
        return 20 - Math.Min(depth, 20);
    }

    private string Complaint(nint L)
    {
        var first = methods[0].IsStatic ? 1 : 2;
        var given = Enumerable.Range(first, Math.Max(0, lua_gettop(L) - first + 1)).Select(place => FromScript.NameOf(L, place));
        var known = methods.Select(method => $"({string.Join(", ", method.GetParameters().Select(parameter => parameter.ParameterType.Name))})");
        return $"({string.Join(", ", given)}) fits none of {string.Join(", ", known)}";
    }
}

internal sealed class Overload(MethodBase method)
{
    private static readonly IEqualityComparer<Type[]> sameTypes = EqualityComparer<Type[]>.Create(
        (a, b) => a.AsSpan().SequenceEqual(b),
        types => types[0].GetHashCode());

    private readonly Type[] openTypes = method.IsGenericMethodDefinition ? method.GetGenericArguments() : [];
    private readonly Dictionary<Type[], Overload> closed = new(sameTypes);
    private readonly int first = method.IsStatic ? 1 : 2;
    private readonly ParameterInfo[] single = [.. method.GetParameters().Where(static parameter => !parameter.IsOut && !TakesMany(parameter))];
    private readonly Type? further = Array.Find(method.GetParameters(), TakesMany)?.ParameterType.GetElementType(); // any number of these may follow
    private Type[]? types;

    public MethodBase Method => method;

    public ParameterInfo[] Parameters { get; } = method.GetParameters();

    public Func<nint, int>? Function { get; set; }

    public bool Fits(nint L, Fit fit)
    {
        var place = first + (HasTypes(L) ? openTypes.Length : 0);
        foreach (var parameter in single)
            if (!Fits(L, place++, parameter, fit))
                return false;

        if (further != null ? !FitsFurther(L, place, further, fit) : lua_gettop(L) >= place)
            return false;
        types = FindTypes(L);
        return types != null;
    }

    /// <summary>The method for the types that the last call that fitted means. It takes them from the stack.</summary>
    public Overload Close(nint L)
    {
        if (HasTypes(L))
        {
            lua_rotate(L, first, -openTypes.Length);
            Pop(L, openTypes.Length);
        }

        if (!closed.TryGetValue(types!, out var overload))
            closed[types!] = overload = new Overload(((MethodInfo)method).MakeGenericMethod(types!));
        return overload;
    }

    /// <summary>What is left out is the default or, if need be, null.</summary>
    private static bool Fits(nint L, int place, ParameterInfo parameter, Fit fit)
    {
        if (parameter.IsOptional && lua_type(L, place) <= LuaType.Nil)
            return true;
        return (fit == Fit.Somehow || place <= lua_gettop(L)) && ArgumentTest.Fits(L, place, parameter.ParameterType, fit);
    }

    /// <summary>Whether there are further arguments, and all of one kind; a table may hold them.</summary>
    private static bool FitsFurther(nint L, int place, Type type, Fit fit)
    {
        var last = lua_gettop(L);
        if (fit == Fit.Somehow || (place == last && lua_type(L, place) == LuaType.Table))
            return true;

        for (var next = place; next <= last; next++)
            if (!ArgumentTest.Fits(L, next, type, fit))
                return false;
        return place <= last;
    }

    private static bool TakesMany(ParameterInfo parameter) => parameter.IsDefined(typeof(ParamArrayAttribute), false);

    private bool HasTypes(nint L)
    {
        for (var i = 0; i < openTypes.Length; i++)
        {
            if (FromScript.ClassAt(L, first + i) == null)
                return false;
        }

        return openTypes.Length > 0;
    }

    private Type[]? FindTypes(nint L)
    {
        if (openTypes.Length == 0)
            return openTypes;

        var found = new Type[openTypes.Length];
        var hasTypes = HasTypes(L);
        for (var i = 0; i < found.Length; i++)
        {
            var type = hasTypes ? FromScript.ClassAt(L, first + i) : Infer(L, openTypes[i]);
            if (type == null || !openTypes[i].GetGenericParameterConstraints().All(limit => limit.ContainsGenericParameters || limit.IsAssignableFrom(type)))
                return null;
            found[i] = type;
        }

        return found;
    }

    /// <summary>The type that a generic one has in the first argument that tells it.</summary>
    private Type? Infer(nint L, Type open)
    {
        for (var i = 0; i < Parameters.Length; i++)
        {
            var type = Parameters[i].ParameterType;
            if (type.ContainsGenericParameters && FromScript.Any(L, first + i)?.GetType() is { } given && OpenTypes.Infer(type, given, open) is { } found)
                return found;
        }

        return null;
    }
}
