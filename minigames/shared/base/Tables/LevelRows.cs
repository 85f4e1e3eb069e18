namespace Vesk.MiniGameBase;

/// <summary>Lists that have something for each level.</summary>
public static class LevelRows
{
    /// <summary>What a level has; an error that names the list if it has nothing.</summary>
    /// <param name="list">What the list is called, for who adds a level.</param>
    /// <param name="first">The level that the list begins with.</param>
    public static T OfLevel<T>(this IReadOnlyList<T> rows, int level, string list, int first = 1) =>
        level >= first && level - first < rows.Count ? rows[level - first] : throw new InvalidDataException($"{list} has no level {level}.");
}
