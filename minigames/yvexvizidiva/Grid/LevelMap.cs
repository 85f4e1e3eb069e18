using Engine;

namespace YvexViziDiva;

/// <summary>
/// Builds a level from rows of letters, which people can read: # wall, B box, F food, ^ spikes, * gear, E exit, and the
/// worm from its head 0 over 1, 2 … to its tail.
/// </summary>
public sealed class LevelMap : Component
{
    /// <summary>From above. All have the same length.</summary>
    public List<string> Rows = [];

    /// <summary>What each letter stands for.</summary>
    public Dictionary<string, SceneObject> Things = [];

    /// <summary>What the worm's segments are added to.</summary>
    public Worm Worm = null!;

    protected override void OnCreate()
    {
        var segments = new SortedList<char, Cell>();
        for (var row = 0; row < Rows.Count; row++)
            for (var column = 0; column < Rows[row].Length; column++)
            {
                var (letter, cell) = (Rows[row][column], new Cell(column, Rows.Count - 1 - row));
                if (char.IsDigit(letter))
                    segments.Add(letter, cell);
                else if (Things.TryGetValue($"{letter}", out var thing))
                    Scene.Create(thing, Object).Get<GridNode>().gridIndex = cell;
            }

        foreach (var cell in segments.Values)
        {
            var part = Scene.Create(Worm.partTemplate, Worm.Object);
            part.gridIndex = cell;
            Worm.partList.Add(part);
        }
    }
}
