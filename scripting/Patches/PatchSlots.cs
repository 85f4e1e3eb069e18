using System.Reflection;

namespace Scripting;

/// <summary>
/// The patch slots that the weaver has put into an assembly: static delegate fields, named after their methods. While one is
/// filled, its delegate is called instead of the method.
/// </summary>
internal static class PatchSlots
{
    public static bool Has(Assembly assembly) => Owner(assembly) != null;

    /// <summary>The slots of a method and all its overloads, or of one if the name has its parameters: "Add(System.Int32)".</summary>
    public static IEnumerable<FieldInfo> Find(Type type, string method)
    {
        for (var owner = type; owner != null; owner = owner.BaseType)
        {
            var name = owner.IsGenericType ? owner.GetGenericTypeDefinition().FullName : owner.FullName;
            var slots = SlotsOf(owner.Assembly, $"{name}.{method}");
            if (slots.Length > 0)
                return slots;
        }

        return [];
    }

    /// <summary>Looked up each time: there are thousands of them, and scripts patch a few.</summary>
    private static FieldInfo[] SlotsOf(Assembly assembly, string name) =>
        Owner(assembly)?.GetMember(name.Contains('(') ? name : name + "(*", MemberTypes.Field, BindingFlags.Public | BindingFlags.Static) is { } slots ? [.. slots.Cast<FieldInfo>()] : [];

    private static Type? Owner(Assembly assembly) => assembly.GetType("PatchSlots");
}
