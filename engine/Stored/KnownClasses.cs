using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Engine;

/// <summary>
/// Finds classes by name, for files and scripts alike: those of the engine and of whatever is built on it. Nothing needs to be
/// loaded for that: a game that nobody has played yet is loaded when its first class is found.
/// </summary>
internal static class KnownClasses
{
    private static readonly Lazy<(Dictionary<string, string> Classes, HashSet<string> Namespaces)> known = new(ReadAll);
    private static Dictionary<string, Type?> found = [];

    /// <summary>A class of some kind, by the name that a file uses: the engine's first, then the one in the file's namespace.</summary>
    public static Type? Find(string name, string defaultNamespace, Type kind) =>
        Find($"{nameof(Engine)}.{name}", kind) ?? Find($"{defaultNamespace}.{name}", kind) ?? Find(name, kind);

    /// <summary>What files in that namespace can call classes of all kinds.</summary>
    public static IEnumerable<string> NamesIn(string defaultNamespace) =>
        known.Value.Classes.Keys.Select(name => ShortName(name, nameof(Engine)) ?? ShortName(name, defaultNamespace) ?? name);

    /// <summary>A class by its full name, as "Space.Class+Nested".</summary>
    public static Type? Find(string fullName)
    {
        if (!found.TryGetValue(fullName, out var type))
            found[fullName] = type = known.Value.Classes.TryGetValue(fullName.Split('+', '[')[0], out var assembly) ? Assembly.Load(assembly).GetType(fullName) : null;
        return type;
    }

    /// <summary>What is found again in no time: names without a class, and classes of games.</summary>
    public static void GiveMemoryBack() => found = [];

    public static bool HasNamespace(string name) => known.Value.Namespaces.Contains(name);

    private static Type? Find(string fullName, Type kind) =>
        Find(fullName) is { } type && type.IsAssignableTo(kind) ? type : null;

    private static string? ShortName(string fullName, string space) =>
        fullName.LastIndexOf('.') == space.Length && fullName.StartsWith(space, StringComparison.Ordinal) ? fullName[(space.Length + 1)..] : null;

    /// <summary>Which assembly has which class. Their tables are read without loading them.</summary>
    private static (Dictionary<string, string> Classes, HashSet<string> Namespaces) ReadAll()
    {
        var (classes, namespaces) = (new Dictionary<string, string>(), new HashSet<string>());
        var loadable = ((string?)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES") ?? "").Split(Path.PathSeparator);
        foreach (var file in loadable.Where(static file => file.StartsWith(AppContext.BaseDirectory, StringComparison.Ordinal)))
        {
            using var program = new PEReader(File.OpenRead(file));
            if (!program.HasMetadata)
                continue;

            var data = program.GetMetadataReader();
            if (!IsOurs(data))
                continue;

            foreach (var type in data.TypeDefinitions.Select(data.GetTypeDefinition).Where(static type => !type.IsNested))
            {
                var space = data.GetString(type.Namespace);
                classes.TryAdd(space == "" ? data.GetString(type.Name) : $"{space}.{data.GetString(type.Name)}", Path.GetFileNameWithoutExtension(file));
                while (space != "" && namespaces.Add(space))
                    space = space[..Math.Max(0, space.LastIndexOf('.'))];
            }
        }

        return (classes, namespaces);
    }

    /// <summary>The engine, what refers to it, what scripts can patch, and the archives that they read and write themselves.</summary>
    private static bool IsOurs(MetadataReader data) =>
        data.GetString(data.GetAssemblyDefinition().Name) is nameof(Engine) or "ICSharpCode.SharpZipLib"
        || data.AssemblyReferences.Any(reference => IsBase(data.GetString(data.GetAssemblyReference(reference).Name)))
        || data.TypeDefinitions.Any(type => data.StringComparer.Equals(data.GetTypeDefinition(type).Name, "PatchSlots"));

    /// <summary>A thin edition of a mini-game may know only what all editions share.</summary>
    private static bool IsBase(string assembly) => assembly is nameof(Engine) or "Scripting" || assembly.StartsWith("MiniGames.", StringComparison.Ordinal);
}
