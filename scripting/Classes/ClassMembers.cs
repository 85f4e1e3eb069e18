using System.Reflection;

namespace Scripting;

/// <summary>Finds the public members of a class. What a class hides or overrides of its base counts once.</summary>
internal static class ClassMembers
{
    public static MethodBase[] Methods(Type type, string name, bool isStatic)
    {
        var different = new List<MethodBase>();
        foreach (var method in All<MethodInfo>(type, name, MemberTypes.Method, isStatic).Where(IsUsable))
        {
            if (!different.Exists(other => Hides(other, method)) && !IsHidden(method, type, isStatic))
                different.Add(method);
        }

        return [.. different];
    }

    public static MethodBase[] Constructors(Type type) => type.IsAbstract ? [] : [.. type.GetConstructors().Where(IsUsable)];

    /// <summary>The getter of a property, or a field.</summary>
    public static MemberInfo? Readable(Type type, string name, bool isStatic) =>
        Accessor(type, name, isStatic, property => property.GetGetMethod()) ?? Field(type, name, isStatic);

    /// <summary>The setter of a property, or a field.</summary>
    public static MemberInfo? Writable(Type type, string name, bool isStatic) =>
        Accessor(type, name, isStatic, property => property.GetSetMethod())
        ?? (Field(type, name, isStatic) is { IsInitOnly: false, IsLiteral: false } field ? field : null);

    private static MemberInfo? Accessor(Type type, string name, bool isStatic, Func<PropertyInfo, MethodInfo?> get) =>
        All<PropertyInfo>(type, name, MemberTypes.Property, isStatic)
            .Where(property => property.GetIndexParameters().Length == 0)
            .Select(get)
            .FirstOrDefault(accessor => accessor != null && IsUsable(accessor));

    private static FieldInfo? Field(Type type, string name, bool isStatic) =>
        All<FieldInfo>(type, name, MemberTypes.Field, isStatic).FirstOrDefault();

    /// <summary>Whether a class has a field or property of the same name as the method of its base.</summary>
    private static bool IsHidden(MethodInfo method, Type type, bool isStatic)
    {
        var flags = BindingFlags.Public | (isStatic ? BindingFlags.Static | BindingFlags.FlattenHierarchy : BindingFlags.Instance);
        return method.DeclaringType != type
            && type.GetMember(method.Name, MemberTypes.Field | MemberTypes.Property, flags).Any(member => member.DeclaringType!.IsAssignableTo(method.DeclaringType));
    }

    private static IEnumerable<T> All<T>(Type type, string name, MemberTypes kind, bool isStatic)
    {
        var flags = BindingFlags.Public | BindingFlags.DeclaredOnly | (isStatic ? BindingFlags.Static : BindingFlags.Instance);
        return Line(type, isStatic).SelectMany(owner => owner.GetMember(name, kind, flags)).Cast<T>();
    }

    /// <summary>The class, its bases and, for members that it implements out of sight, its interfaces.</summary>
    private static IEnumerable<Type> Line(Type type, bool isStatic)
    {
        for (var owner = type; owner != null; owner = owner.BaseType)
            yield return owner;

        if (isStatic)
            yield break;
        foreach (var part in type.GetInterfaces())
            yield return part;
        if (type.IsInterface)
            yield return typeof(object);
    }

    /// <summary>Spans and pointers can't be script values.</summary>
    public static bool IsUsable(MethodBase method) =>
        !HostOnly.Has(method)
        && method.GetParameters().All(parameter => IsValue(parameter.ParameterType.IsByRef ? parameter.ParameterType.GetElementType()! : parameter.ParameterType))
        && (method is not MethodInfo { ReturnType: var result } || (!result.IsByRef && IsValue(result)));

    private static bool IsValue(Type type) => !type.IsByRefLike && !type.IsPointer && !type.IsFunctionPointer;

    /// <summary>What has the same parameters is one method. An interface's method for any objects, as IList.Add, isn't meant where the class has its own.</summary>
    private static bool Hides(MethodBase found, MethodBase method)
    {
        var (own, others) = (found.GetParameters(), method.GetParameters());
        return found.IsGenericMethod == method.IsGenericMethod && own.Length == others.Length && own.Zip(others).All(pair => IsSame(pair.First.ParameterType, pair.Second.ParameterType));

        bool IsSame(Type type, Type other) => type.ToString() == other.ToString() || (method.DeclaringType!.IsInterface && other == typeof(object));
    }
}
