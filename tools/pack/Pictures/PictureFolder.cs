namespace Pack.Pictures;

/// <summary>Draws the SVG files of a folder. Most of them share an atlas, so that they can be drawn at once.</summary>
internal static class PictureFolder
{
    // Larger pictures gain nothing from company, and what repeats needs edges of its own.
    private const int LargestInAtlas = 512;

    public static void Convert(Job job)
    {
        var sprites = new List<DrawnSprite>();
        Parallel.ForEach(job.Sources, source => job.Try(source, () =>
        {
            foreach (var (path, drawing) in Variants(job, source))
            {
                var sprite = new DrawnSprite(path, drawing, drawing.Draw());
                lock (sprites)
                    sprites.Add(sprite);
            }
        }));

        var together = sprites.Where(IsForAtlas).OrderBy(sprite => sprite.Path, StringComparer.Ordinal).ToList();
        Parallel.ForEach(sprites.Except(together), sprite => sprite.WriteAlone(job));
        Atlas.Write(job, job.Folder, together);
    }

    private static bool IsForAtlas(DrawnSprite sprite) =>
        !sprite.Drawing.Repeats && Math.Max(sprite.Pixels.Width, sprite.Pixels.Height) <= LargestInAtlas;

    /// <summary>The drawing as it is, and in each further hue that it asks for. Its own hue is the last word of its name.</summary>
    private static IEnumerable<(string Path, SvgDrawing Drawing)> Variants(Job job, string source)
    {
        var path = Path.ChangeExtension(source, null);
        var drawing = SvgDrawing.Read(job, source);
        yield return (path, drawing);
        if (drawing.Hues.Length == 0)
            yield break;

        var palette = new Palette(job);
        var own = path[(path.LastIndexOf('-') + 1)..];
        foreach (var hue in drawing.Hues)
            yield return (path[..^own.Length] + hue, drawing.In(palette, new Dictionary<string, string> { [own] = hue }));
    }
}
