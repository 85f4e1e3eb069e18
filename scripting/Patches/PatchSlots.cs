using System.Reflection;

namespace Scripting;

/// <summary>
/// The patch slots of woven assemblies. A slot is a static delegate field, named after its method; while it holds something,
/// that is called instead of the method.
/// </summary>
internal static class PatchSlots
{
    private const string Owner = "PatchSlots";

    public static bool Has(Assembly assembly) => assembly.GetType(Owner) != null;
}
