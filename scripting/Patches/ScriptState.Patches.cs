namespace Scripting;

public sealed partial class ScriptState
{
    private static int Patch(nint L)
    {
        Lua.lua_pushboolean(L, 0);
        return 1;
    }

    private void RemovePatches()
    {
    }
}
