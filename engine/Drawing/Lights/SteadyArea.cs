namespace Engine;

/// <summary>
/// The area that a map shows of the world. It changes seldom, and its pixels stay where they are when it moves, so that
/// what is read from the map doesn't tremble.
/// </summary>
internal struct SteadyArea
{
    private const float MostRoom = 1.7f; // times what is needed

    private Rect area;

    /// <summary>An area with some room around what is needed.</summary>
    public Rect Around(Rect needed)
    {
        var holdsAll = area.X <= needed.X && area.Y <= needed.Y && area.Max.X >= needed.Max.X && area.Max.Y >= needed.Max.Y;
        if (holdsAll && area.Width < needed.Width * MostRoom && area.Height < needed.Height * MostRoom)
            return area;

        var ((left, width), (low, height)) = (Choose(needed.X, needed.Width), Choose(needed.Y, needed.Height));
        return area = new Rect(left, low, width, height);
    }

    /// <summary>Lengths have few values, and starts lie between pixels.</summary>
    private static (float Start, float Length) Choose(float start, float length)
    {
        var grade = MathF.Pow(2, MathF.Floor(MathF.Log2(length))) / 8;
        var chosen = MathF.Ceiling(length * 1.2f / grade) * grade;
        var step = chosen / 16;
        return (MathF.Floor((start - ((chosen - length) / 2)) / step) * step, chosen);
    }
}
