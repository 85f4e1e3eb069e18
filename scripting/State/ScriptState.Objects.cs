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
    private readonly Dictionary<object, int> places = new(ReferenceEqualityComparer.Instance);
    private readonly Stack<int> freePlaces = [];
    private readonly Dictionary<Type, int> metatables = [];
    private int[] structMetatables = new int[64];
    private object?[] objects = new object?[1024];

    // How many script values name the place. A second one can come before Lua has finalised the first.
    private int[] holders = new int[1024];
    private int usedPlaces;

    /// <summary>How many C# objects the scripts keep alive.</summary>
    public int HeldObjects => places.Count;

    internal static object? ObjectAt(nint L, int place)
    {
        if (lua_type(L, place) != LuaType.Userdata)
            return null;
        var header = (ValueHeader*)lua_touserdata(L, place);
        return header->Mark == ValueHeader.Ours && header->Number >= 0 ? Of(L).objects[header->Number] : null;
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
        *(ValueHeader*)lua_newuserdata(L, (nuint)sizeof(ValueHeader)) = new ValueHeader(place);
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
            if (place == objects.Length)
            {
                Array.Resize(ref objects, place * 2);
                Array.Resize(ref holders, place * 2);
            }
        }

        objects[place] = value;
        places[value] = place;
        return place;
    }

    private void PushMetatable(nint L, Type type)
    {
        if (metatables.TryGetValue(type, out var reference))
        {
            lua_rawgeti(L, Registry, reference);
            return;
        }

        lua_rawgeti(L, Registry, Slot.NewMetatable);
        lua_pushinteger(L, ClassNames.NumberOf(type));
        ItemAccess.Push(L, type);
        if (type.IsValueType && Structs.IsPlain(type))
            lua_pushnil(L);
        else
            lua_pushcclosure(L, &Collected, 0);

        if (lua_pcallk(L, 5, 1, 0, 0, 0) != 0)
            throw ScriptErrors.Take(L, -2);
        lua_pushvalue(L, -1);
        metatables[type] = luaL_ref(L, Registry);
    }

    /// <summary>Lua calls this when no script holds a value any more. It must not fail.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Collected(nint L)
    {
        var header = (ValueHeader*)lua_touserdata(L, 1);
        if (header == null || header->Mark != ValueHeader.Ours || header->Number < 0)
            return 0;

        var state = Of(L);
        var place = header->Number;
        *header = default;
        if (--state.holders[place] > 0)
            return 0;

        state.places.Remove(state.objects[place]!);
        state.objects[place] = null;
        state.freePlaces.Push(place);
        return 0;
    }
}
