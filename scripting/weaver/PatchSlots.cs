using Mono.Cecil;

namespace Weaver;

/// <summary>The class that holds the slots: static delegate fields, named after their methods.</summary>
internal sealed class PatchSlots
{
    public const string Name = "PatchSlots";

    private readonly ModuleDefinition module;
    private readonly Dictionary<string, TypeDefinition> delegates = [];

    public PatchSlots(ModuleDefinition module)
    {
        this.module = module;
        Type = new TypeDefinition("", Name, TypeAttributes.Public | TypeAttributes.Abstract | TypeAttributes.Sealed | TypeAttributes.BeforeFieldInit, module.TypeSystem.Object);
    }

    public TypeDefinition Type { get; }

    public FieldDefinition Add(MethodDefinition method, TypeReference type)
    {
        var parameters = string.Join(',', method.Parameters.Select(parameter => parameter.ParameterType.FullName));
        var name = $"{method.DeclaringType.FullName}.{method.Name}({parameters})".Replace('/', '+');
        var slot = new FieldDefinition(name, FieldAttributes.Public | FieldAttributes.Static, type);
        Type.Fields.Add(slot);
        return slot;
    }

    /// <summary>The delegate for a shape of method, shared by all of that shape. Its first parameter is the object, if there is one.</summary>
    public TypeDefinition GetDelegate(TypeReference result, List<TypeReference> parameters)
    {
        var shape = $"{result.FullName}({string.Join(',', parameters.Select(type => type.FullName))})";
        if (!delegates.TryGetValue(shape, out var type))
        {
            delegates[shape] = type = NewDelegate($"Patch{delegates.Count}", result, parameters);
            Type.NestedTypes.Add(type);
        }

        return type;
    }

    private TypeDefinition NewDelegate(string name, TypeReference result, List<TypeReference> parameters)
    {
        var type = new TypeDefinition("", name, TypeAttributes.NestedPublic | TypeAttributes.Sealed, FindSystemType("System", "MulticastDelegate"));

        var constructor = new MethodDefinition(".ctor", MethodAttributes.Public | MethodAttributes.HideBySig | MethodAttributes.SpecialName | MethodAttributes.RTSpecialName, module.TypeSystem.Void)
        {
            ImplAttributes = MethodImplAttributes.Runtime,
        };
        constructor.Parameters.Add(new ParameterDefinition(module.TypeSystem.Object));
        constructor.Parameters.Add(new ParameterDefinition(module.TypeSystem.IntPtr));
        type.Methods.Add(constructor);

        var invoke = new MethodDefinition("Invoke", MethodAttributes.Public | MethodAttributes.HideBySig | MethodAttributes.NewSlot | MethodAttributes.Virtual, result)
        {
            ImplAttributes = MethodImplAttributes.Runtime,
        };
        foreach (var parameter in parameters)
            invoke.Parameters.Add(new ParameterDefinition(parameter));
        type.Methods.Add(invoke);
        return type;
    }

    public TypeReference FindSystemType(string space, string name) => new(space, name, module, module.TypeSystem.CoreLibrary);
}
