using System.Reflection;
using Engine;

namespace Scripting;

/// <summary>
/// Finds classes by the names that scripts use: the public ones of .NET, of the engine and of all that is built on it, and
/// whatever can be patched. A type has a number by which the scripts' side knows it.
/// </summary>
internal static class ClassNames
{
    private static readonly List<ScriptClass> classes = [];
    private static readonly Dictionary<Type, int> numbers = [];
    private static readonly Dictionary<string, Type?> found = [];
    private static readonly Dictionary<string, Type> closed = [];
    private static readonly List<Assembly> systems = [];
    private static volatile bool hasNewAssemblies = true;

    static ClassNames() => AppDomain.CurrentDomain.AssemblyLoad += (_, _) => hasNewAssemblies = true;

    public static ScriptClass Get(int number) => classes[number];

    public static ScriptClass Get(Type type)
    {
        if (!numbers.TryGetValue(type, out var number))
        {
            numbers[type] = number = classes.Count;
            classes.Add(new ScriptClass(type, number));
        }

        return classes[number];
    }

    public static bool IsNamespace(string name) =>
        KnownClasses.HasNamespace(name) || name == nameof(System) || name.StartsWith("System.", StringComparison.Ordinal);

    /// <summary>"Space.Class", "Space.Class+Nested", and for generic ones "List`1[System.Int32]" or just "List".</summary>
    public static Type? Find(string name)
    {
        if (closed.TryGetValue(name, out var type))
            return type;

        LookAround();
        if (!found.TryGetValue(name, out type))
            found[name] = type = Search(name) ?? Enumerable.Range(1, 4).Select(count => Search($"{name}`{count}")).FirstOrDefault(open => open != null);
        return type;
    }

    /// <summary>The name of a generic class for some types. Afterwards <see cref="Find"/> knows it.</summary>
    public static string Close(Type open, Type[] inner)
    {
        var name = $"{open.FullName![..open.FullName!.LastIndexOf('`')]}`{inner.Length}";
        var type = Search(name)?.MakeGenericType(inner) ?? throw new WrongValueException(0, $"there is no {name}");
        closed[type.ToString()] = type;
        return type.ToString();
    }

    private static Type? Search(string name)
    {
        var type = KnownClasses.Find(name) ?? systems.Select(assembly => assembly.GetType(name)).FirstOrDefault(static type => type != null);
        return type != null && !HostOnly.Has(type) && (type.IsVisible || PatchSlots.Has(type.Assembly)) ? type : null;
    }

    /// <summary>Takes in the assemblies of .NET that have been loaded since.</summary>
    private static void LookAround()
    {
        if (!hasNewAssemblies)
            return;

        hasNewAssemblies = false;
        found.Clear();
        systems.Clear();
        systems.AddRange(AppDomain.CurrentDomain.GetAssemblies().Where(static assembly => assembly.GetName().Name!.StartsWith(nameof(System), StringComparison.Ordinal)));
    }
}
