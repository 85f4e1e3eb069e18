using System.Reflection;
using System.Reflection.Emit;

namespace Scripting;

/// <summary>The intermediate code of a function that works on a script's stack.</summary>
internal sealed class StackCode
{
    private static readonly StackCode target = new("");
    private readonly DynamicMethod method;

    public StackCode(string name)
    {
        // Calls through a delegate are quicker if it has a target, though nobody needs it here.
        method = new DynamicMethod(name, typeof(int), [typeof(StackCode), typeof(nint)], typeof(StackCode).Module, skipVisibility: true);
        IL = method.GetILGenerator();
    }

    public ILGenerator IL { get; }

    public static void Read(ILGenerator il, Type type)
    {
        // Casting here is quicker than in a generic method.
        if (Conversions.IsPlainClass(type))
        {
            il.Emit(OpCodes.Call, ((Func<nint, int, object?>)FromScript.Object).Method);
            il.Emit(OpCodes.Castclass, type);
        }
        else
            il.Emit(OpCodes.Call, Conversions.Reader(type));
    }

    /// <summary>Pushes a value that lies above the state.</summary>
    public static void Push(ILGenerator il, Type type)
    {
        var pusher = Conversions.Pusher(type);
        if (type.IsValueType && !pusher.GetParameters()[1].ParameterType.IsValueType)
            il.Emit(OpCodes.Box, type);
        il.Emit(OpCodes.Call, pusher);
    }

    public void Read(Type type, int place)
    {
        IL.Emit(OpCodes.Ldarg_1);
        IL.Emit(OpCodes.Ldc_I4, place);
        Read(IL, type);
    }

    /// <summary>Loads the object, or the address of the struct, whose member is used.</summary>
    public void Self(Type type)
    {
        IL.Emit(OpCodes.Ldarg_1);
        if (Structs.IsPlain(type))
        {
            IL.Emit(OpCodes.Ldc_I4_1);
            IL.Emit(OpCodes.Call, typeof(Structs).GetMethod(nameof(Structs.At))!.MakeGenericMethod(type));
            return;
        }

        IL.Emit(OpCodes.Call, ((Func<nint, object>)FromScript.Self).Method);
        IL.Emit(type.IsValueType ? OpCodes.Unbox : OpCodes.Castclass, type);
    }

    /// <summary>Loads an argument, or its default if the script has left it out.</summary>
    public void Argument(ParameterInfo parameter, int place)
    {
        if (parameter.IsDefined(typeof(ParamArrayAttribute), false))
        {
            IL.Emit(OpCodes.Ldarg_1);
            IL.Emit(OpCodes.Ldc_I4, place);
            IL.Emit(OpCodes.Call, typeof(FromScript).GetMethod(nameof(FromScript.Further))!.MakeGenericMethod(parameter.ParameterType.GetElementType()!));
            return;
        }

        if (!parameter.HasDefaultValue)
        {
            Read(parameter.ParameterType, place);
            return;
        }

        var (isGiven, end) = (IL.DefineLabel(), IL.DefineLabel());
        IL.Emit(OpCodes.Ldarg_1);
        IL.Emit(OpCodes.Ldc_I4, place);
        IL.Emit(OpCodes.Call, typeof(Lua).GetMethod(nameof(Lua.lua_type))!);
        IL.Emit(OpCodes.Ldc_I4_0);
        IL.Emit(OpCodes.Bgt, isGiven);
        Constant(parameter.RawDefaultValue, parameter.ParameterType);
        IL.Emit(OpCodes.Br, end);
        IL.MarkLabel(isGiven);
        Read(parameter.ParameterType, place);
        IL.MarkLabel(end);
    }

    /// <summary>Calls a method whose arguments are loaded, and keeps its result.</summary>
    public LocalBuilder? Call(MethodBase called)
    {
        if (called is ConstructorInfo constructor)
        {
            IL.Emit(OpCodes.Newobj, constructor);
            return Keep(called.DeclaringType!);
        }

        var target = (MethodInfo)called;
        IL.Emit(called.IsStatic || called.DeclaringType!.IsValueType ? OpCodes.Call : OpCodes.Callvirt, target);
        return target.ReturnType == typeof(void) ? null : Keep(target.ReturnType);
    }

    /// <summary>Pushes the results and returns their number.</summary>
    public void Finish(List<LocalBuilder> results)
    {
        foreach (var result in results)
        {
            IL.Emit(OpCodes.Ldarg_1);
            IL.Emit(OpCodes.Ldloc, result);
            Push(IL, result.LocalType);
        }

        IL.Emit(OpCodes.Ldc_I4, results.Count);
        IL.Emit(OpCodes.Ret);
    }

    public Func<nint, int> Compile() => method.CreateDelegate<Func<nint, int>>(target);

    private LocalBuilder Keep(Type type)
    {
        var result = IL.DeclareLocal(type);
        IL.Emit(OpCodes.Stloc, result);
        return result;
    }

    private void Constant(object? value, Type type)
    {
        if (value != null && Nullable.GetUnderlyingType(type) is { } inner)
        {
            Constant(value, inner);
            IL.Emit(OpCodes.Newobj, type.GetConstructor([inner])!);
            return;
        }

        switch (value)
        {
            case null when !type.IsValueType:
                IL.Emit(OpCodes.Ldnull);
                break;
            case string text:
                IL.Emit(OpCodes.Ldstr, text);
                break;
            case double number:
                IL.Emit(OpCodes.Ldc_R8, number);
                break;
            case float number:
                IL.Emit(OpCodes.Ldc_R4, number);
                break;
            case long number:
                IL.Emit(OpCodes.Ldc_I8, number);
                break;
            case ulong number:
                IL.Emit(OpCodes.Ldc_I8, unchecked((long)number));
                break;
            case char character:
                IL.Emit(OpCodes.Ldc_I4, (int)character);
                break;
            case bool or sbyte or byte or short or ushort or int or uint:
                IL.Emit(OpCodes.Ldc_I4, unchecked((int)Convert.ToInt64(value)));
                break;
            default:
                var empty = IL.DeclareLocal(type);
                IL.Emit(OpCodes.Ldloca, empty);
                IL.Emit(OpCodes.Initobj, type);
                IL.Emit(OpCodes.Ldloc, empty);
                break;
        }
    }
}
