using BoxRunner;

namespace Levels;

/// <summary>Where a slide ends.</summary>
/// <param name="Hurt">At spikes.</param>
/// <param name="Left">Beyond the first or the last section.</param>
internal readonly record struct Slide(int X, int Z, bool Hurt, bool Left);

/// <summary>Sections of Box Runner in a row, by the rules of the game: the runner slides until something stops him.</summary>
internal sealed class BoxRunnerCourse
{
    public static readonly (int X, int Z)[] Ways = [(-1, 0), (1, 0), (0, 1), (0, -1)];

    /// <summary>Where each corner sends whom, by his way; -1 where it is closed.</summary>
    private static readonly int[][] corners = [[-1, 3, 0, -1], [3, -1, 1, -1], [-1, 2, -1, 0], [2, -1, -1, 1]];

    private const int MostTurns = 12; // who turns more often goes round in circles

    private const char Nothing = '\0';

    private readonly char[,] cells;
    private readonly int leftmost;
    private readonly int?[] openings; // the column by which one comes into the section that begins there, and out of the last
    private readonly Dictionary<(int X, int Z), (int X, int Z)> teleporters = [];

    public BoxRunnerCourse(params IReadOnlyList<SectionPlan> sections)
    {
        Length = sections.Sum(static section => section.Lines.Length);
        openings = new int?[Length + 1];
        leftmost = -sections.Sum(static section => section.Lines[0].Length);
        cells = new char[Length, -2 * leftmost];
        var (left, near) = (0, 0);
        foreach (var section in sections)
        {
            openings[near] = left;
            var waiting = new List<(int, int)>();
            for (var z = 0; z < section.Lines.Length; z++)
                for (var x = 0; x < section.Lines[z].Length; x++)
                {
                    var cell = (X: left + x - section.In, Z: near + z);
                    cells[cell.Z, cell.X - leftmost] = section.Lines[z][x];
                    if (section.Lines[z][x] == SectionPlan.Teleporter)
                        waiting.Add(cell);
                    if (section.Lines[z][x] == SectionPlan.Start)
                        Start = cell;
                }

            for (var i = 0; i + 1 < waiting.Count; i += 2)
                (teleporters[waiting[i]], teleporters[waiting[i + 1]]) = (waiting[i + 1], waiting[i]);
            left += section.Out - section.In;
            near += section.Lines.Length;
        }

        openings[near] = left;
    }

    public int Length { get; }

    /// <summary>Nobody has slid into the back of a corner, stopped in one, or been thrown back round a bend, so far.</summary>
    public bool IsSound { get; private set; } = true;

    /// <summary>Those that have thrown somebody back so far.</summary>
    public HashSet<(int X, int Z)> Pads { get; } = [];

    public (int X, int Z) Start { get; } = (0, -1);

    private char this[(int X, int Z) cell] =>
        cell.Z >= 0 && cell.Z < Length && cell.X >= leftmost && cell.X < -leftmost ? cells[cell.Z, cell.X - leftmost] : Nothing;

    /// <param name="pass">Told of each cell on the way; false sends him back.</param>
    /// <returns>Null if he would stay, or has to turn back.</returns>
    public Slide? Send((int X, int Z) place, int way, Func<(int X, int Z), bool>? pass = null)
    {
        var from = place;
        var straight = 0; // cells since the last bend
        for (var turns = 0; turns < MostTurns; straight++)
        {
            var next = (X: place.X + Ways[way].X, Z: place.Z + Ways[way].Z);
            if (IsEdge(place, next, way))
                return StopAt(place, from);
            if (next.Z < 0 || next.Z >= Length)
                return new Slide(next.X, next.Z, false, true);

            var sign = this[next];
            if (sign == SectionPlan.Danger)
                return place == from ? null : new Slide(next.X, next.Z, true, false); // who stands before them stays there
            if (sign is SectionPlan.Wall or Nothing)
                return StopAt(place, from);
            IsSound &= SectionPlan.Corners.IndexOf(sign) is not (>= 0 and var met) || corners[met][way] >= 0;
            var beyond = (X: next.X + Ways[way].X, Z: next.Z + Ways[way].Z);
            if (sign == SectionPlan.Pad || (sign is SectionPlan.Tile or SectionPlan.Floor && this[beyond] == SectionPlan.Pad))
            {
                // It throws him back, so he never touches the cell before it.
                if (sign != SectionPlan.Pad)
                    Pads.Add(beyond);
                IsSound &= (turns == 0 || straight > 0) && place.Z >= 0;
                return StopAt(place, from);
            }

            place = next;
            if (pass != null && !pass(place))
                return null;
            if (sign == SectionPlan.Stop)
                return new Slide(place.X, place.Z, false, false);
            if (sign == SectionPlan.Teleporter)
                return new Slide(teleporters[place].X, teleporters[place].Z, false, false);
            if (SectionPlan.Arrows.IndexOf(sign) is var arrow and >= 0)
                (way, turns, straight) = (arrow, turns + 1, -1);
            else if (SectionPlan.Corners.IndexOf(sign) is var corner and >= 0)
                (way, turns, straight) = (Math.Max(corners[corner][way], 0), turns + 1, -1);
        }

        return null;
    }

    private Slide? StopAt((int X, int Z) place, (int X, int Z) from)
    {
        IsSound &= !SectionPlan.Corners.Contains(this[place]);
        return place == from ? null : new Slide(place.X, place.Z, false, false);
    }

    private bool IsEdge((int X, int Z) place, (int X, int Z) next, int way) =>
        way < 2 ? this[next] == Nothing : openings[Math.Max(place.Z, next.Z)] is { } opening && opening != place.X;
}
