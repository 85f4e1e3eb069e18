using System.Collections;
using System.Reflection;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// What "object[key]" and "#object" mean for arrays, lists, dictionaries and classes with an indexer. Items count from 0, and a
/// dictionary's missing ones are nil. The functions take the object, the key and the value.
/// </summary>
internal sealed class ItemAccess
{
    private static readonly int count = Functions.Add(Count);

    public ItemAccess(Type type)
    {
        var indexer = type.IsValueType ? null : type.GetCustomAttribute<DefaultMemberAttribute>()?.MemberName;
        if (indexer != null && IsOurs(type, indexer))
            (Get, Set) = Accessors(type, indexer);
        else if (InterfaceOf(type, typeof(IDictionary<,>)) is { } dictionary)
            (Get, Set) = (Function(nameof(GetEntry), dictionary), Function(nameof(SetEntry), dictionary));
        else if (InterfaceOf(type, typeof(IList<>)) is { } list)
            (Get, Set) = (Function(nameof(GetItem), list), Function(nameof(SetItem), list));
        else if (InterfaceOf(type, typeof(IReadOnlyList<>)) is { } view)
            Get = Function(nameof(GetReadOnlyItem), view);
        else if (indexer != null)
            (Get, Set) = Accessors(type, indexer);
    }

    public Func<nint, int>? Get { get; }

    public Func<nint, int>? Set { get; }

    /// <summary>The function that tells how many items there are, if anything does.</summary>
    public static int? Length(Type type)
    {
        if (type.IsAssignableTo(typeof(ICollection)))
            return count; // one for all: .NET keeps much in memory for each member that is compiled
        return ClassMembers.Readable(type, "Count", isStatic: false) is { } member ? MemberCompiler.Reader(member) : null;
    }

    /// <summary>Takes an enumerator and the last key, and returns the next key and value.</summary>
    public static int Next(nint L)
    {
        var items = (IEnumerator)FromScript.Self(L);
        while (items.MoveNext())
        {
            if (items is not IDictionaryEnumerator entries)
            {
                ToScript.Double(L, lua_type(L, 2) == LuaType.Number ? FromScript.Double(L, 2) + 1 : 0);
                ToScript.Any(L, items.Current);
                return 2;
            }

            var key = entries.Key; // a new object each time, if it is a number
            if (key is Engine.EngineObject { IsDestroyed: true })
                continue; // it is nil, and would end the loop

            ToScript.Any(L, key);
            ToScript.Any(L, entries.Value);
            return 2;
        }

        return 0;
    }

    private static int Count(nint L)
    {
        ToScript.Int(L, ((ICollection)FromScript.Self(L)).Count);
        return 1;
    }

    private static Type? InterfaceOf(Type type, Type open) =>
        type.GetInterfaces().FirstOrDefault(part => part.IsGenericType && part.GetGenericTypeDefinition() == open);

    /// <summary>A collection of .NET may have another indexer on top, which means more than the one below.</summary>
    private static bool IsOurs(Type type, string indexer) =>
        type.GetMember(indexer) is [var first, ..] && !first.DeclaringType!.Assembly.GetName().Name!.StartsWith(nameof(System), StringComparison.Ordinal);

    private static (Func<nint, int>? Get, Func<nint, int>? Set) Accessors(Type type, string indexer) =>
        (Accessor(type, "get_" + indexer, keys: 1), Accessor(type, "set_" + indexer, keys: 2));

    /// <param name="keys">The number of arguments, the value included.</param>
    private static Func<nint, int>? Accessor(Type type, string name, int keys) =>
        ClassMembers.Methods(type, name, isStatic: false).Where(method => method.GetParameters().Length == keys).ToArray() switch
        {
            [] => null,
            [var only] => MemberCompiler.Method(only),
            var several => CallOne(new Overloads(several), 1 + keys),
        };

    /// <summary>What lies above the arguments would count as further ones.</summary>
    private static Func<nint, int> CallOne(Overloads overloads, int arguments) => L =>
    {
        lua_settop(L, arguments);
        return overloads.Call(L);
    };

    private static Func<nint, int> Function(string name, Type collection) =>
        typeof(ItemAccess).GetMethod(name, BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(collection.GetGenericArguments())
            .CreateDelegate<Func<nint, int>>();

    private static int GetItem<T>(nint L)
    {
        Conversion<T>.Push(L, ((IList<T>)FromScript.Self(L))[FromScript.Int(L, 2)]);
        return 1;
    }

    private static int GetReadOnlyItem<T>(nint L)
    {
        Conversion<T>.Push(L, ((IReadOnlyList<T>)FromScript.Self(L))[FromScript.Int(L, 2)]);
        return 1;
    }

    private static int SetItem<T>(nint L)
    {
        ((IList<T>)FromScript.Self(L))[FromScript.Int(L, 2)] = Conversion<T>.Read(L, 3);
        return 0;
    }

    private static int GetEntry<TKey, TValue>(nint L)
    {
        if (((IDictionary<TKey, TValue>)FromScript.Self(L)).TryGetValue(Conversion<TKey>.Read(L, 2), out var value))
            Conversion<TValue>.Push(L, value);
        else
            lua_pushnil(L);
        return 1;
    }

    /// <summary>As in a table, nil takes an entry away.</summary>
    private static int SetEntry<TKey, TValue>(nint L)
    {
        var dictionary = (IDictionary<TKey, TValue>)FromScript.Self(L);
        if (lua_type(L, 3) <= LuaType.Nil)
            dictionary.Remove(Conversion<TKey>.Read(L, 2));
        else
            dictionary[Conversion<TKey>.Read(L, 2)] = Conversion<TValue>.Read(L, 3);
        return 0;
    }
}
