using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

/// <summary>The rules of a level without its pictures and waits, made to be searched.</summary>
public sealed class Puzzle
{
    private const int FallRange = 20;

    private readonly Dictionary<Cell, char> ground = [];
    private readonly Position start;

    /// <param name="rows">As in a level's map.</param>
    public Puzzle(IReadOnlyList<string> rows)
    {
        var worm = new SortedList<char, Cell>();
        var (boxes, food) = (new HashSet<Cell>(), new HashSet<Cell>());
        for (var row = 0; row < rows.Count; row++)
            for (var column = 0; column < rows[row].Length; column++)
            {
                var (letter, cell) = (rows[row][column], new Cell(column, rows.Count - 1 - row));
                if (char.IsDigit(letter))
                    worm.Add(letter, cell);
                else if (letter == 'B')
                    boxes.Add(cell);
                else if (letter == 'F')
                    food.Add(cell);
                else if (letter != ' ')
                    ground.Add(cell, letter);
            }

        start = new Position([.. worm.Values], boxes, food);
        Settle(start);
    }

    /// <summary>The shortest way to the exit, as "RRUL"; null if there is none.</summary>
    public string? Solve()
    {
        var seen = new HashSet<string> { start.Key };
        var queue = new Queue<(Position Position, string Way)>([(start, "")]);
        while (queue.TryDequeue(out var next))
            foreach (var (letter, direction) in Directions)
            {
                var after = Move(next.Position, direction, out var hasWon);
                if (hasWon)
                    return next.Way + letter;
                if (after != null && seen.Add(after.Key))
                    queue.Enqueue((after, next.Way + letter));
            }

        return null;
    }

    public static (char Letter, Cell Direction)[] Directions { get; } = [('R', Cell.Right), ('U', Cell.Up), ('L', Cell.Left), ('D', Cell.Down)];

    /// <summary>Null if the move isn't allowed, or deadly.</summary>
    private Position? Move(Position before, Cell direction, out bool hasWon)
    {
        var target = before.Worm[0] + direction;
        var there = At(before, target);
        hasWon = there == 'E';
        if (hasWon || there is '#' or '0' or '^' or '*')
            return null;

        var after = new Position([.. before.Worm], [.. before.Boxes], [.. before.Food]);
        if (there == 'F')
        {
            after.Food.Remove(target);
            after.Worm.Insert(0, target);
            return DropWorm(after) ? after : null;
        }

        if (there == 'B' && !Push(after, target, direction))
            return null;
        if (there == ' ' && direction == Cell.Up && IsUpright(before.Worm))
            return null;

        after.Worm.Insert(0, target);
        after.Worm.RemoveAt(after.Worm.Count - 1);
        if (there == 'B')
            DropPushed(after, target, direction);
        if (!DropWorm(after))
            return null;
        Settle(after);
        return after;
    }

    private bool Push(Position position, Cell first, Cell direction)
    {
        var end = first;
        while (At(position, end) == 'B')
            end += direction;
        if (At(position, end) != ' ')
            return false;

        position.Boxes.Remove(first);
        position.Boxes.Add(end);
        return true;
    }

    /// <summary>The far end of a pushed row falls first.</summary>
    private void DropPushed(Position position, Cell first, Cell direction)
    {
        var row = new Stack<Cell>();
        for (var cell = first + direction; position.Boxes.Contains(cell); cell += direction)
            row.Push(cell);
        foreach (var cell in row)
            DropBox(position, cell);
    }

    private void Settle(Position position)
    {
        foreach (var cell in position.Boxes.OrderBy(box => box.Y).ToList())
            DropBox(position, cell);
    }

    private void DropBox(Position position, Cell box)
    {
        var depth = 1;
        while (depth <= FallRange && At(position, box.Below(depth)) is (' ' or '^'))
            depth++;
        position.Boxes.Remove(box);
        if (depth <= FallRange)
            position.Boxes.Add(box.Below(depth - 1));
    }

    /// <returns>False if the fall is deadly.</returns>
    private bool DropWorm(Position position)
    {
        var depth = position.Worm.Min(part => DepthBelow(position, part));
        foreach (var part in position.Worm)
            for (var passed = 1; passed <= depth; passed++)
                if (At(position, part.Below(passed)) is '^' or '*')
                    return false;

        for (var i = 0; i < position.Worm.Count; i++)
            position.Worm[i] = position.Worm[i].Below(depth);
        return depth < FallRange;
    }

    private int DepthBelow(Position position, Cell part)
    {
        for (var depth = 1; depth <= FallRange; depth++)
            if (At(position, part.Below(depth)) is not (' ' or '0' or '^' or '*'))
                return depth - 1;
        return FallRange;
    }

    private static bool IsUpright(List<Cell> worm)
    {
        for (var i = 1; i < worm.Count; i++)
            if (worm[i] != worm[i - 1] + Cell.Down)
                return false;
        return true;
    }

    /// <summary>What is in a cell; '0' stands for the whole worm.</summary>
    private char At(Position position, Cell cell) =>
        position.Worm.Contains(cell) ? '0'
        : position.Boxes.Contains(cell) ? 'B'
        : position.Food.Contains(cell) ? 'F'
        : ground.GetValueOrDefault(cell, ' ');

    private sealed record Position(List<Cell> Worm, HashSet<Cell> Boxes, HashSet<Cell> Food)
    {
        public string Key => string.Join(' ', [.. Worm, default, .. Boxes.OrderBy(cell => (cell.X, cell.Y)), default, .. Food.OrderBy(cell => (cell.X, cell.Y))]);
    }
}
