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
    private static readonly Dictionary<Member, int> methods = [];
    private static readonly Dictionary<Member, int> readers = [];
    private static readonly Dictionary<Member, int> writers = [];
    private static readonly Dictionary<Type, int> constructors = [];

    /// <summary>The function of a method, or of several overloads.</summary>
    public static int Methods(MethodBase[] overloads)
    {
        var first = overloads[0];
        var key = new Member(first);
        if (!methods.TryGetValue(key, out var function))
            methods[key] = function = Functions.Add(
                $"{first.DeclaringType!.Name}{(first.IsStatic ? "." : ":")}{first.Name}",
                first.IsStatic ? 1 : 2,
                overloads.Length == 1 && !first.IsGenericMethodDefinition ? Method(first) : new Overloads(overloads).Call);
        return function;
    }

    /// <summary>The function that makes an object. Its first argument is the class itself.</summary>
    public static int Constructor(Type type)
    {
        if (!constructors.TryGetValue(type, out var function))
            constructors[type] = function = Functions.Add(type.Name, 2, MakeConstructor(type));
        return function;
    }

    /// <summary>The function that pushes a field or what a getter returns.</summary>
    public static int Reader(MemberInfo member)
    {
        var key = new Member(member);
        if (!readers.TryGetValue(key, out var function))
            readers[key] = function = Functions.Add(AccessName(member), 0, member is FieldInfo field ? Reader(field) : Method((MethodInfo)member));
        return function;
    }

    /// <summary>The function that takes an object or class, a name and the new value.</summary>
    public static int Writer(MemberInfo member)
    {
        var key = new Member(member);
        if (!writers.TryGetValue(key, out var function))
            writers[key] = function = Functions.Add(AccessName(member), 0, CompileWriter(member));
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

    private static Func<nint, int> MakeConstructor(Type type)
    {
        Overloads? overloads = null; // of most classes, scripts only use static members
        return L =>
        {
            if (type.IsValueType && lua_gettop(L) <= 1) // a struct can always be made without arguments
            {
                ToScript.Any(L, RuntimeHelpers.GetUninitializedObject(type));
                return 1;
            }

            overloads ??= new Overloads(ClassMembers.Constructors(type));
            return overloads.IsEmpty ? throw new WrongValueException(0, "can't be created") : overloads.Call(L);
        };
    }

    private static Func<nint, int> Reader(FieldInfo field)
    {
        if (field.IsLiteral)
        {
            var constant = field.GetRawConstantValue();
            return L =>
            {
                ToScript.Any(L, constant);
                return 1;
            };
        }

        var code = new StackCode(field.Name);
        if (!field.IsStatic)
            code.Self(field.DeclaringType!);
        var value = code.IL.DeclareLocal(field.FieldType);
        code.IL.Emit(field.IsStatic ? OpCodes.Ldsfld : OpCodes.Ldfld, field);
        code.IL.Emit(OpCodes.Stloc, value);
        code.Finish([value]);
        return code.Compile();
    }

    private static Func<nint, int> CompileWriter(MemberInfo member)
    {
        const int value = 3;
        var code = new StackCode(member.Name);
        var isStatic = member is FieldInfo { IsStatic: true } or MethodInfo { IsStatic: true };
        if (!isStatic)
            code.Self(member.DeclaringType!);

        if (member is FieldInfo field)
        {
            code.Read(field.FieldType, value);
            code.IL.Emit(isStatic ? OpCodes.Stsfld : OpCodes.Stfld, field);
        }
        else
        {
            var setter = (MethodInfo)member;
            code.Read(setter.GetParameters()[0].ParameterType, value);
            code.Call(setter);
        }

        code.Finish([]);
        return code.Compile();
    }

    private static string AccessName(MemberInfo member) =>
        $"{member.DeclaringType!.Name}.{(member is MethodInfo ? member.Name["get_".Length..] : member.Name)}";

    /// <summary>Tells members apart without keeping all that .NET knows of their classes in memory.</summary>
    private readonly record struct Member(Type Owner, string Name, int Number)
    {
        public Member(MemberInfo member)
            : this(member.DeclaringType!, member.Name, member.MetadataToken)
        {
        }
    }
}
