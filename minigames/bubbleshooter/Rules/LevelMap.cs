using System.Globalization;

namespace BubbleShooterEnter;

/// <summary>A level: its board, and the bubbles that the puffer has for it.</summary>
public sealed class LevelMap
{
    private readonly string colors;
    private int turn;

    /// <param name="text">First the number of shots and their colours, then the rows of the board, with a space between pieces.</param>
    public LevelMap(string text)
    {
        var lines = text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var shots = lines[0].Split(' ');
        (Shots, colors) = (int.Parse(shots[0], CultureInfo.InvariantCulture), shots[1]);
        for (var row = 1; row < lines.Length; row++)
        {
            var pieces = lines[row].Split(' ');
            if (!Board.Exists(row - 1, pieces.Length - 1))
                throw new FormatException($"Row {row} doesn't fit on the board.");

            for (var column = 0; column < pieces.Length; column++)
                Board[Board.CellAt(row - 1, column)] = pieces[column][0];
        }
    }

    /// <summary>A copy on which shots can be tried.</summary>
    public LevelMap(LevelMap original)
    {
        (colors, turn, Shots) = (original.colors, original.turn, original.Shots);
        Board.CopyFrom(original.Board);
    }

    public Board Board { get; } = new();

    /// <summary>How many bubbles are left to spit.</summary>
    public int Shots { get; private set; }

    /// <summary>The colour of the next shot.</summary>
    public char Current => ColorAfter(0);

    /// <summary>The colour of the one after that.</summary>
    public char Next => ColorAfter(1);

    /// <summary>A bubble is spat.</summary>
    public char Spit()
    {
        var color = Current;
        turn = TurnAfter(0) + 1;
        Shots--;
        return color;
    }

    private char ColorAfter(int more) => colors[TurnAfter(more) % colors.Length];

    /// <summary>Colours that the board no longer has are left out. They begin anew when all have had their turn.</summary>
    private int TurnAfter(int more)
    {
        for (var next = turn; next < turn + (2 * colors.Length); next++)
            if (Board.Has(colors[next % colors.Length]) && more-- == 0)
                return next;
        return turn;
    }
}
