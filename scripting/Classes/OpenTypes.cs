namespace Scripting;

/// <summary>Parameters of generic methods, as an array of any T.</summary>
internal static class OpenTypes
{
    /// <summary>What T is if a value of some type is given for a parameter; null if that tells nothing or doesn't fit.</summary>
    /// <param name="open">T; null for any such type.</param>
    public static Type? Infer(Type parameter, Type given, Type? open)
    {
        if (parameter.IsGenericParameter)
            return open == null || parameter == open ? given : null;
        if (parameter.IsArray)
            return given.IsArray ? Infer(parameter.GetElementType()!, given.GetElementType()!, open) : null;
        if (!parameter.IsGenericType)
            return null;

        var kind = parameter.GetGenericTypeDefinition();
        var same = ListKinds(given).FirstOrDefault(type => type.IsGenericType && type.GetGenericTypeDefinition() == kind);
        return same == null ? null
            : parameter.GetGenericArguments().Zip(same.GetGenericArguments(), (inner, known) => Infer(inner, known, open)).FirstOrDefault(static type => type != null);
    }

    private static IEnumerable<Type> ListKinds(Type type)
    {
        for (var owner = type; owner != null; owner = owner.BaseType)
            yield return owner;
        foreach (var part in type.GetInterfaces())
            yield return part;
    }
}
