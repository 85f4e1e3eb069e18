using static Scripting.Lua;

namespace Scripting;

/// <summary>The global table "Client", and what makes values of C# classes and objects.</summary>
public sealed unsafe partial class ScriptState
{
    private const string Root = "Client";

    private static readonly (string Event, string Name)[] operators =
    [
        ("__add", "op_Addition"), ("__sub", "op_Subtraction"), ("__mul", "op_Multiply"), ("__div", "op_Division"),
        ("__mod", "op_Modulus"), ("__unm", "op_UnaryNegation"), ("__lt", "op_LessThan"), ("__le", "op_LessThanOrEqual"),
        ("__band", "op_BitwiseAnd"), ("__bor", "op_BitwiseOr"), ("__bxor", "op_ExclusiveOr"), ("__bnot", "op_OnesComplement"),
    ];

    private static readonly int[] hostFunctions =
    [
        Functions.Add(FindClass),
        Functions.Add(CloseClass),
        Functions.Add(Patch),
        Functions.Add("pairs", 0, ItemAccess.Next),
        Functions.Add("==", 1, AreEqual),
    ];

    /// <summary>Pushes the table that stands for a class.</summary>
    internal static void PushClass(nint L, Type type)
    {
        lua_rawgeti(L, Registry, Slot.NewClass);
        ToScript.Text(L, type.ToString());
        PushClassParts(L, type);
        if (lua_pcallk(L, 6, 1, 0, 0, 0) != 0)
            throw ScriptErrors.Take(L, -2);
    }

    private void InstallClasses()
    {
        LoadHost("classes.lua");
        ToScript.Text(L, Root);
        foreach (var function in hostFunctions)
            Functions.Push(L, function);
        CallHost(1 + hostFunctions.Length, 3);
        lua_rawseti(L, Registry, Slot.Classes);
        lua_rawseti(L, Registry, Slot.NewClass);
        lua_rawseti(L, Registry, Slot.NewMetatable);
    }

    /// <summary>Takes a name. Returns what makes up a class, true for a namespace, or nothing.</summary>
    private static int FindClass(nint L)
    {
        var name = FromScript.Text(L, 1)!;
        if (ClassNames.Find(name) is { } type)
            return PushClassParts(L, type);

        lua_pushboolean(L, 1);
        return ClassNames.IsNamespace(name) ? 1 : 0;
    }

    /// <summary>Pushes the number, whether it is generic, the constructor, and what reads and writes static members.</summary>
    private static int PushClassParts(nint L, Type type)
    {
        var known = ClassNames.Get(type);
        lua_pushinteger(L, known.Number);
        lua_pushboolean(L, type.IsGenericTypeDefinition ? 1 : 0);
        if (type.IsGenericTypeDefinition)
            lua_pushnil(L);
        else
            Functions.Push(L, MemberCompiler.Constructor(type));
        MemberAccess.Push(L, known, isStatic: true);
        return 5;
    }

    /// <summary>Takes a generic class's number and the classes to fill in. Returns the name of the result.</summary>
    private static int CloseClass(nint L)
    {
        var inner = Enumerable.Range(2, lua_gettop(L) - 1).Select(place => FromScript.Class(L, place)!);
        ToScript.Text(L, ClassNames.Close(ClassNames.Get(FromScript.Int(L, 1)).Type, [.. inner]));
        return 1;
    }

    private static int AreEqual(nint L)
    {
        lua_pushboolean(L, Equals(FromScript.Any(L, 1), FromScript.Any(L, 2)) ? 1 : 0);
        return 1;
    }

    private void PushMetatable(nint L, Type type)
    {
        if (metatables.TryGetValue(type, out var reference))
        {
            lua_rawgeti(L, Registry, reference);
            return;
        }

        var known = ClassNames.Get(type);
        lua_rawgeti(L, Registry, Slot.NewMetatable);
        MemberAccess.Push(L, known, isStatic: false);
        if (ItemAccess.Length(type) is { } length)
            Functions.Push(L, length);
        else
            lua_pushnil(L);
        PushOperators(L, type);
        if (Structs.IsPlain(type))
            lua_pushnil(L);
        else
            lua_pushcclosure(L, &Collected, 0);

        if (lua_pcallk(L, 5, 1, 0, 0, 0) != 0)
            throw ScriptErrors.Take(L, -2);
        lua_pushvalue(L, -1);
        metatables[type] = luaL_ref(L, Registry);
    }

    private static void PushOperators(nint L, Type type)
    {
        lua_createtable(L, 0, 0);
        if (!type.IsValueType)
            return;

        foreach (var (name, method) in operators)
        {
            if (ClassMembers.Methods(type, method, isStatic: true) is not { Length: > 0 } methods)
                continue;

            ToScript.Text(L, name);
            Functions.Push(L, MemberCompiler.Methods(methods));
            lua_rawset(L, -3);
        }
    }
}
