using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

public static class MemoryUtil
{
    /// <summary>Gives back all memory that nobody needs any more. It takes a moment.</summary>
    public static void ClearMemory()
    {
        GC.Collect();
        Game.GiveMemoryBack();
        LuaManager.Instance.LuaGC();
    }
}
