using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// C# objects in scripts. Each has a place in a list here, which its script value names, and is the same script value for as
/// long as any script holds it.
/// </summary>
public sealed unsafe partial class ScriptState
{
    private const int BlockSize = 1024;

    private readonly Dictionary<object, int> places = new(ReferenceEqualityComparer.Instance);
    private readonly Stack<int> freePlaces = [];
    private readonly List<object?[]> blocks = []; // which never move, so that script values can point into them
    private readonly Dictionary<Type, int> metatables = [];
    private int[] structMetatables = new int[64];

    // How many script values name the place. A second one can come before Lua has finalised the first.
    private int[] holders = [];
    private int usedPlaces;

    /// <summary>How many C# objects the scripts keep alive.</summary>
    public int HeldObjects => places.Count;

    internal static object? ObjectAt(nint L, int place)
    {
        // Light userdata would be read too, but all that Lua makes points to valid memory.
        var value = (ObjectValue*)lua_touserdata(L, place);
        return value != null && value->Mark == ObjectValue.Ours ? Unsafe.AsRef<object?>(value->Object) : null;
    }

    internal void PushLiving(nint L, object value)
    {
        lua_rawgeti(L, Registry, Slot.Objects);
        if (!places.TryGetValue(value, out var place))
            place = TakePlace(value);
        else if (lua_rawgeti(L, -1, place) == LuaType.Userdata)
        {
            RemoveBelowTop(L);
            return;
        }
        else
            Pop(L);

        holders[place]++; // before the collector gets a chance to free the place
        *(ObjectValue*)lua_newuserdata(L, (nuint)sizeof(ObjectValue)) = new ObjectValue(place, AddressOf(place));
        PushMetatable(L, value.GetType());
        lua_setmetatable(L, -2);
        lua_pushvalue(L, -1);
        lua_rawseti(L, -3, place);
        RemoveBelowTop(L);
    }

    internal void PushStructMetatable(nint L, int kind, Type type)
    {
        if (kind >= structMetatables.Length)
            Array.Resize(ref structMetatables, kind * 2);

        if (structMetatables[kind] != 0)
        {
            lua_rawgeti(L, Registry, structMetatables[kind]);
            return;
        }

        PushMetatable(L, type);
        structMetatables[kind] = metatables[type];
    }

    private void InstallObjects()
    {
        lua_createtable(L, 0, 0);
        lua_createtable(L, 0, 1);
        ToScript.Text(L, "__mode");
        ToScript.Text(L, "v");
        lua_rawset(L, -3);
        lua_setmetatable(L, -2);
        lua_rawseti(L, Registry, Slot.Objects);
    }

    private int TakePlace(object value)
    {
        if (!freePlaces.TryPop(out var place))
        {
            place = usedPlaces++;
            if (place == holders.Length)
            {
                Array.Resize(ref holders, place + BlockSize);
                blocks.Add(GC.AllocateArray<object?>(BlockSize, pinned: true));
            }
        }

        blocks[place / BlockSize][place % BlockSize] = value;
        places[value] = place;
        return place;
    }

    private void* AddressOf(int place) => Unsafe.AsPointer(ref blocks[place / BlockSize][place % BlockSize]);

    /// <summary>Lua calls this when no script holds a value any more. It must not fail.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Collected(nint L)
    {
        var value = (ObjectValue*)lua_touserdata(L, 1);
        if (value == null || value->Mark != ObjectValue.Ours)
            return 0;

        var state = Of(L);
        var place = value->Place;
        *value = default;
        if (--state.holders[place] > 0)
            return 0;

        ref var entry = ref state.blocks[place / BlockSize][place % BlockSize];
        state.places.Remove(entry!);
        entry = null;
        state.freePlaces.Push(place);
        return 0;
    }
}

/// <summary>The bytes of an object's script value.</summary>
internal readonly unsafe struct ObjectValue(int place, void* address)
{
    public const uint Ours = 0x5C81_7A3E;

    public readonly uint Mark = Ours;
    public readonly int Place = place;
    public readonly void* Object = address;
}
