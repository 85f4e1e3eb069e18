using static Scripting.Lua;

namespace Scripting;

/// <summary>A function that takes its arguments from the stack and returns how many results it has pushed.</summary>
public delegate int RawFunction(RawState state);

/// <summary>
/// The stack of a state, for code that moves many values. Places count from 1, or from -1 at the top. An error of a script
/// on the way is thrown as a <see cref="ScriptException"/>.
/// </summary>
public readonly unsafe struct RawState
{
    private readonly nint L;

    internal RawState(nint state) => L = state;

    public int Top
    {
        get => lua_gettop(L);
        set => lua_settop(L, value);
    }

    public void Pop(int count = 1) => Lua.Pop(L, count);

    public bool IsNil(int place) => lua_type(L, place) <= LuaType.Nil;

    public bool IsTable(int place) => lua_type(L, place) == LuaType.Table;

    public T Get<T>(int place) => Conversion<T>.Read(L, place);

    public void Push<T>(T value)
    {
        Reserve();
        Conversion<T>.Push(L, value);
    }

    public void PushNil()
    {
        Reserve();
        lua_pushnil(L);
    }

    public void PushCopy(int place)
    {
        Reserve();
        lua_pushvalue(L, place);
    }

    public void NewTable(int items = 0, int fields = 0)
    {
        Reserve();
        lua_createtable(L, items, fields);
    }

    /// <summary>Takes a key from the top and pushes what the table has there.</summary>
    public void GetField(int table) => TableAccess.Get(L, table);

    /// <summary>Takes a value and, below it, a key from the top, and stores them in the table.</summary>
    public void SetField(int table) => TableAccess.Set(L, table);

    private void Reserve()
    {
        if (lua_checkstack(L, 10) == 0)
            throw new InvalidOperationException("The script's stack is full.");
    }
}
