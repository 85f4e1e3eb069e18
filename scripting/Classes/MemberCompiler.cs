using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Compiles the function through which scripts reach one member, when one first does: it reads the arguments from the stack,
/// calls the member and pushes what comes back. After the result come the ref and out arguments.
/// </summary>
internal static class MemberCompiler
{
    private static readonly Dictionary<(MemberInfo, bool), int> compiled = [];

    /// <summary>The function of several overloads, or of a single method.</summary>
    public static int Methods(MethodBase[] methods)
    {
        if (!compiled.TryGetValue((methods[0], false), out var function))
            compiled[(methods[0], false)] = function = Functions.Add(
                NameOf(methods[0]),
                methods.Length == 1 && !methods[0].IsGenericMethodDefinition ? Method(methods[0]) : new Overloads(methods).Call);
        return function;
    }

    public static int Constructor(Type type)
    {
        var constructors = ClassMembers.Constructors(type);
        if (!type.IsValueType)
            return constructors.Length > 0 ? Methods(constructors) : Functions.Add(type.Name, _ => throw new WrongValueException(0, "can't be created"));

        // A struct can always be made without arguments.
        var withArguments = constructors.Length > 0 ? new Overloads(constructors) : null;
        return Functions.Add(type.Name, L =>
        {
            if (withArguments != null && lua_gettop(L) > 1)
                return withArguments.Call(L);
            ToScript.Any(L, RuntimeHelpers.GetUninitializedObject(type));
            return 1;
        });
    }

    public static int Field(FieldInfo field, bool isWrite)
    {
        if (!compiled.TryGetValue((field, isWrite), out var function))
            compiled[(field, isWrite)] = function = Functions.Add(NameOf(field), isWrite ? Writer(field) : Reader(field));
        return function;
    }

    public static Func<nint, int> Method(MethodBase method)
    {
        var code = new StackCode(method.Name);
        var parameters = method.GetParameters();
        var returned = new List<LocalBuilder>();

        // A constructor is called with the class itself as first argument.
        var place = method.IsStatic ? 1 : 2;
        if (!method.IsStatic && !method.IsConstructor)
            code.Self(method.DeclaringType!);
        foreach (var parameter in parameters)
        {
            var type = parameter.ParameterType;
            if (!type.IsByRef)
            {
                code.Argument(parameter, place++);
                continue;
            }

            var variable = code.IL.DeclareLocal(type.GetElementType()!);
            if (!parameter.IsOut)
            {
                code.Read(variable.LocalType, place++);
                code.IL.Emit(OpCodes.Stloc, variable);
            }

            if (!parameter.IsIn)
                returned.Add(variable);
            code.IL.Emit(OpCodes.Ldloca, variable);
        }

        var result = code.Call(method);
        code.Finish(result == null ? returned : [result, .. returned]);
        return code.Compile();
    }

    private static Func<nint, int> Reader(FieldInfo field)
    {
        var code = new StackCode(field.Name);
        if (!field.IsStatic)
            code.Self(field.DeclaringType!);
        var value = code.IL.DeclareLocal(field.FieldType);
        code.IL.Emit(field.IsStatic ? OpCodes.Ldsfld : OpCodes.Ldfld, field);
        code.IL.Emit(OpCodes.Stloc, value);
        code.Finish([value]);
        return code.Compile();
    }

    private static Func<nint, int> Writer(FieldInfo field)
    {
        var code = new StackCode(field.Name);
        if (!field.IsStatic)
            code.Self(field.DeclaringType!);
        code.Read(field.FieldType, field.IsStatic ? 1 : 2);
        code.IL.Emit(field.IsStatic ? OpCodes.Stsfld : OpCodes.Stfld, field);
        code.Finish([]);
        return code.Compile();
    }

    private static string NameOf(MemberInfo member)
    {
        var isStatic = member is MethodBase { IsStatic: true } or FieldInfo { IsStatic: true };
        var owner = member.DeclaringType!.Name;
        return member is ConstructorInfo ? owner : owner + (isStatic ? "." : ":") + member.Name;
    }
}
