using static Scripting.Lua;

namespace Scripting;

/// <summary>A table of a script. What it lacks is null, or 0.</summary>
public sealed class ScriptTable : ScriptReference
{
    internal ScriptTable(nint L, int place)
        : base(L, place)
    {
    }

    public int Length
    {
        get
        {
            var L = Open(out var top);
            try
            {
                return TableAccess.Length(L, top + 1);
            }
            finally
            {
                lua_settop(L, top);
            }
        }
    }

    /// <summary>Whether an object's members are those of a script's table.</summary>
    public static bool IsBehind(object item) => item is TableStandIn;

    public T? Find<T>(string key) => Read<string, T>(key);

    public T? Find<T>(long key) => Read<long, T>(key);

    public T? Find<T>(object key) => Read<object, T>(key);

    /// <summary>Follows a dotted path: "a.b" is member "b" of member "a".</summary>
    public T? FindPath<T>(string path)
    {
        var L = Open(out var top);
        try
        {
            ToScript.Text(L, path);
            TableAccess.Call(L, Slot.Find, 2, 1);
            return Result<T>(L);
        }
        finally
        {
            lua_settop(L, top);
        }
    }

    public void Set<T>(string key, T value) => Write<string, T>(key, value);

    public void Set<T>(long key, T value) => Write<long, T>(key, value);

    public void Set<T>(object key, T value) => Write<object, T>(key, value);

    /// <summary>All keys with their values, in no order, as they are now.</summary>
    public KeyValuePair<TKey, TValue>[] Pairs<TKey, TValue>()
    {
        var L = Open(out var top);
        try
        {
            return TableAccess.Pairs<TKey, TValue>(L, top + 1);
        }
        finally
        {
            lua_settop(L, top);
        }
    }

    private static T? Result<T>(nint L) => lua_type(L, -1) <= LuaType.Nil ? default : Conversion<T>.Read(L, -1);

    private T? Read<TKey, T>(TKey key)
    {
        var L = Open(out var top);
        try
        {
            Conversion<TKey>.Push(L, key);
            TableAccess.Get(L, top + 1);
            return Result<T>(L);
        }
        finally
        {
            lua_settop(L, top);
        }
    }

    private void Write<TKey, T>(TKey key, T value)
    {
        var L = Open(out var top);
        try
        {
            Conversion<TKey>.Push(L, key);
            Conversion<T>.Push(L, value);
            TableAccess.Set(L, top + 1);
        }
        finally
        {
            lua_settop(L, top);
        }
    }

    private nint Open(out int top)
    {
        Check();
        var L = State.L;
        if (lua_checkstack(L, 20) == 0)
            throw new InvalidOperationException("The script's stack is full.");
        top = lua_gettop(L);
        Push(L);
        return L;
    }
}
