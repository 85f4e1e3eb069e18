using System.Reflection;
using System.Reflection.Emit;

namespace Scripting;

/// <summary>An object whose members are those of a script's table.</summary>
internal abstract class TableStandIn(ScriptTable table)
{
    public ScriptTable Table { get; } = table;
}

/// <summary>Makes a class for each interface for which a script has given a table.</summary>
internal static class InterfaceCompiler
{
    private static readonly ModuleBuilder module = CreateModule();
    private static readonly Dictionary<Type, Type> classes = [];

    public static object Create(ScriptTable table, Type type)
    {
        if (!classes.TryGetValue(type, out var implementation))
            classes[type] = implementation = Compile(type);
        return Activator.CreateInstance(implementation, table)!;
    }

    private static Type Compile(Type type)
    {
        var parts = type.GetInterfaces().Append(type);
        var methods = parts.SelectMany(part => part.GetMethods()).Where(method => method.IsAbstract).ToList();
        if (methods.Find(method => method.IsGenericMethod) is { } generic)
            throw new NotSupportedException($"a table can't stand for {type}, since {generic.Name} is generic");

        var builder = module.DefineType($"{type.FullName} of a script", TypeAttributes.Public, typeof(TableStandIn), [type]);
        DefineConstructor(builder);
        foreach (var method in methods)
            DefineMethod(builder, method);
        return builder.CreateType();
    }

    private static void DefineConstructor(TypeBuilder builder)
    {
        var il = builder.DefineConstructor(MethodAttributes.Public, CallingConventions.Standard, [typeof(ScriptTable)]).GetILGenerator();
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Ldarg_1);
        il.Emit(OpCodes.Call, typeof(TableStandIn).GetConstructor(BindingFlags.NonPublic | BindingFlags.Instance, [typeof(ScriptTable)])!);
        il.Emit(OpCodes.Ret);
    }

    private static void DefineMethod(TypeBuilder builder, MethodInfo method)
    {
        var isProperty = method is { IsSpecialName: true, Name: ['g' or 's', 'e', 't', '_', ..] } && !method.Name.EndsWith("_Item", StringComparison.Ordinal);
        var implementation = builder.DefineMethod(
            $"{method.DeclaringType}.{method.Name}",
            MethodAttributes.Private | MethodAttributes.Virtual | MethodAttributes.Final | MethodAttributes.NewSlot,
            method.ReturnType,
            [.. method.GetParameters().Select(parameter => parameter.ParameterType)]);
        var il = implementation.GetILGenerator();
        ScriptCalls.Emit(il, method, BeginCall, given: 3);
        builder.DefineMethodOverride(implementation, method);

        void BeginCall(LocalBuilder top)
        {
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldstr, isProperty ? method.Name["get_".Length..] : method.Name);
            il.Emit(isProperty ? OpCodes.Ldc_I4_1 : OpCodes.Ldc_I4_0);
            il.Emit(OpCodes.Ldloca, top);
            il.Emit(OpCodes.Call, typeof(ScriptCalls).GetMethod(nameof(ScriptCalls.BeginMember))!);
        }
    }

    /// <summary>The classes use internal ones of this library, which the runtime allows to assemblies that ask by an attribute.</summary>
    private static ModuleBuilder CreateModule()
    {
        var assembly = AssemblyBuilder.DefineDynamicAssembly(new AssemblyName("Scripting.Tables"), AssemblyBuilderAccess.Run);
        var module = assembly.DefineDynamicModule("Tables");

        var attribute = module.DefineType("System.Runtime.CompilerServices.IgnoresAccessChecksToAttribute", TypeAttributes.Public, typeof(Attribute));
        var il = attribute.DefineConstructor(MethodAttributes.Public, CallingConventions.Standard, [typeof(string)]).GetILGenerator();
        il.Emit(OpCodes.Ldarg_0);
        il.Emit(OpCodes.Call, typeof(Attribute).GetConstructor(BindingFlags.NonPublic | BindingFlags.Instance, [])!);
        il.Emit(OpCodes.Ret);

        var name = typeof(InterfaceCompiler).Assembly.GetName().Name!;
        assembly.SetCustomAttribute(new CustomAttributeBuilder(attribute.CreateType().GetConstructors()[0], [name]));
        return module;
    }
}
