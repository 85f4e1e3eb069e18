using System.Collections.Concurrent;
using static Scripting.Lua;

namespace Scripting;

/// <summary>Tables and functions that C# holds.</summary>
public sealed partial class ScriptState
{
    private readonly ConcurrentQueue<(int Reference, (nint, Type)? StandIn)> dropped = [];

    /// <summary>The delegates and interfaces that stand for functions and tables, one for each and each type.</summary>
    internal Dictionary<(nint Identity, Type Type), WeakReference<object>> KnownStandIns { get; } = [];

    /// <summary>
    /// Gives back to the scripts what C# has dropped. This also happens whenever C# gets a new table or function; call it now
    /// and then where that may be rare, as once a frame.
    /// </summary>
    public void Tick()
    {
        Check();
        ReleaseDropped();
    }

    /// <summary>May be called on any thread, and by finalisers.</summary>
    internal void Drop(ScriptReference value)
    {
        if (!IsDisposed)
            dropped.Enqueue((value.Reference, value.SeenAs == null ? null : (value.Identity, value.SeenAs)));
    }

    internal void ReleaseDropped()
    {
        while (dropped.TryDequeue(out var value))
        {
            luaL_unref(L, Registry, value.Reference);
            if (value.StandIn is { } key && KnownStandIns.TryGetValue(key, out var standIn) && !standIn.TryGetTarget(out _))
                KnownStandIns.Remove(key);
        }
    }

    private void InstallTables()
    {
        LoadHost("tables.lua");
        CallHost(0, 6);
        for (var slot = Slot.Member; slot >= Slot.Get; slot--)
            lua_rawseti(L, Registry, slot);
    }
}
