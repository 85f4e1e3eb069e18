using System.Reflection;
using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Methods that other classes add to an object, as <c>Cross</c> to vectors. Only those of loaded assemblies count, and none of .NET.</summary>
internal static class ExtensionMethods
{
    private static readonly HashSet<Assembly> known = [];
    private static readonly List<Type> owners = [];

    public static MethodBase[] Find(Type type, string name)
    {
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            if (known.Add(assembly))
                owners.AddRange(ListOwners(assembly));
        return [.. owners.SelectMany(owner => owner.GetMember(name, MemberTypes.Method, BindingFlags.Public | BindingFlags.Static)).Cast<MethodInfo>().Where(method => Extends(type, method))];
    }

    private static bool Extends(Type type, MethodInfo method) =>
        method.IsDefined(typeof(ExtensionAttribute)) && ClassMembers.IsUsable(method) && Takes(method.GetParameters()[0].ParameterType, type);

    private static bool Takes(Type parameter, Type type) =>
        parameter.IsAssignableFrom(type) || (parameter.IsGenericType && OpenTypes.Infer(parameter, type, open: null) != null);

    private static IEnumerable<Type> ListOwners(Assembly assembly) =>
        assembly.IsDefined(typeof(ExtensionAttribute)) && !assembly.GetName().Name!.StartsWith(nameof(System), StringComparison.Ordinal)
            ? assembly.GetExportedTypes().Where(static type => type.IsDefined(typeof(ExtensionAttribute)))
            : [];
}
