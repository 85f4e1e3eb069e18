using System.Reflection;
using System.Reflection.Emit;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Delegates that stand for a script's functions and objects that stand for its tables. The same script value always gets the
/// same one, so that listeners can be removed.
/// </summary>
internal static class StandIns
{
    private static readonly Dictionary<Type, DynamicMethod> delegates = [];

    public static object Get(nint L, int place, Type type)
    {
        var state = ScriptState.Of(L);
        var key = (lua_topointer(L, place), type);
        if (state.KnownStandIns.TryGetValue(key, out var known) && known.TryGetTarget(out var standIn))
            return standIn;

        standIn = type.IsInterface
            ? InterfaceCompiler.Create(new ScriptTable(L, place) { SeenAs = type }, type)
            : CreateDelegate(new ScriptFunction(L, place) { SeenAs = type }, type);
        state.KnownStandIns[key] = new(standIn);
        return standIn;
    }

    public static Delegate CreateDelegate(ScriptFunction function, Type type)
    {
        if (!delegates.TryGetValue(type, out var method))
            delegates[type] = method = Compile(type.GetMethod("Invoke")!);
        return method.CreateDelegate(type, function);
    }

    private static DynamicMethod Compile(MethodInfo signature)
    {
        var parameters = signature.GetParameters().Select(parameter => parameter.ParameterType);
        var method = new DynamicMethod("Script", signature.ReturnType, [typeof(ScriptFunction), .. parameters], typeof(StandIns).Module, skipVisibility: true);
        var il = method.GetILGenerator();
        ScriptCalls.Emit(il, signature, BeginCall, given: 0);
        return method;

        void BeginCall(LocalBuilder top)
        {
            il.Emit(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldloca, top);
            il.Emit(OpCodes.Call, typeof(ScriptCalls).GetMethod(nameof(ScriptCalls.Begin))!);
        }
    }
}
