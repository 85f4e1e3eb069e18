using System.Numerics;

namespace BubbleShooterEnter;

/// <summary>The way of a bubble to where it sticks. The aiming line shows it, and the bubble flies along it.</summary>
public sealed class Flight
{
    public const float Widest = 75; // degrees to each side

    private const float Touching = 0.66f; // less than a bubble's width, so that it slips through narrow gaps

    /// <summary>From the mouth over each place where it bounces off the glass to where it touches something.</summary>
    public List<Vector2> Corners { get; } = [];

    /// <summary>The cell in which it sticks.</summary>
    public int Goal { get; private set; }

    /// <param name="angle">In degrees from straight up to the right.</param>
    public void Aim(Board board, Vector2 mouth, float angle)
    {
        var (sin, cos) = MathF.SinCos(Math.Clamp(angle, -Widest, Widest) * MathF.PI / 180);
        var (place, way) = (mouth, new Vector2(sin, cos));
        Corners.Clear();
        Corners.Add(place);
        while (true)
        {
            var toGlass = way.X == 0 ? float.PositiveInfinity : (MathF.CopySign(Board.Side, way.X) - place.X) / way.X;
            var toGoal = MathF.Min((Board.Top - place.Y) / way.Y, FindTouch(board, place, way));
            place += way * MathF.Min(toGlass, toGoal);
            Corners.Add(place);
            if (toGoal <= toGlass)
                break;

            way.X = -way.X;
        }

        Goal = board.FindFree(place);
    }

    /// <summary>How far it flies until it comes close enough to another bubble.</summary>
    private static float FindTouch(Board board, Vector2 place, Vector2 way)
    {
        var nearest = float.PositiveInfinity;
        for (var cell = 0; cell < Board.CellCount; cell++)
        {
            if (board[cell] == Board.Nothing)
                continue;

            var to = Board.PlaceOf(cell) - place;
            var along = Vector2.Dot(to, way);
            var aside = to.LengthSquared() - (along * along);
            if (along > 0 && aside < Touching * Touching)
                nearest = MathF.Min(nearest, MathF.Max(0, along - MathF.Sqrt((Touching * Touching) - aside)));
        }

        return nearest;
    }
}
