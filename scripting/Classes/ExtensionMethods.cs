using System.Reflection;
using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Methods that other classes add to an object, as <c>Cross</c> to vectors. Only those of loaded assemblies count, and none of .NET.</summary>
internal static class ExtensionMethods
{
    private static readonly Dictionary<Assembly, ILookup<string, MethodInfo>> known = [];

    public static MethodBase[] Find(Type type, string name) =>
        [.. AppDomain.CurrentDomain.GetAssemblies().SelectMany(assembly => In(assembly)[name]).Where(method => method.GetParameters()[0].ParameterType.IsAssignableFrom(type))];

    private static ILookup<string, MethodInfo> In(Assembly assembly)
    {
        if (!known.TryGetValue(assembly, out var methods))
            known[assembly] = methods = ListOwners(assembly)
                .SelectMany(static owner => owner.GetMethods(BindingFlags.Public | BindingFlags.Static))
                .Where(static method => method.IsDefined(typeof(ExtensionAttribute)) && ClassMembers.IsUsable(method))
                .ToLookup(static method => method.Name);
        return methods;
    }

    private static IEnumerable<Type> ListOwners(Assembly assembly) =>
        assembly.IsDefined(typeof(ExtensionAttribute)) && !assembly.GetName().Name!.StartsWith(nameof(System), StringComparison.Ordinal)
            ? assembly.GetExportedTypes().Where(static type => type.IsDefined(typeof(ExtensionAttribute)))
            : [];
}
