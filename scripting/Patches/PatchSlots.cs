using System.Reflection;

namespace Scripting;

/// <summary>
/// The patch slots that the weaver has put into an assembly: static delegate fields, named after their methods. While one is
/// filled, its delegate is called instead of the method.
/// </summary>
internal static class PatchSlots
{
    private static readonly Dictionary<Assembly, ILookup<string, FieldInfo>> known = [];

    public static bool Has(Assembly assembly) => Owner(assembly) != null;

    /// <summary>The slots of a method and all its overloads, or of one if the name has its parameters: "Add(System.Int32)".</summary>
    public static IEnumerable<FieldInfo> Find(Type type, string method)
    {
        for (var owner = type; owner != null; owner = owner.BaseType)
        {
            var name = owner.IsGenericType ? owner.GetGenericTypeDefinition().FullName : owner.FullName;
            var slots = SlotsOf(owner.Assembly)[$"{name}.{method}"];
            if (slots.Any())
                return slots;
        }

        return [];
    }

    private static ILookup<string, FieldInfo> SlotsOf(Assembly assembly)
    {
        if (!known.TryGetValue(assembly, out var slots))
        {
            var fields = Owner(assembly)?.GetFields() ?? [];
            known[assembly] = slots = fields
                .SelectMany(field => (IEnumerable<(string Name, FieldInfo Field)>)[(field.Name, field), (field.Name[..field.Name.IndexOf('(')], field)])
                .ToLookup(entry => entry.Name, entry => entry.Field);
        }

        return slots;
    }

    private static Type? Owner(Assembly assembly) => assembly.GetType("PatchSlots");
}
