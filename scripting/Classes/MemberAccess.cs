using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// What "object.name" and "object.name = value" do, and the same for classes. Each state has tables of the members that its
/// scripts have used: methods and nested classes as they are, and for fields and properties the number of the function that
/// reads or writes them. False means that there is no such member, and true, in collections, that one hasn't been used yet.
/// </summary>
internal static unsafe class MemberAccess
{
    // What both functions keep with them.
    private const int Members = 1;
    private const int Class = 2;
    private const int IsStatic = 3;

    // Their arguments.
    private const int Name = 2;
    private const int Known = 3;

    private static readonly int find = Functions.Add(Find);
    private static readonly int findWritable = Functions.Add(FindWritable);

    /// <summary>Pushes the functions that read and write.</summary>
    public static void Push(nint L, ScriptClass type, bool isStatic)
    {
        Push(L, type, isStatic, &Read);
        Push(L, type, isStatic, &Write);
    }

    private static void Push(nint L, ScriptClass type, bool isStatic, delegate* unmanaged[Cdecl]<nint, int> function)
    {
        lua_createtable(L, 0, 0);
        if (!isStatic && type.Items.Get != null)
        {
            // Asking the open class spares .NET from remembering all members of each closed one.
            var names = type.Type.IsGenericType ? type.Type.GetGenericTypeDefinition() : type.Type;
            foreach (var member in names.GetMembers())
                Keep(L, member.Name);
        }

        lua_pushinteger(L, type.Number);
        lua_pushboolean(L, isStatic ? 1 : 0);
        lua_pushcclosure(L, function, 3);
    }

    /// <summary>All other names are keys of the collection.</summary>
    private static void Keep(nint L, string name)
    {
        ToScript.Text(L, name);
        lua_pushboolean(L, 1);
        lua_rawset(L, -3);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Read(nint L)
    {
        lua_pushvalue(L, Name);
        return lua_rawget(L, Upvalue(Members)) switch
        {
            LuaType.Number => Functions.Run(L, (int)lua_tointegerx(L, -1, null)),
            LuaType.Function or LuaType.Table => 1,
            _ => Functions.Run(L, find),
        };
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Write(nint L)
    {
        lua_pushvalue(L, Name);
        var isKnown = lua_rawget(L, Upvalue(Members)) == LuaType.Number;
        return Functions.Run(L, isKnown ? (int)lua_tointegerx(L, -1, null) : findWritable);
    }

    private static int Find(nint L)
    {
        var (type, isStatic) = ClassOf(L);
        if (!IsMemberName(L, Known, type, isStatic))
            return isStatic || type.Items.Get == null ? 0 : type.Items.Get(L);

        PushMember(L, type.Type, FromScript.Text(L, Name)!, isStatic);
        Remember(L);
        return lua_type(L, -1) switch
        {
            LuaType.Number => Functions.Run(L, (int)lua_tointegerx(L, -1, null)),
            LuaType.Function or LuaType.Table => 1,
            _ => 0,
        };
    }

    private static int FindWritable(nint L)
    {
        var (type, isStatic) = ClassOf(L);
        if (IsMemberName(L, Known + 1, type, isStatic) && FindWritable(type.Type, FromScript.Text(L, Name)!, isStatic) is { } member)
        {
            lua_pushinteger(L, MemberCompiler.Writer(member));
            Remember(L);
            return Functions.Run(L, (int)lua_tointegerx(L, -1, null));
        }

        if (isStatic || type.Items.Set == null)
            throw new WrongValueException(0, $"{type.Type.Name} has nothing to write named {FromScript.AnyText(L, Name)}");
        return type.Items.Set(L);
    }

    private static MemberInfo? FindWritable(Type type, string name, bool isStatic) =>
        ClassMembers.Writable(type, name, isStatic) ?? (isStatic ? null : ClassMembers.Writable(type, name, isStatic: true));

    private static (ScriptClass Type, bool IsStatic) ClassOf(nint L) =>
        (ClassNames.Get((int)lua_tointegerx(L, Upvalue(Class), null)), lua_toboolean(L, Upvalue(IsStatic)) != 0);

    private static bool IsMemberName(nint L, int known, ScriptClass type, bool isStatic) =>
        lua_type(L, Name) == LuaType.String
        && (lua_type(L, known) == LuaType.Boolean ? lua_toboolean(L, known) != 0 : isStatic || type.Items.Get == null);

    /// <summary>Keeps the value at the top under the name.</summary>
    private static void Remember(nint L)
    {
        lua_pushvalue(L, Name);
        lua_pushvalue(L, -2);
        lua_rawset(L, Upvalue(Members));
    }

    private static void PushMember(nint L, Type type, string name, bool isStatic)
    {
        if (ClassMembers.Methods(type, name, isStatic) is { Length: > 0 } methods)
            Functions.Push(L, MemberCompiler.Methods(methods));
        else if (ClassMembers.Readable(type, name, isStatic) is { } member)
            lua_pushinteger(L, MemberCompiler.Reader(member));
        else if (isStatic && FindNested(type, name) is { } nested)
            ScriptState.PushClass(L, nested);
        else if (!isStatic && ExtensionMethods.Find(type, name) is { Length: > 0 } additions)
            Functions.Push(L, BehindTypes(MemberCompiler.Methods(additions), additions.Max(static method => method.GetGenericArguments().Length)));
        else if (!isStatic && ClassMembers.Methods(type, name, isStatic: true) is { Length: > 0 } common)
            Functions.Push(L, WithoutObject(MemberCompiler.Methods(common)));
        else if (!isStatic && ClassMembers.Readable(type, name, isStatic: true) is { } shared)
            lua_pushinteger(L, MemberCompiler.Reader(shared));
        else
            lua_pushboolean(L, 0);
    }

    /// <summary>The class in a class, or in one of its bases.</summary>
    private static Type? FindNested(Type? owner, string name)
    {
        for (; owner != null; owner = owner.BaseType)
            if (ClassNames.Find($"{owner.FullName}+{name}") is { } nested)
                return nested;
        return null;
    }

    /// <summary>For "object:Method(Type)" where another class adds the method: there, the types come first, and then the object.</summary>
    private static int BehindTypes(int method, int count) => count == 0 ? method : Functions.Add(L =>
    {
        if (Enumerable.Range(2, count).All(place => FromScript.ClassAt(L, place) != null))
        {
            lua_pushvalue(L, 1);
            lua_rotate(L, count + 2, 1);
            lua_rotate(L, 1, -1);
            Pop(L);
        }

        return Functions.Run(L, method);
    });

    /// <summary>For "object:Method()" where the method belongs to the class.</summary>
    private static int WithoutObject(int method) => Functions.Add(L =>
    {
        lua_rotate(L, 1, -1);
        Pop(L);
        return Functions.Run(L, method);
    });
}
