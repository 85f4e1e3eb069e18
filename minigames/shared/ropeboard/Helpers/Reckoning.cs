namespace RopeBoard;

public static class Percent
{
    public static int GetHundredPercent(this int a, int percent) => (int)(a / 100m * percent);

    public static float GetHundredPercent(this float a, float percent) => a / 100 * percent;

    public static double GetHundredPercent(this double a, double percent) => a / 100 * percent;

    public static decimal GetHundredPercent(this decimal a, decimal percent) => a / 100 * percent;
}

public static class General
{
    public static bool isEven(this int a) => a % 2 == 0;
}

/// <summary>In how many ways things can be chosen.</summary>
public static class ProbabilityAndMathematicalStatistics
{
    public static double Factorial(int n) => n < 2 ? 1 : n * Factorial(n - 1);

    /// <summary>With regard to their order.</summary>
    public static double Arrangement(int n, int k) => n < k ? 0 : Factorial(n) / Factorial(n - k);

    public static double Combination(int n, int k) => n < k ? 0 : Factorial(n) / (Factorial(n - k) * Factorial(k));

    /// <summary>Any number of things, but at least one.</summary>
    public static double CombinationTotalSelections(int count) => Enumerable.Range(1, Math.Max(count, 0)).Sum(i => Combination(count, i));
}

public static class ListExtensions
{
    public static List<T> CloneList<T>(this List<T> list) => [.. list];

    /// <summary>Whether both hold the same, in the same order.</summary>
    public static bool IsSameWith<T>(this List<T> list, List<T> other) =>
        list.Count == other.Count && list.Zip(other).All(static pair => Equals(pair.First, pair.Second));

    /// <summary>Adds what isn't there yet.</summary>
    public static void MergeWith<T>(this List<T> list, List<T> other)
    {
        foreach (var one in other)
            if (!list.Contains(one))
                list.Add(one);
    }

    public static void MergesWith<T>(this List<T> list, params List<T>[] others)
    {
        foreach (var other in others)
            list.MergeWith(other);
    }

    public static void Swap<T>(this List<T> list, int a, int b) => (list[a], list[b]) = (list[b], list[a]);
}
