using System.Reflection;
using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Methods that other classes add to an object, as <c>Cross</c> to vectors. Only those of loaded assemblies count, and none of .NET.</summary>
internal static class ExtensionMethods
{
    private static readonly HashSet<Assembly> known = [];
    private static readonly Dictionary<string, Type[]> owners = []; // by the methods' names

    public static MethodBase[] Find(Type type, string name)
    {
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            if (known.Add(assembly))
                Learn(assembly);
        return [.. owners.GetValueOrDefault(name, []).SelectMany(MethodsOf).Where(method => method.Name == name && method.GetParameters()[0].ParameterType.IsAssignableFrom(type))];
    }

    private static void Learn(Assembly assembly)
    {
        foreach (var owner in ListOwners(assembly))
            foreach (var name in MethodsOf(owner).Select(static method => method.Name).Distinct())
                owners[name] = [.. owners.GetValueOrDefault(name, []), owner];
    }

    private static IEnumerable<MethodInfo> MethodsOf(Type owner) =>
        owner.GetMethods(BindingFlags.Public | BindingFlags.Static).Where(static method => method.IsDefined(typeof(ExtensionAttribute)) && ClassMembers.IsUsable(method));

    private static IEnumerable<Type> ListOwners(Assembly assembly) =>
        assembly.IsDefined(typeof(ExtensionAttribute)) && !assembly.GetName().Name!.StartsWith(nameof(System), StringComparison.Ordinal)
            ? assembly.GetExportedTypes().Where(static type => type.IsDefined(typeof(ExtensionAttribute)))
            : [];
}
