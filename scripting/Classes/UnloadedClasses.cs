using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Scripting;

/// <summary>
/// The classes of assemblies that lie beside the program and haven't been loaded yet, such as games that nobody has played.
/// </summary>
internal static class UnloadedClasses
{
    private static readonly Lazy<(Dictionary<string, string> Classes, HashSet<string> Namespaces)> known = new(ReadAll);

    /// <summary>The name of the assembly with a class, or null.</summary>
    public static string? FindAssembly(string name) => known.Value.Classes.GetValueOrDefault(name.Split('+')[0]);

    public static bool HasNamespace(string name) => known.Value.Namespaces.Contains(name);

    private static (Dictionary<string, string> Classes, HashSet<string> Namespaces) ReadAll()
    {
        var (classes, namespaces) = (new Dictionary<string, string>(), new HashSet<string>());
        foreach (var file in Directory.GetFiles(AppContext.BaseDirectory, "*.dll"))
        {
            using var program = new PEReader(File.OpenRead(file));
            if (!program.HasMetadata)
                continue;

            var data = program.GetMetadataReader();
            if (!data.AssemblyReferences.Any(reference => ClassNames.IsBase(data.GetString(data.GetAssemblyReference(reference).Name))))
                continue;

            foreach (var type in data.TypeDefinitions.Select(data.GetTypeDefinition).Where(type => !type.IsNested))
            {
                var space = data.GetString(type.Namespace);
                classes.TryAdd(space == "" ? data.GetString(type.Name) : $"{space}.{data.GetString(type.Name)}", Path.GetFileNameWithoutExtension(file));
                ClassNames.AddNamespace(namespaces, space);
            }
        }

        return (classes, namespaces);
    }
}
