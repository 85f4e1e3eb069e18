using System.Reflection;
using System.Reflection.Emit;
using static Scripting.Lua;

namespace Scripting;

/// <summary>Calls from C# to scripts: the steps, and the code that takes them for one signature.</summary>
internal static class ScriptCalls
{
    /// <summary>Pushes what every call needs, and the function.</summary>
    public static nint Begin(ScriptFunction function, out int top)
    {
        var L = BeginAny(function, out top);
        lua_rawgeti(L, Registry, function.Reference);
        return L;
    }

    /// <summary>The same for a member of a table that stands for an interface.</summary>
    public static nint BeginMember(TableStandIn standIn, string name, bool isProperty, out int top)
    {
        var L = BeginAny(standIn.Table, out top);
        lua_rawgeti(L, Registry, Slot.Member);
        lua_rawgeti(L, Registry, standIn.Table.Reference);
        lua_pushboolean(L, isProperty ? 1 : 0);
        ToScript.Text(L, name);
        return L;
    }

    /// <summary>Runs the function. Its results lie from top + 2 on, or an error of the script is thrown.</summary>
    public static void Run(nint L, int top, int arguments, int results)
    {
        if (EndlessCalls.Call(L, arguments, results, top + 1) != 0)
            throw ScriptErrors.Take(L, top);
        if (ScriptErrors.Undelivered is { } text)
        {
            ScriptErrors.Undelivered = null;
            throw new ScriptException(text);
        }
    }

    /// <summary>Emits a whole call: arguments out; the result, then ref and out arguments back.</summary>
    /// <param name="begin">Emits what leaves the state; the variable gets the top.</param>
    /// <param name="given">How many arguments that has pushed.</param>
    public static void Emit(ILGenerator il, MethodInfo signature, Action<LocalBuilder> begin, int given)
    {
        var parameters = signature.GetParameters();
        var (state, top) = (il.DeclareLocal(typeof(nint)), il.DeclareLocal(typeof(int)));
        var result = signature.ReturnType == typeof(void) ? null : il.DeclareLocal(signature.ReturnType);

        begin(top);
        il.Emit(OpCodes.Stloc, state);
        il.BeginExceptionBlock();
        for (var i = 0; i < parameters.Length; i++)
        {
            if (parameters[i].IsOut)
                continue;

            var type = parameters[i].ParameterType;
            il.Emit(OpCodes.Ldloc, state);
            il.Emit(OpCodes.Ldarg, i + 1);
            if (type.IsByRef)
                il.Emit(OpCodes.Ldobj, type = type.GetElementType()!);
            StackCode.Push(il, type);
            given++;
        }

        var back = Enumerable.Range(0, parameters.Length).Where(i => parameters[i] is { ParameterType.IsByRef: true, IsIn: false }).ToList();
        il.Emit(OpCodes.Ldloc, state);
        il.Emit(OpCodes.Ldloc, top);
        il.Emit(OpCodes.Ldc_I4, given);
        il.Emit(OpCodes.Ldc_I4, back.Count + (result == null ? 0 : 1));
        il.Emit(OpCodes.Call, typeof(ScriptCalls).GetMethod(nameof(Run))!);

        var place = -back.Count;
        if (result != null)
        {
            Read(result.LocalType, place - 1);
            il.Emit(OpCodes.Stloc, result);
        }

        foreach (var i in back)
            ReadBack(i, parameters[i], place++);

        il.BeginFinallyBlock();
        il.Emit(OpCodes.Ldloc, state);
        il.Emit(OpCodes.Ldloc, top);
        il.Emit(OpCodes.Call, typeof(Lua).GetMethod(nameof(lua_settop))!);
        il.EndExceptionBlock();
        if (result != null)
            il.Emit(OpCodes.Ldloc, result);
        il.Emit(OpCodes.Ret);

        void Read(Type type, int from)
        {
            il.Emit(OpCodes.Ldloc, state);
            il.Emit(OpCodes.Ldc_I4, from);
            StackCode.Read(il, type);
        }

        // A ref argument that the script doesn't return stays as it is.
        void ReadBack(int argument, ParameterInfo parameter, int from)
        {
            var isMissing = il.DefineLabel();
            var type = parameter.ParameterType.GetElementType()!;
            if (!parameter.IsOut)
            {
                il.Emit(OpCodes.Ldloc, state);
                il.Emit(OpCodes.Ldc_I4, from);
                il.Emit(OpCodes.Call, typeof(Lua).GetMethod(nameof(lua_type))!);
                il.Emit(OpCodes.Ldc_I4_0);
                il.Emit(OpCodes.Ble, isMissing);
            }

            il.Emit(OpCodes.Ldarg, argument + 1);
            Read(type, from);
            il.Emit(OpCodes.Stobj, type);
            il.MarkLabel(isMissing);
        }
    }

    private static nint BeginAny(ScriptReference called, out int top)
    {
        called.Check();
        called.State.EndlessCalls.Begin(called);
        var L = called.State.L;
        if (lua_checkstack(L, 40) == 0)
            throw new InvalidOperationException("The script's stack is full.");
        top = lua_gettop(L);
        lua_rawgeti(L, Registry, Slot.Trace);
        return L;
    }
}
