using static Scripting.Lua;

namespace Scripting;

internal static unsafe partial class FromScript
{
    public static T? Object<T>(nint L, int place) where T : class =>
        lua_type(L, place) <= LuaType.Nil ? null : ScriptState.ObjectAt(L, place) as T ?? throw Wrong(L, place, typeof(T).Name);

    public static T Struct<T>(nint L, int place) where T : unmanaged => Structs.At<T>(L, place);

    /// <summary>Structs with references inside lie in C#'s memory, as objects do.</summary>
    public static T Boxed<T>(nint L, int place) where T : struct =>
        ScriptState.ObjectAt(L, place) is T value ? value : throw Wrong(L, place, typeof(T).Name);

    public static T? Nullable<T>(nint L, int place) where T : struct =>
        lua_type(L, place) <= LuaType.Nil ? null : Conversion<T>.Read(L, place);

    public static T? Delegate<T>(nint L, int place) where T : Delegate => lua_type(L, place) switch
    {
        <= LuaType.Nil => null,
        LuaType.Function => (T)StandIns.Get(L, place, typeof(T)),
        _ => ScriptState.ObjectAt(L, place) switch
        {
            T given => given,
            System.Delegate => (T)StandIns.Get(L, place, typeof(T)), // of another type, and called like a function
            _ => throw Wrong(L, place, "function"),
        },
    };

    public static T? Interface<T>(nint L, int place) where T : class => lua_type(L, place) switch
    {
        <= LuaType.Nil => null,
        LuaType.Table => (T)StandIns.Get(L, place, typeof(T)),
        _ => Any(L, place) as T ?? throw Wrong(L, place, typeof(T).Name),
    };

    /// <summary>Tables for arrays, lists and dictionaries are copied. Lists count from 1 in the table.</summary>
    public static T[]? Array<T>(nint L, int place) =>
        lua_type(L, place) == LuaType.Table ? Items<T>(L, place).ToArray() : Object<T[]>(L, place);

    public static TList? ListAs<TList, T>(nint L, int place) where TList : class =>
        lua_type(L, place) == LuaType.Table ? (TList)(object)Items<T>(L, place) : Object<TList>(L, place);

    public static TDictionary? DictionaryAs<TDictionary, TKey, TValue>(nint L, int place) where TDictionary : class where TKey : notnull
    {
        if (lua_type(L, place) != LuaType.Table)
            return Object<TDictionary>(L, place);

        var dictionary = typeof(TDictionary).IsInterface ? [] : (Dictionary<TKey, TValue>)(object)Activator.CreateInstance<TDictionary>();
        foreach (var (key, value) in TableAccess.Pairs<TKey, TValue>(L, place))
            dictionary.Add(key, value);
        return (TDictionary)(object)dictionary;
    }

    /// <summary>What a "params" method gets: all further arguments, or one array of them.</summary>
    public static T[] Further<T>(nint L, int place)
    {
        var count = lua_gettop(L) - place + 1;
        if (count == 1 && ScriptState.ObjectAt(L, place) is T[] array)
            return array;
        if (count == 1 && lua_type(L, place) == LuaType.Table && (typeof(T) == typeof(string) || typeof(T).IsPrimitive))
            return [.. Items<T>(L, place)];

        var values = new T[Math.Max(0, count)];
        for (var i = 0; i < values.Length; i++)
            values[i] = Conversion<T>.Read(L, place + i);
        return values;
    }

    private static List<T> Items<T>(nint L, int place)
    {
        place = lua_absindex(L, place);
        var count = (int)lua_rawlen(L, place);
        var list = new List<T>(count);
        for (var i = 1; i <= count; i++)
        {
            lua_rawgeti(L, place, i);
            list.Add(Conversion<T>.Read(L, -1));
            Pop(L);
        }

        return list;
    }
}
