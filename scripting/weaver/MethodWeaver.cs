using Mono.Cecil;
using Mono.Cecil.Cil;
using Mono.Cecil.Rocks;

namespace Weaver;

/// <summary>
/// Lets a method begin with the question whether its slot is filled. The call of what is in there stands behind the method's
/// own code, out of the way.
/// </summary>
internal sealed class MethodWeaver(MethodDefinition method, PatchSlots slots)
{
    private readonly TypeDefinition owner = method.DeclaringType;
    private readonly ILProcessor il = method.Body.GetILProcessor();

    /// <summary>Lambdas and the like belong to the methods in which they were written.</summary>
    public static bool CanHavePatches(TypeDefinition type) =>
        !type.IsInterface && !type.Name.Contains('<') && type.BaseType?.FullName != "System.MulticastDelegate";

    public static bool CanBePatched(MethodDefinition method) =>
        method is { HasBody: true, IsPInvokeImpl: false, ReturnType.IsByReference: false }
        && (!method.IsConstructor || !method.IsStatic)
        && method.Name != "Finalize"
        && !method.Name.Contains('<')
        && !method.CustomAttributes.Any(attribute => attribute.AttributeType.Name == "UnmanagedCallersOnlyAttribute")
        && IsValue(method.ReturnType)
        && method.Parameters.All(parameter => IsValue(parameter.ParameterType));

    public void Weave()
    {
        method.Body.SimplifyMacros();
        var start = FindStart();
        var patched = il.Create(OpCodes.Nop);
        foreach (var handler in method.Body.ExceptionHandlers)
            handler.HandlerEnd ??= patched;
        il.Append(patched);
        for (var depth = FindDepth(start); depth > 0; depth--)
            il.Emit(OpCodes.Pop);

        var isGeneric = owner.HasGenericParameters || method.HasGenericParameters;
        var slot = isGeneric ? CallGenericPatch() : CallPatch();
        il.Emit(OpCodes.Ret);

        il.InsertBefore(start, il.Create(OpCodes.Ldsfld, slot));
        il.InsertBefore(start, il.Create(OpCodes.Brtrue, patched));
        method.Body.OptimizeMacros();
    }

    /// <summary>Spans and pointers can't be script values.</summary>
    private static bool IsValue(TypeReference type) => type switch
    {
        PointerType or FunctionPointerType => false,
        GenericParameter => true,
        ByReferenceType or RequiredModifierType or OptionalModifierType => IsValue(((TypeSpecification)type).ElementType),
        _ => !type.IsValueType || type.Resolve()?.CustomAttributes.Any(attribute => attribute.AttributeType.Name == "IsByRefLikeAttribute") != true,
    };

    private static TypeReference WithoutModifier(TypeReference type) => type is IModifierType modified ? modified.ElementType : type;

    /// <summary>A class's constructor first sets the fields and calls the base; a patch replaces what follows.</summary>
    private Instruction FindStart()
    {
        var first = method.Body.Instructions[0];
        if (!method.IsConstructor || owner.IsValueType)
            return first;

        var callOfBase = method.Body.Instructions.FirstOrDefault(instruction =>
            instruction is { OpCode.Code: Code.Call, Operand: MethodReference { Name: ".ctor" } called }
            && (called.DeclaringType.GetElementType() == owner || called.DeclaringType.FullName == owner.BaseType.FullName));
        return callOfBase?.Next ?? first;
    }

    /// <summary>How many values wait on the stack there: lambdas that keep a constructor's parameters are begun before the base is called.</summary>
    private int FindDepth(Instruction end)
    {
        var depth = 0;
        var targets = new Dictionary<Instruction, int>();
        for (var instruction = method.Body.Instructions[0]; instruction != end; instruction = instruction.Next)
        {
            depth = targets.GetValueOrDefault(instruction, depth) + ChangeBy(instruction);
            if (instruction.Operand is Instruction target)
                targets[target] = depth;
        }

        return targets.GetValueOrDefault(end, depth);
    }

    private static int ChangeBy(Instruction instruction)
    {
        if (instruction.Operand is IMethodSignature called && instruction.OpCode.FlowControl == FlowControl.Call)
        {
            var isNew = instruction.OpCode == OpCodes.Newobj;
            var returns = isNew || WithoutModifier(called.ReturnType).MetadataType != MetadataType.Void;
            return (returns ? 1 : 0) - called.Parameters.Count - (called.HasThis && !isNew ? 1 : 0);
        }

        return CountOf(instruction.OpCode.StackBehaviourPush) - CountOf(instruction.OpCode.StackBehaviourPop);

        // They are named after what they push or pop, as in "Popref_popi_popi".
        static int CountOf(StackBehaviour behaviour) => behaviour is StackBehaviour.Pop0 or StackBehaviour.Push0 ? 0 : behaviour.ToString().Count(static letter => letter == '_') + 1;
    }

    private FieldDefinition CallPatch()
    {
        var parameters = new List<TypeReference>();
        if (method.HasThis)
            parameters.Add(owner.IsValueType ? new ByReferenceType(owner) : owner.Module.TypeSystem.Object);
        parameters.AddRange(method.Parameters.Select(parameter => parameter.ParameterType));

        var type = slots.GetDelegate(WithoutModifier(method.ReturnType), parameters);
        var slot = slots.Add(method, type);
        il.Emit(OpCodes.Ldsfld, slot);
        if (method.HasThis)
            il.Emit(OpCodes.Ldarg, method.Body.ThisParameter);
        foreach (var parameter in method.Parameters)
            il.Emit(OpCodes.Ldarg, parameter);
        il.Emit(OpCodes.Callvirt, type.Methods.Single(candidate => candidate.Name == "Invoke"));
        return slot;
    }

    /// <summary>
    /// All versions of a generic method share one slot, whose function takes the method that runs, the object and the
    /// arguments. It returns the result, and new values for ref and out parameters in their places.
    /// </summary>
    private FieldDefinition CallGenericPatch()
    {
        var (module, system) = (owner.Module, owner.Module.TypeSystem);
        var type = new GenericInstanceType(slots.FindSystemType("System", "Func`4"));
        type.GenericArguments.Add(slots.FindSystemType("System.Reflection", "MethodBase"));
        type.GenericArguments.Add(system.Object);
        type.GenericArguments.Add(new ArrayType(system.Object));
        type.GenericArguments.Add(system.Object);
        var open = type.ElementType;
        for (var i = 0; i < 4; i++)
            open.GenericParameters.Add(new GenericParameter(open));

        var slot = slots.Add(method, type);
        var arguments = new VariableDefinition(new ArrayType(system.Object));
        method.Body.Variables.Add(arguments);
        method.Body.InitLocals = true;

        il.Emit(OpCodes.Ldsfld, slot);
        LoadRunningMethod();
        LoadObject();
        LoadArguments(arguments);
        var invoke = new MethodReference("Invoke", open.GenericParameters[3], type) { HasThis = true };
        for (var i = 0; i < 3; i++)
            invoke.Parameters.Add(new ParameterDefinition(open.GenericParameters[i]));
        il.Emit(OpCodes.Callvirt, module.ImportReference(invoke));

        StoreReferences(arguments);
        var result = WithoutModifier(method.ReturnType);
        if (result.MetadataType == MetadataType.Void)
            il.Emit(OpCodes.Pop);
        else
            il.Emit(OpCodes.Unbox_Any, result);
        return slot;
    }

    private void LoadRunningMethod()
    {
        var self = Self();
        var running = new MethodReference(method.Name, method.ReturnType, self) { HasThis = method.HasThis };
        foreach (var parameter in method.Parameters)
            running.Parameters.Add(new ParameterDefinition(parameter.ParameterType));
        foreach (var parameter in method.GenericParameters)
            running.GenericParameters.Add(new GenericParameter(parameter.Name, running));
        if (method.HasGenericParameters)
        {
            var instance = new GenericInstanceMethod(running);
            foreach (var parameter in method.GenericParameters)
                instance.GenericArguments.Add(parameter);
            running = instance;
        }

        var methodBase = slots.FindSystemType("System.Reflection", "MethodBase");
        var find = new MethodReference("GetMethodFromHandle", methodBase, methodBase);
        find.Parameters.Add(new ParameterDefinition(new TypeReference("System", "RuntimeMethodHandle", owner.Module, owner.Module.TypeSystem.CoreLibrary, valueType: true)));
        find.Parameters.Add(new ParameterDefinition(new TypeReference("System", "RuntimeTypeHandle", owner.Module, owner.Module.TypeSystem.CoreLibrary, valueType: true)));
        il.Emit(OpCodes.Ldtoken, running);
        il.Emit(OpCodes.Ldtoken, self);
        il.Emit(OpCodes.Call, find);
    }

    private void LoadObject()
    {
        if (!method.HasThis)
        {
            il.Emit(OpCodes.Ldnull);
            return;
        }

        il.Emit(OpCodes.Ldarg, method.Body.ThisParameter);
        if (owner.IsValueType)
        {
            il.Emit(OpCodes.Ldobj, Self());
            il.Emit(OpCodes.Box, Self());
        }
    }

    private void LoadArguments(VariableDefinition arguments)
    {
        il.Emit(OpCodes.Ldc_I4, method.Parameters.Count);
        il.Emit(OpCodes.Newarr, owner.Module.TypeSystem.Object);
        il.Emit(OpCodes.Stloc, arguments);
        foreach (var parameter in method.Parameters.Where(parameter => !parameter.IsOut))
        {
            var type = WithoutModifier(parameter.ParameterType);
            il.Emit(OpCodes.Ldloc, arguments);
            il.Emit(OpCodes.Ldc_I4, parameter.Index);
            il.Emit(OpCodes.Ldarg, parameter);
            if (type is ByReferenceType reference)
                il.Emit(OpCodes.Ldobj, type = reference.ElementType);
            il.Emit(OpCodes.Box, type);
            il.Emit(OpCodes.Stelem_Ref);
        }

        il.Emit(OpCodes.Ldloc, arguments);
    }

    private void StoreReferences(VariableDefinition arguments)
    {
        foreach (var parameter in method.Parameters)
        {
            if (WithoutModifier(parameter.ParameterType) is not ByReferenceType { ElementType: var type } || parameter.IsIn)
                continue;

            il.Emit(OpCodes.Ldarg, parameter);
            il.Emit(OpCodes.Ldloc, arguments);
            il.Emit(OpCodes.Ldc_I4, parameter.Index);
            il.Emit(OpCodes.Ldelem_Ref);
            il.Emit(OpCodes.Unbox_Any, type);
            il.Emit(OpCodes.Stobj, type);
        }
    }

    /// <summary>The type as its own methods see it.</summary>
    private TypeReference Self()
    {
        if (!owner.HasGenericParameters)
            return owner;

        var self = new GenericInstanceType(owner);
        foreach (var parameter in owner.GenericParameters)
            self.GenericArguments.Add(parameter);
        return self;
    }
}
