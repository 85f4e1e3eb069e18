using Scripting;
using War.Common;

namespace War.Script;

public sealed partial class GameSchemeMgr
{
    /// <summary>The stack of our scripts.</summary>
    public sealed class LuaInstance(RawState L) : ILuaInstance
    {
        public int lua_gettop() => L.Top;

        public void lua_settop(int iTop) => L.Top = iTop;

        public void lua_newtable() => L.NewTable();

        public void lua_pop(int iNum) => L.Pop(iNum);

        public void lua_gettable(int iTab) => L.GetField(iTab);

        public void lua_settable(int iTab) => L.SetField(iTab);

        public void lua_pushnumber(int i) => L.Push((double)i);

        public void lua_pushnumber(double i) => L.Push(i);

        public void lua_pushstring(string s) => L.Push(s);

        public bool lua_isnil(int iPos) => L.IsNil(iPos);

        public bool lua_istable(int iPos) => L.IsTable(iPos);
    }
}
