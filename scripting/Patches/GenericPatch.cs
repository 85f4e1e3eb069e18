using System.Reflection;
using static Scripting.Lua;

namespace Scripting;

/// <summary>A script's function in place of a generic method, whose types are only known when it is called.</summary>
internal sealed class GenericPatch(ScriptFunction function)
{
    /// <summary>Puts new values of ref and out parameters into the arguments.</summary>
    public object? Call(MethodBase method, object? self, object?[] arguments)
    {
        var parameters = method.GetParameters();
        var back = Enumerable.Range(0, parameters.Length).Where(i => parameters[i] is { ParameterType.IsByRef: true, IsIn: false }).ToList();
        var result = method is MethodInfo { ReturnType: var type } && type != typeof(void) ? type : null;

        var L = ScriptCalls.Begin(function, out var top);
        try
        {
            if (!method.IsStatic)
                ToScript.Any(L, self);
            for (var i = 0; i < arguments.Length; i++)
            {
                if (!parameters[i].IsOut)
                    ToScript.Any(L, arguments[i]);
            }

            ScriptCalls.Run(L, top, lua_gettop(L) - top - 2, back.Count + (result == null ? 0 : 1));
            var place = -back.Count;
            foreach (var i in back)
            {
                if (parameters[i].IsOut || lua_type(L, place) > LuaType.Nil)
                    arguments[i] = Read(L, place, parameters[i].ParameterType.GetElementType()!);
                place++;
            }

            return result == null ? null : Read(L, -back.Count - 1, result);
        }
        finally
        {
            lua_settop(L, top);
        }
    }

    private static object? Read(nint L, int place, Type type) =>
        Conversions.Reader(type).Invoke(null, BindingFlags.DoNotWrapExceptions, null, [L, place], null);
}
