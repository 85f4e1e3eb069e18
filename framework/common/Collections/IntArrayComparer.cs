namespace War.Common;

/// <summary>Lets arrays of numbers be keys: those with equal numbers are equal.</summary>
public class IntArrayComparer : IEqualityComparer<int[]>
{
    public bool Equals(int[]? x, int[]? y) => x.AsSpan().SequenceEqual(y);

    public int GetHashCode(int[] obj)
    {
        var hash = 17;
        foreach (var number in obj)
            hash = unchecked((hash * 23) + number);
        return hash;
    }
}
