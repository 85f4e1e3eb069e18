using System.Numerics;

namespace BubbleShooterEnter;

/// <summary>
/// The bubbles that hang from the top, without anything to be seen. A piece is the sign that it has in a level's text: a to f
/// are colours, A to F have a guest inside, 1 to 6 are under ice, # is a stone and * an urchin. Cells are numbered row by row.
/// </summary>
public sealed class Board
{
    public const char Nothing = '.';
    public const char Stone = '#';
    public const char Urchin = '*';

    public const float Top = 3.75f;
    public const float Side = 3.2f; // so far from the middle is a bubble that touches the glass
    public const float Width = 0.8f;
    public const float RowHeight = 0.693f;

    private const int Columns = 9;
    private const int Rows = 12;
    private const int LastRow = 9; // below it, there has to be room for the puffer
    private const int EnoughForBurst = 3;

    private readonly char[] pieces = new char[Rows * Columns];
    private readonly bool[] known = new bool[Rows * Columns];
    private readonly List<int> waiting = [];

    public Board() => Array.Fill(pieces, Nothing);

    public static int CellCount => Rows * Columns;

    /// <summary>How many guests wait to be freed.</summary>
    public int Guests { get; private set; }

    public char this[int cell]
    {
        get => pieces[cell];
        set
        {
            Guests += (char.IsAsciiLetterUpper(value) ? 1 : 0) - (char.IsAsciiLetterUpper(pieces[cell]) ? 1 : 0);
            pieces[cell] = value;
        }
    }

    public static int CellAt(int row, int column) => (row * Columns) + column;

    public static Vector2 PlaceOf(int cell)
    {
        var (row, column) = (cell / Columns, cell % Columns);
        return new Vector2(-Side + (column * Width) + (row % 2 * Width / 2), Top - (row * RowHeight));
    }

    /// <summary>The colour that counts, as a small letter; nothing for ice, stones and urchins.</summary>
    public static char ColorOf(char piece) => char.IsAsciiLetter(piece) ? char.ToLowerInvariant(piece) : Nothing;

    /// <summary>The colour that it has, or will have without its ice.</summary>
    public static char ColorBelow(char piece) => piece is >= '1' and <= '6' ? (char)(piece - '1' + 'a') : ColorOf(piece);

    public void CopyFrom(Board other)
    {
        other.pieces.CopyTo(pieces, 0);
        Guests = other.Guests;
    }

    public bool Has(char color) => Array.Exists(pieces, piece => ColorBelow(piece) == color);

    /// <summary>The free cell that is nearest to a place.</summary>
    public int FindFree(Vector2 place)
    {
        var (best, distance) = (-1, float.MaxValue);
        for (var cell = 0; cell < pieces.Length; cell++)
        {
            var away = Vector2.DistanceSquared(PlaceOf(cell), place);
            if (away < distance && pieces[cell] == Nothing && Exists(cell / Columns, cell % Columns))
                (best, distance) = (cell, away);
        }

        return best;
    }

    /// <summary>A bubble sticks in a free cell. What that does is done here at once, and told to who shows it.</summary>
    public void Land(int cell, char color, Outcome outcome)
    {
        outcome.Clear();
        this[cell] = color;
        FindGroup(cell, outcome.Burst);
        if (outcome.Burst.Count < EnoughForBurst)
        {
            outcome.Burst.Clear();
            if (cell / Columns > LastRow)
                Take(cell, outcome.Burst);
            return;
        }

        outcome.Burst.ForEach(burst => this[burst] = Nothing);
        SetOffUrchins(outcome.Burst);
        Melt(outcome);
        DropLoose(outcome.Fallen);
    }

    internal static bool Exists(int row, int column) => row is >= 0 and < Rows && column >= 0 && column < Columns - (row % 2);

    /// <summary>The cells around one, or -1 where the board ends.</summary>
    private static Around CellsAround(int cell)
    {
        var (row, column) = (cell / Columns, cell % Columns);
        var left = column - 1 + (row % 2);
        return new Around(At(row, column - 1), At(row, column + 1), At(row - 1, left), At(row - 1, left + 1), At(row + 1, left), At(row + 1, left + 1));

        static int At(int row, int column) => Exists(row, column) ? CellAt(row, column) : -1;
    }

    private void Take(int cell, List<int> taken)
    {
        this[cell] = Nothing;
        taken.Add(cell);
    }

    /// <summary>All that hang together in one colour, the nearest first.</summary>
    private void FindGroup(int start, List<int> group)
    {
        Array.Clear(known);
        known[start] = true;
        group.Add(start);
        for (var i = 0; i < group.Count; i++)
            foreach (var next in CellsAround(group[i]))
                if (next >= 0 && !known[next] && ColorOf(pieces[next]) == ColorOf(pieces[start]))
                {
                    known[next] = true;
                    group.Add(next);
                }
    }

    /// <summary>An urchin beside a burst goes off and takes all around it; another urchin there goes off as well.</summary>
    private void SetOffUrchins(List<int> burst)
    {
        waiting.Clear();
        foreach (var cell in burst)
            foreach (var beside in CellsAround(cell))
                if (beside >= 0 && pieces[beside] == Urchin && !waiting.Contains(beside))
                    waiting.Add(beside);

        for (var i = 0; i < waiting.Count; i++)
        {
            Take(waiting[i], burst);
            foreach (var beside in CellsAround(waiting[i]))
            {
                if (beside < 0 || pieces[beside] == Nothing)
                    continue;
                if (pieces[beside] != Urchin)
                    Take(beside, burst);
                else if (!waiting.Contains(beside))
                    waiting.Add(beside);
            }
        }
    }

    private void Melt(Outcome outcome)
    {
        foreach (var cell in outcome.Burst)
            foreach (var beside in CellsAround(cell))
                if (beside >= 0 && pieces[beside] is >= '1' and <= '6')
                {
                    this[beside] = ColorBelow(pieces[beside]);
                    outcome.Melted.Add(beside);
                }
    }

    /// <summary>What no longer hangs on the top falls, the lowest first.</summary>
    private void DropLoose(List<int> fallen)
    {
        Array.Clear(known);
        waiting.Clear();
        for (var column = 0; column < Columns; column++)
            Hold(column);
        for (var i = 0; i < waiting.Count; i++)
            foreach (var beside in CellsAround(waiting[i]))
                Hold(beside);

        for (var cell = pieces.Length - 1; cell >= 0; cell--)
            if (pieces[cell] != Nothing && !known[cell])
                Take(cell, fallen);

        void Hold(int cell)
        {
            if (cell < 0 || known[cell] || pieces[cell] == Nothing)
                return;

            known[cell] = true;
            waiting.Add(cell);
        }
    }

    [System.Runtime.CompilerServices.InlineArray(6)]
    private struct Around
    {
        private int first;

        public Around(int a, int b, int c, int d, int e, int f) => (this[0], this[1], this[2], this[3], this[4], this[5]) = (a, b, c, d, e, f);
    }
}

/// <summary>What a shot has done, in the order in which it is shown.</summary>
public sealed class Outcome
{
    public List<int> Burst { get; } = [];

    public List<int> Melted { get; } = [];

    public List<int> Fallen { get; } = [];

    public void Clear()
    {
        Burst.Clear();
        Melted.Clear();
        Fallen.Clear();
    }
}
