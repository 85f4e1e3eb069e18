using System.Numerics;
using BubbleShooterEnter;

namespace MiniGames.Tests.BubbleShooter;

/// <summary>Finds shots that win a level, by trying them on copies of it.</summary>
internal static class Solver
{
    private const int Kept = 30; // of the boards after each shot
    private const float Step = 0.5f;
    private const float Surest = 3; // degrees; a wider gap is no easier to hit

    /// <returns>The angles of the shots, or null.</returns>
    public static List<float>? Solve(LevelMap level, Vector2 mouth)
    {
        var boards = new List<Try> { new(level, []) };
        while (boards.Count > 0)
        {
            var next = new List<Try>();
            foreach (var board in boards)
                foreach (var angle in FindShots(board.Map.Board, mouth))
                {
                    var after = Shoot(board, mouth, angle);
                    if (after.Map.Board.Guests == 0)
                        return after.Angles;
                    if (after.Map.Shots > 0)
                        next.Add(after);
                }

            boards = [.. next.DistinctBy(board => string.Concat(Cells(board.Map.Board))).OrderBy(board => Rate(board.Map)).Take(Kept)];
        }

        return null;
    }

    private static IEnumerable<char> Cells(Board board) => Enumerable.Range(0, Board.CellCount).Select(cell => board[cell]);

    private static Try Shoot(Try before, Vector2 mouth, float angle)
    {
        var map = new LevelMap(before.Map);
        var flight = new Flight();
        flight.Aim(map.Board, mouth, angle);
        map.Board.Land(flight.Goal, map.Spit(), new Outcome());
        return new Try(map, [.. before.Angles, angle]);
    }

    /// <summary>For each cell that can be hit, the middle of the widest angle that leads there.</summary>
    private static IEnumerable<float> FindShots(Board board, Vector2 mouth)
    {
        var best = new Dictionary<int, (float Width, float Middle)>();
        var flight = new Flight();
        var (goal, start) = (-1, 0f);
        for (var angle = -Flight.Widest; angle <= Flight.Widest + Step; angle += Step)
        {
            flight.Aim(board, mouth, angle);
            if (flight.Goal == goal && angle < Flight.Widest)
                continue;

            var width = MathF.Min(angle - Step - start, Surest);
            if (goal >= 0 && width >= Step && (!best.TryGetValue(goal, out var known) || width > known.Width))
                best[goal] = (width, (start + angle - Step) / 2);
            (goal, start) = (flight.Goal, angle);
        }

        return best.Values.Select(shot => shot.Middle);
    }

    /// <summary>The lower, the nearer to a win: guests count most, then what hangs there, less for what has its colour beside it.</summary>
    private static float Rate(LevelMap map)
    {
        var board = map.Board;
        var rate = board.Guests * 12f;
        for (var cell = 0; cell < Board.CellCount; cell++)
            if (board[cell] != Board.Nothing)
                rate += HasPartner(board, cell) ? 0.6f : 1;
        return rate;
    }

    private static bool HasPartner(Board board, int cell)
    {
        var color = Board.ColorOf(board[cell]);
        if (color == Board.Nothing)
            return false;

        for (var other = 0; other < Board.CellCount; other++)
            if (other != cell && Board.ColorOf(board[other]) == color && Vector2.Distance(Board.PlaceOf(cell), Board.PlaceOf(other)) < 0.9f)
                return true;
        return false;
    }

    private sealed record Try(LevelMap Map, List<float> Angles);
}
