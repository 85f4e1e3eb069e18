using static Scripting.Lua;

namespace Scripting;

/// <summary>The global table "Client" and the members of what is below it.</summary>
public sealed partial class ScriptState
{
    private const string Root = "Client";
    private const int Method = 1;
    private const int Access = 2;
    private const int Constant = 3;

    private static readonly int bind = Functions.Add("member", Bind);
    private static readonly int names = Functions.Add("members", Names);
    private static readonly int find = Functions.Add("class", FindClass);
    private static readonly int close = Functions.Add("class", CloseClass);
    private static readonly int patch = Functions.Add("patch", Patch);
    private static readonly int equal = Functions.Add("==", AreEqual);

    private void InstallClasses()
    {
        LoadHost("classes.lua");
        ToScript.Text(L, Root);
        foreach (var function in (int[])[bind, names, find, close, patch, ItemAccess.Next, equal])
            Functions.Push(L, function);
        CallHost(8, 2);
        lua_rawseti(L, Registry, Slot.Classes);
        lua_rawseti(L, Registry, Slot.NewMetatable);
    }

    /// <summary>Takes a type's number, a name, and whether a writable or static member is meant. Returns kind and member.</summary>
    private static int Bind(nint L)
    {
        var type = ClassNames.Get(FromScript.Int(L, 1));
        var name = FromScript.Text(L, 2)!;
        var isWrite = FromScript.Bool(L, 3);
        var isStatic = FromScript.Bool(L, 4);

        if (!isWrite && ClassMembers.Methods(type, name, isStatic) is { Length: > 0 } methods)
            return Return(L, Method, MemberCompiler.Methods(methods));
        if (ClassMembers.Accessor(type, name, isStatic, isWrite) is { } accessor)
            return Return(L, Access, MemberCompiler.Methods([accessor]));

        var field = ClassMembers.Field(type, name, isStatic);
        if (field == null || (isWrite && (field.IsInitOnly || field.IsLiteral)))
            return 0;
        if (!field.IsLiteral)
            return Return(L, Access, MemberCompiler.Field(field, isWrite));

        lua_pushinteger(L, Constant);
        ToScript.Any(L, field.GetRawConstantValue());
        return 2;
    }

    /// <summary>Takes a type's number and returns the set of its members' names.</summary>
    private static int Names(nint L)
    {
        lua_createtable(L, 0, 0);
        foreach (var member in ClassNames.Get(FromScript.Int(L, 1)).GetMembers())
        {
            ToScript.Text(L, member.Name);
            lua_pushboolean(L, 1);
            lua_rawset(L, -3);
        }

        return 1;
    }

    /// <summary>Takes a name. Returns a class's number and constructor, true for a namespace, or nothing.</summary>
    private static int FindClass(nint L)
    {
        var name = FromScript.Text(L, 1)!;
        if (ClassNames.Find(name) is not { } type)
        {
            lua_pushboolean(L, 1);
            return ClassNames.IsNamespace(name) ? 1 : 0;
        }

        lua_pushinteger(L, ClassNames.NumberOf(type));
        if (type.IsGenericTypeDefinition)
            return 1;

        Functions.Push(L, MemberCompiler.Constructor(type));
        return 2;
    }

    /// <summary>Takes a generic class's number and the classes to fill in. Returns the name of the result.</summary>
    private static int CloseClass(nint L)
    {
        var open = ClassNames.Get(FromScript.Int(L, 1));
        var inner = Enumerable.Range(2, Math.Max(0, lua_gettop(L) - 1)).Select(place => FromScript.Class(L, place)!);
        ToScript.Text(L, ClassNames.Close(open, [.. inner]));
        return 1;
    }

    private static int AreEqual(nint L)
    {
        lua_pushboolean(L, Equals(FromScript.Any(L, 1), FromScript.Any(L, 2)) ? 1 : 0);
        return 1;
    }

    private static int Return(nint L, int kind, int function)
    {
        lua_pushinteger(L, kind);
        Functions.Push(L, function);
        return 2;
    }
}
