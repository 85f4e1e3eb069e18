using System.Numerics;

namespace Levels;

/// <summary>
/// A board that chance has drawn, and a quick guess whether its police can win: boxes and grandmas never move, lights never
/// change, and the thief picks whichever of his shortest ways is worst for the police.
/// </summary>
internal sealed class Draft
{
    private readonly char[,] letters;
    private readonly List<(int X, int Y)> places = [];
    private int[] near = []; // the places next to each, as bits
    private int exits;
    private int shut; // for the police

    private Draft(int width, int height) => letters = new char[(2 * width) - 1, (2 * height) - 1];

    /// <summary>As a <see cref="ThiefBoard.BoardPlan"/> has them.</summary>
    public List<string> Rows => [.. Enumerable.Range(0, letters.GetLength(1)).Select(y => string.Concat(Enumerable.Range(0, letters.GetLength(0)).Select(x => letters[x, y])).TrimEnd())];

    private int Width => letters.GetLength(0);

    private int Height => letters.GetLength(1);

    /// <summary>Null if it can't be played.</summary>
    public static Draft? Draw(Idea idea, string shape, Random chance)
    {
        var rows = shape.Split('/');
        var draft = new Draft(rows[0].Length, rows.Length);
        return draft.AddWays(rows, idea, chance) && draft.AddPieces(idea, chance) ? draft : null;
    }

    /// <summary>A board that there is already.</summary>
    public static Draft Read(string[] rows)
    {
        var draft = new Draft((rows.Max(static row => row.Length) + 1) / 2, (rows.Length + 1) / 2);
        for (var y = 0; y < draft.Height; y++)
            for (var x = 0; x < draft.Width; x++)
                draft.letters[x, y] = x < rows[y].Length ? rows[y][x] : ' ';
        draft.FindWays();
        draft.FindPieces();
        return draft;
    }

    /// <summary>
    /// The turns that the police need at most, null if they aren't sure to win; in how many of them only one move will do; and how
    /// often somebody wins who always chases the thief, or always makes his way out as long as possible.
    /// </summary>
    public (int? Turns, int Narrow, double Chase, double Delay) Solve()
    {
        var (police, thief) = (0, 0);
        for (var i = 0; i < places.Count; i++)
        {
            police |= LetterOf(i) == 'P' ? 1 << i : 0;
            thief = LetterOf(i) == 'T' ? i : thief;
        }

        var states = Explore((police, thief));
        var turns = new Dictionary<(int, int), int>();
        for (var (turn, before) = (1, -1); before != turns.Count && !turns.ContainsKey((police, thief)); turn++)
        {
            before = turns.Count;
            var solved = states.Where(state => !turns.ContainsKey(state.Key) && state.Value.Exists(move => IsSure(move, turns))).Select(static state => state.Key).ToList();
            foreach (var state in solved)
                turns[state] = turn;
        }

        if (!turns.TryGetValue((police, thief), out var found))
            return (null, 0, 0, 0);

        var chase = Follow((police, thief), states, static move => (0, move.Way));
        var delay = Follow((police, thief), states, static move => (-move.Out, move.Way));
        return (found, CountNarrow((police, thief), states, turns), chase, delay);
    }

    private bool AddWays(string[] shape, Idea idea, Random chance)
    {
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++)
                letters[x, y] = x % 2 == 0 && y % 2 == 0 && shape[y / 2][x / 2] == 'o' ? 'o' : ' ';

        // Each way once; what is drawn at the left is there at the right, too.
        for (var y = 0; y < Height; y += 2)
            for (var x = 0; x < Width; x += 2)
                foreach (var (line, stepX, stepY, share) in new[] { ('-', 1, 0, idea.Ways), ('|', 0, 1, idea.Ways), ('`', 1, 1, idea.Slopes), ('/', -1, 1, idea.Slopes) })
                    if (letters[x, y] == 'o' && IsPlace(x + (2 * stepX), y + (2 * stepY)) && chance.Next(100) < share)
                        AddWay(x + stepX, y + stepY, line, idea.IsEven);

        FindWays();
        var reached = 1;
        for (var before = 0; before != reached;)
            (before, reached) = (reached, reached | Neighbours(reached));
        return places.Count <= 22 - (4 * idea.Grandmas) - (2 * idea.Lights) - idea.Boxes && reached == (1 << places.Count) - 1 && near.Count(static ways => BitOperations.PopCount((uint)ways) == 1) <= 2;
    }

    private void AddWay(int x, int y, char line, bool isEven)
    {
        if (letters[x, y] != ' ')
            return;

        letters[x, y] = line;
        if (isEven && letters[Width - 1 - x, y] == ' ')
            letters[Width - 1 - x, y] = line switch { '/' => '`', '`' => '/', _ => line };
    }

    private bool AddPieces(Idea idea, Random chance)
    {
        foreach (var (letter, count) in new[] { ('E', idea.Exits), ('P', idea.Police), ('T', 1), ('B', idea.Boxes), ('G', idea.Grandmas), ('0', idea.Lights) })
            for (var left = count; left > 0;)
            {
                // One alone stands in the middle, two face each other.
                var free = places.FindAll(place => letters[place.X, place.Y] == 'o' && (!idea.IsEven || (left % 2 == 1) == (place.X == Width - 1 - place.X)));
                if (free.Count == 0)
                    return false;

                var (x, y) = free[chance.Next(free.Count)];
                letters[x, y] = letter;
                left--;
                if (idea.IsEven && x != Width - 1 - x)
                {
                    letters[Width - 1 - x, y] = letter;
                    left--;
                }
            }

        FindPieces();

        // An exit's flag would hide who stands behind it, and a head the exit behind that.
        return !places.Exists(place => letters[place.X, place.Y] == 'E'
            && ((place.Y > 0 && letters[place.X, place.Y - 2] is 'E' or 'P' or 'T' or 'G') || (place.Y < Height - 2 && letters[place.X, place.Y + 2] is 'P' or 'T' or 'G')));
    }

    private void FindWays()
    {
        for (var y = 0; y < Height; y += 2)
            for (var x = 0; x < Width; x += 2)
                if (letters[x, y] != ' ')
                    places.Add((x, y));
        near = [.. places.Select(FindNear)];
    }

    private void FindPieces()
    {
        for (var i = 0; i < places.Count; i++)
        {
            exits |= LetterOf(i) == 'E' ? 1 << i : 0;
            shut |= LetterOf(i) is 'B' or 'G' ? 1 << i : 0;
        }
    }

    private bool IsPlace(int x, int y) => x >= 0 && x < Width && y < Height && letters[x, y] == 'o';

    private char LetterOf(int place) => letters[places[place].X, places[place].Y];

    private int FindNear((int X, int Y) place)
    {
        var found = 0;
        foreach (var (line, x, y) in new[] { ('-', 1, 0), ('-', -1, 0), ('|', 0, 1), ('|', 0, -1), ('`', 1, 1), ('`', -1, -1), ('/', -1, 1), ('/', 1, -1) })
            if (place.X + x >= 0 && place.X + x < Width && place.Y + y >= 0 && place.Y + y < Height && letters[place.X + x, place.Y + y] == line)
                found |= 1 << places.IndexOf((place.X + (2 * x), place.Y + (2 * y)));
        return found;
    }

    private int Neighbours(int some)
    {
        var found = 0;
        for (; some != 0; some &= some - 1)
            found |= near[BitOperations.TrailingZeroCount(some)];
        return found;
    }

    /// <summary>All that can happen: for each state, what can follow each move of the police.</summary>
    private Dictionary<(int Team, int Thief), List<Move>> Explore((int, int) start)
    {
        var states = new Dictionary<(int Team, int Thief), List<Move>>();
        var waiting = new Stack<(int Team, int Thief)>([start]);
        while (waiting.TryPop(out var state))
        {
            if (states.ContainsKey(state))
                continue;

            var moves = states[state] = [];
            for (var left = state.Team; left != 0; left &= left - 1)
            {
                var from = left & -left;
                for (var goals = Neighbours(from) & ~(state.Team | shut | (1 << state.Thief)); goals != 0; goals &= goals - 1)
                {
                    var goal = goals & -goals;
                    var (steps, way) = FindSteps((state.Team & ~from) | goal, state.Thief);
                    var move = new Move((state.Team & ~from) | goal, steps, FindWay(goal, state.Thief), way);
                    moves.Add(move);
                    for (steps = IsLost(move) ? 0 : steps; steps != 0; steps &= steps - 1)
                        waiting.Push((move.Team, BitOperations.TrailingZeroCount(steps)));
                }
            }
        }

        return states;
    }

    private bool IsLost(Move move) => (move.Steps & exits) != 0;

    private bool IsCaught(int team, int thief) => (near[thief] & ~team) == 0;

    private bool IsSure(Move move, Dictionary<(int, int), int> turns)
    {
        if (IsLost(move))
            return false;

        for (var steps = move.Steps; steps != 0; steps &= steps - 1)
            if (BitOperations.TrailingZeroCount(steps) is var next && !IsCaught(move.Team, next) && !turns.ContainsKey((move.Team, next)))
                return false;
        return true;
    }

    private int CountNarrow((int Team, int Thief) state, Dictionary<(int Team, int Thief), List<Move>> states, Dictionary<(int Team, int Thief), int> turns)
    {
        for (var count = 0; ;)
        {
            var sure = states[state].FindAll(move => IsSure(move, turns));
            count += sure.Count == 1 ? 1 : 0;
            var (left, next) = sure.Select(move => turns.Where(after => after.Key.Team == move.Team && (move.Steps & (1 << after.Key.Thief)) != 0 && !IsCaught(move.Team, after.Key.Thief)).Select(static after => (after.Value, after.Key)).DefaultIfEmpty().Max()).Min();
            if (left == 0)
                return count;
            state = next;
        }
    }

    /// <summary>How often a habit wins.</summary>
    /// <param name="habit">Of all moves, it takes one for which this is least.</param>
    private double Follow((int, int) start, Dictionary<(int Team, int Thief), List<Move>> states, Func<Move, (int, int)> habit)
    {
        var luck = new Dictionary<(int, int), double>();
        var chosen = states.ToDictionary(static state => state.Key, state => state.Value.GroupBy(habit).MinBy(static moves => moves.Key)?.ToList() ?? []);
        for (var turn = 0; turn < 30; turn++)
            foreach (var (state, moves) in chosen)
                luck[state] = moves.Select(Outcome).DefaultIfEmpty().Average();
        return luck[start];

        double Outcome(Move move)
        {
            if (IsLost(move))
                return 0;

            var (sum, count) = (0.0, 0);
            for (var steps = move.Steps; steps != 0; steps &= steps - 1, count++)
                sum += BitOperations.TrailingZeroCount(steps) is var next && IsCaught(move.Team, next) ? 1 : luck.GetValueOrDefault((move.Team, next));
            return count == 0 ? 1 : sum / count;
        }
    }

    /// <summary>How far a place is from the thief.</summary>
    private int FindWay(int place, int thief)
    {
        var way = 0;
        for (var reached = 1 << thief; (reached & place) == 0; way++)
            reached |= Neighbours(reached);
        return way;
    }

    /// <summary>Where the thief may go: along all shortest ways out, or anywhere if there is none; and how long those are.</summary>
    private (int Steps, int Way) FindSteps(int team, int thief)
    {
        var (open, steps, shortest) = (near[thief] & ~team, 0, int.MaxValue);
        for (var left = open; left != 0; left &= left - 1)
        {
            var (step, way) = (left & -left, 0);
            var reached = step | (1 << thief);
            for (var edge = step; edge != 0 && (edge & exits) == 0 && way <= shortest; way++)
            {
                edge = Neighbours(edge) & ~(team | reached);
                reached |= edge;
                if (edge == 0)
                    way = int.MaxValue - 1;
            }

            if (way < shortest)
                (shortest, steps) = (way, 0);
            if (way == shortest)
                steps |= step;
        }

        return (shortest == int.MaxValue ? open : steps, shortest);
    }

    /// <param name="Team">Where the police are then.</param>
    /// <param name="Steps">Where the thief may go next.</param>
    /// <param name="Way">How far from him the piece that has moved is.</param>
    /// <param name="Out">How far he is from an exit then.</param>
    private readonly record struct Move(int Team, int Steps, int Way, int Out);
}
