using System.Reflection;
using static Scripting.Lua;

namespace Scripting;

/// <summary>C# methods that scripts have replaced. They come back with the end of the state.</summary>
public sealed partial class ScriptState
{
    private readonly Dictionary<FieldInfo, Delegate> patches = [];

    /// <summary>Takes a class's number, a method's name, and a function or nil. Returns whether there is such a slot.</summary>
    private static int Patch(nint L)
    {
        var slots = PatchSlots.Find(ClassNames.Get(FromScript.Int(L, 1)).Type, FromScript.AnyText(L, 2)).ToList();
        foreach (var slot in slots)
            Of(L).SetPatch(slot, FromScript.Function(L, 3));
        lua_pushboolean(L, slots.Count > 0 ? 1 : 0);
        return 1;
    }

    private void SetPatch(FieldInfo slot, ScriptFunction? function)
    {
        patches.Remove(slot);
        if (function != null)
        {
            patches[slot] = slot.FieldType == typeof(Func<MethodBase, object, object[], object>)
                ? new GenericPatch(function).Call
                : StandIns.CreateDelegate(function, slot.FieldType);
        }

        slot.SetValue(null, patches.GetValueOrDefault(slot));
    }

    private void RemovePatches()
    {
        foreach (var (slot, patch) in patches)
        {
            if (ReferenceEquals(slot.GetValue(null), patch))
                slot.SetValue(null, null);
        }

        patches.Clear();
    }
}
