using System.Reflection;
using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Methods that other classes add to an object, as <c>Cross</c> to vectors. Only those of loaded assemblies count, and none of .NET.</summary>
internal static class ExtensionMethods
{
    private static readonly Dictionary<Assembly, ILookup<string, Type>> known = []; // by the methods' names

    public static MethodBase[] Find(Type type, string name) =>
        [.. AppDomain.CurrentDomain.GetAssemblies().SelectMany(assembly => OwnersIn(assembly)[name]).SelectMany(MethodsOf).Where(method => method.Name == name && method.GetParameters()[0].ParameterType.IsAssignableFrom(type))];

    private static ILookup<string, Type> OwnersIn(Assembly assembly)
    {
        if (!known.TryGetValue(assembly, out var owners))
            known[assembly] = owners = ListOwners(assembly)
                .SelectMany(static owner => MethodsOf(owner).Select(static method => method.Name).Distinct().Select(name => (Name: name, Owner: owner)))
                .ToLookup(static entry => entry.Name, static entry => entry.Owner);
        return owners;
    }

    private static IEnumerable<MethodInfo> MethodsOf(Type owner) =>
        owner.GetMethods(BindingFlags.Public | BindingFlags.Static).Where(static method => method.IsDefined(typeof(ExtensionAttribute)) && ClassMembers.IsUsable(method));

    private static IEnumerable<Type> ListOwners(Assembly assembly) =>
        assembly.IsDefined(typeof(ExtensionAttribute)) && !assembly.GetName().Name!.StartsWith(nameof(System), StringComparison.Ordinal)
            ? assembly.GetExportedTypes().Where(static type => type.IsDefined(typeof(ExtensionAttribute)))
            : [];
}
