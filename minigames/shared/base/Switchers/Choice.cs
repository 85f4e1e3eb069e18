using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Finds an entry of an authored list, or reports that there is none.</summary>
internal static class Choice
{
    public static T? ByIndex<T>(List<T> list, int index) where T : EngineObject
    {
        if (index >= 0 && index < list.Count)
            return list[index];

        Log.Error($"索引值不正确: {index}");
        return null;
    }

    public static T? ByName<T>(List<T> list, string name, string kind = "Sprite") where T : EngineObject
    {
        var found = list.Find(entry => entry != null && Assets.NameOf(entry) == name);
        if (found == null)
            Log.Error($"找不到对应名字的{kind}: {name}");
        return found;
    }
}
