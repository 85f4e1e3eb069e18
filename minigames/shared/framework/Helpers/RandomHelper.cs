using Engine;

namespace BraskG;

/// <summary>Choices in which heavier items come up more often.</summary>
public static class RandomHelper
{
    public interface IRandomObject
    {
        int Weight { get; set; }
    }

    public static int GetRandomSeed() => Chance.Range(int.MinValue, int.MaxValue);

    /// <summary>Some of the items, none of them twice; all if so many are asked for, or none.</summary>
    public static List<T>? GetRandomList<T>(List<T>? list, int count) where T : IRandomObject =>
        count <= 0 ? list : GetRandomList(list, count, static item => item.Weight);

    /// <summary>As above, but null if none are asked for.</summary>
    public static List<T>? GetRandomList<T>(List<T>? list, int count, Func<T, int> weightFunc)
    {
        if (list == null || count < 1)
            return null;
        if (count >= list.Count)
            return list;

        var total = list.Sum(item => weightFunc(item) + 1);
        return [.. list.OrderByDescending(item => weightFunc(item) + Chance.Range(0, total)).Take(count)];
    }

    /// <summary>One item; the type's default if none weighs anything.</summary>
    /// <param name="add">Added to every weight.</param>
    public static T? WeightRandom<T>(IEnumerable<T> items, Func<T, int> weightSelector, int add = 0)
    {
        var chosen = Chance.Range(0, items.Sum(Weigh));
        foreach (var item in items)
        {
            chosen -= Weigh(item);
            if (chosen < 0)
                return item;
        }

        return default;

        int Weigh(T item) => Math.Max(weightSelector(item) + add, 0);
    }
}
