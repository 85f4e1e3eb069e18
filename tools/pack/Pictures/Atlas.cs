namespace Pack.Pictures;

/// <summary>Puts many pictures onto few: row by row, the highest first.</summary>
internal static class Atlas
{
    private const int LargestSide = 2048;

    // The outermost pixels are repeated round each picture, so that it takes on no colour from its neighbours.
    private const int Rim = 2;

    public static void Write(Job job, string folder, List<DrawnSprite> sprites)
    {
        var waiting = new Queue<DrawnSprite>(sprites.OrderByDescending(sprite => sprite.Pixels.Height));
        for (var number = 1; waiting.Count > 0; number++)
            WriteSheet(job, Path.Combine(folder, number > 1 ? $"atlas-{number}.png" : "atlas.png").Replace('\\', '/'), waiting);
    }

    /// <summary>Takes as many of the waiting as have room.</summary>
    private static void WriteSheet(Job job, string file, Queue<DrawnSprite> waiting)
    {
        var width = WidthFor(waiting);
        var places = new List<(DrawnSprite Sprite, int X, int Y)>();
        var (x, y, rowHeight) = (0, 0, 0);
        while (waiting.TryPeek(out var sprite))
        {
            var (spriteWidth, spriteHeight) = (sprite.Pixels.Width + (2 * Rim), sprite.Pixels.Height + (2 * Rim));
            if (x + spriteWidth > width)
                (x, y, rowHeight) = (0, y + rowHeight, 0);
            if (y + spriteHeight > LargestSide)
                break;

            places.Add((waiting.Dequeue(), x + Rim, y + Rim));
            x += spriteWidth;
            rowHeight = Math.Max(rowHeight, spriteHeight);
        }

        var sheet = new Pixels(width, y + rowHeight);
        foreach (var (sprite, left, top) in places)
        {
            sheet.Paste(sprite.Pixels, left, top, Rim);
            sprite.Write(job, file, left, sheet.Height - top - sprite.Pixels.Height);
        }

        job.Write(file, sheet.ToPng());
    }

    /// <summary>About as wide as all of them will be high.</summary>
    private static int WidthFor(IReadOnlyCollection<DrawnSprite> sprites)
    {
        var area = sprites.Sum(sprite => (sprite.Pixels.Width + (2.0 * Rim)) * (sprite.Pixels.Height + (2 * Rim)));
        var widest = sprites.Max(sprite => sprite.Pixels.Width) + (2 * Rim);
        return Math.Clamp((int)Math.Sqrt(area * 1.05), widest, LargestSide);
    }
}
