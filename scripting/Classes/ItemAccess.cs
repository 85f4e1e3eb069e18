using System.Collections;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// What "object[key]", "#object" and "pairs(object)" mean for arrays, lists and dictionaries. Items count from 0, and a
/// dictionary's missing ones are nil.
/// </summary>
internal static class ItemAccess
{
    private static readonly Dictionary<Type, (int? Get, int? Set, int? Length)> known = [];

    public static readonly int Next = Functions.Add("pairs", NextItem);

    /// <summary>Pushes the functions that read an item, write one and count them, or nil for what a type lacks.</summary>
    public static void Push(nint L, Type type)
    {
        if (!known.TryGetValue(type, out var functions))
            known[type] = functions = Find(type);

        Push(functions.Get);
        Push(functions.Set);
        Push(functions.Length);

        void Push(int? function)
        {
            if (function == null)
                lua_pushnil(L);
            else
                Functions.Push(L, function.Value);
        }
    }

    private static (int? Get, int? Set, int? Length) Find(Type type)
    {
        var length = ClassMembers.Accessor(type, type.IsArray ? "Length" : "Count", isStatic: false, isWrite: false);
        int? count = length == null ? null : MemberCompiler.Methods([length]);
        if (Interface(type, typeof(IDictionary<,>)) is { } dictionary)
            return (Add(type, nameof(GetEntry), dictionary), Add(type, nameof(SetEntry), dictionary), count);
        if (Interface(type, typeof(IList<>)) is { } list)
            return (Add(type, nameof(GetItem), list), Add(type, nameof(SetItem), list), count);

        var (get, set) = (ClassMembers.Methods(type, "get_Item", isStatic: false), ClassMembers.Methods(type, "set_Item", isStatic: false));
        return (get.Length == 0 ? null : MemberCompiler.Methods(get), set.Length == 0 ? null : MemberCompiler.Methods(set), count);
    }

    private static Type? Interface(Type type, Type open) =>
        type.GetInterfaces().FirstOrDefault(part => part.IsGenericType && part.GetGenericTypeDefinition() == open);

    private static int Add(Type type, string method, Type collection) =>
        Functions.Add($"{type.Name}:item", typeof(ItemAccess)
            .GetMethod(method, System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Static)!
            .MakeGenericMethod(collection.GetGenericArguments())
            .CreateDelegate<Func<nint, int>>());

    private static int GetItem<T>(nint L)
    {
        Conversion<T>.Push(L, ((IList<T>)FromScript.Self(L))[FromScript.Int(L, 2)]);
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

    /// <summary>Takes an enumerator and the last key, and returns the next key and value.</summary>
    private static int NextItem(nint L)
    {
        var items = (IEnumerator)FromScript.Self(L);
        if (!items.MoveNext())
            return 0;

        if (items is IDictionaryEnumerator entries)
        {
            ToScript.Any(L, entries.Key);
            ToScript.Any(L, entries.Value);
            return 2;
        }

        ToScript.Double(L, lua_type(L, 2) == LuaType.Number ? FromScript.Double(L, 2) + 1 : 0);
        ToScript.Any(L, items.Current);
        return 2;
    }
}
