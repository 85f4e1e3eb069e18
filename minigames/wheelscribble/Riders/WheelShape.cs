using System.Numerics;

namespace WheelScribble;

/// <summary>What a drawn line is good for as a wheel. Lines are measured in units of the slate.</summary>
public static class WheelShape
{
    /// <summary>So many units of the slate are one of the world.</summary>
    public const float Scale = 384;

    private const float RatingScale = 3.84f; // the limits below were found for smaller numbers

    /// <summary>Puts the axle into the middle of a line: of its weight if it has many pieces, else of its outline.</summary>
    public static void Centre(List<Vector2> line)
    {
        const int many = 16;
        var middle = Vector2.Zero;
        if (line.Count > many)
        {
            for (var i = 1; i < line.Count; i++)
                middle += (line[i - 1] + line[i]) / 2 / (line.Count - 1);
        }
        else if (line.Count > 0)
        {
            var (least, most) = (line[0], line[0]);
            foreach (var point in line)
                (least, most) = (Vector2.Min(least, point), Vector2.Max(most, point));
            middle = (least + most) / 2;
        }

        for (var i = 0; i < line.Count; i++)
            line[i] -= middle;
    }

    /// <summary>
    /// The speed class of a centred line, from 0 up. Round ones have the lowest and need none on land, where they roll; what
    /// paddles, claws and climbs has a high one.
    /// </summary>
    public static int CheckShape(IReadOnlyList<Vector2> line)
    {
        if (line.Count < 2)
            return 0;

        var left = new Extreme(line, static point => -point.X);
        var right = new Extreme(line, static point => point.X);
        var low = new Extreme(line, static point => -point.Y);
        var high = new Extreme(line, static point => point.Y);
        var rating = RateOutline(line, left, right, low, high);
        rating += (Vector2.Distance(line[0], line[^1]) / 10) switch { <= 15 => -1, <= 40 => 1, >= 65 => 2, _ => 0 };
        return Math.Max(0, rating + (right.Piece != high.Piece ? 1 : 0));
    }

    /// <summary>Finds the pieces that can touch the ground, counted from 0: seen from the axle, nothing lies behind them.</summary>
    public static void FindOutline(IReadOnlyList<Vector2> line, List<int> found)
    {
        found.Clear();
        for (var i = 1; i < line.Count; i++)
        {
            if (!IsHidden(line, line[i - 1]) || !IsHidden(line, (line[i - 1] + line[i]) / 2) || !IsHidden(line, line[i]))
                found.Add(i - 1);
        }
    }

    private static bool IsHidden(IReadOnlyList<Vector2> line, Vector2 point)
    {
        var distance = point.Length();
        if (distance == 0)
            return true;

        for (var i = 1; i < line.Count; i++)
        {
            if (Meet(point / distance, line[i - 1], line[i]) > distance * 1.02f)
                return true;
        }

        return false;
    }

    private static int RateOutline(IReadOnlyList<Vector2> line, Extreme left, Extreme right, Extreme low, Extreme high)
    {
        var (width, height) = (right.Place.X - left.Place.X, high.Place.Y - low.Place.Y);
        if (width / 2 <= 25 && height / 2 <= 20)
            return 1;

        if (new Extreme(line, static point => -point.Length()).Place.Length() < 20)
            return width >= 140 ? 7 : width >= 70 ? 6 : height >= 90 ? 5 : 4;

        const float tolerance = 5;
        var beside = new Extreme(line, static point => -MathF.Abs(point.X)).Place.Length(); // above or below the axle
        var before = new Extreme(line, static point => -MathF.Abs(point.Y)).Place.Length();
        var isRound = MathF.Abs(beside - ((high.Place.Length() + low.Place.Length()) / 2)) <= tolerance
            && MathF.Abs(before - ((right.Place.Length() + left.Place.Length()) / 2)) <= tolerance;
        if (isRound)
            return 1;
        if (width >= 150)
            return height <= 60 ? 6 : 5;
        if (width >= 100 && height > 60)
            return 4;
        return width >= 50 && height > 50 ? 3 : 2;
    }

    /// <returns>How far along the ray it meets the piece, or null.</returns>
    private static float? Meet(Vector2 ray, Vector2 from, Vector2 to)
    {
        var (a, b) = (Cross(ray, from), Cross(ray, to));
        if (a * b > 0 || a == b)
            return null;

        var distance = Vector2.Dot(ray, Vector2.Lerp(from, to, a / (a - b)));
        return distance > 0 ? distance : null;
    }

    private static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);

    /// <summary>The piece whose middle has the most of something.</summary>
    private readonly struct Extreme
    {
        public readonly int Piece = -1;
        public readonly Vector2 Place;

        public Extreme(IReadOnlyList<Vector2> line, Func<Vector2, float> measure)
        {
            var most = float.NegativeInfinity;
            for (var i = 1; i < line.Count; i++)
            {
                var middle = (line[i - 1] + line[i]) / 2 / RatingScale;
                if (measure(middle) <= most)
                    continue;

                (Piece, Place, most) = (i, middle, measure(middle));
            }
        }
    }
}
