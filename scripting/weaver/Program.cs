using Mono.Cecil;
using Mono.Cecil.Cil;
using Weaver;

// Gives every method of an assembly a slot in which a script can put its replacement. Run by ../PatchSlots.targets with the
// assembly and a file that lists its references.
var (path, references) = (args[0], File.ReadAllLines(args[1]));
using var resolver = new DefaultAssemblyResolver();
foreach (var folder in references.Select(Path.GetDirectoryName).Distinct())
    resolver.AddSearchDirectory(folder);

var reading = new ReaderParameters
{
    AssemblyResolver = resolver,
    InMemory = true,
    ReadSymbols = true,
    SymbolReaderProvider = new DefaultSymbolReaderProvider(throwIfNoSymbol: false),
};
using var module = ModuleDefinition.ReadModule(path, reading);
if (module.GetType(PatchSlots.Name) != null)
    return;

var slots = new PatchSlots(module);
foreach (var type in module.GetTypes().Where(MethodWeaver.CanHavePatches).ToList())
{
    foreach (var method in type.Methods.Where(MethodWeaver.CanBePatched))
        new MethodWeaver(method, slots).Weave();
}

module.Types.Add(slots.Type);
module.Write(path, new WriterParameters { WriteSymbols = module.HasSymbols, SymbolWriterProvider = module.SymbolReader?.GetWriterProvider() });
