using SkiaSharp;

namespace Pack.Pictures;

/// <summary>Shows all SVG files of a folder on one picture, on a dark and a light ground, large and at 48 pixels.</summary>
internal static class Sheet
{
    private const int Columns = 8;
    private const int CellWidth = 200;
    private const int CellHeight = 264;
    private const int Small = 48;

    public static void Save(string file, string folder)
    {
        var folders = new Folders(".", [folder]);
        var sources = folders.Files.Where(path => path.EndsWith(".svg")).Order(StringComparer.Ordinal).ToList();
        var drawings = sources.ConvertAll(path => SvgDrawing.Read(new Job(path, [path], _ => { }, folders), path));
        var rows = (drawings.Count + Columns - 1) / Columns;
        var sheet = Pixels.Draw(Columns * CellWidth, 2 * rows * CellHeight, canvas =>
        {
            Draw(canvas, drawings, rows, SKColor.Parse("#1A2048"));
            canvas.Translate(0, rows * CellHeight);
            Draw(canvas, drawings, rows, SKColor.Parse("#FFF8EA"));
        });

        File.WriteAllBytes(file, sheet.ToPng());
        foreach (var row in sources.Chunk(Columns))
            Console.WriteLine(string.Join("  ", row));
    }

    private static void Draw(SKCanvas canvas, List<SvgDrawing> drawings, int rows, SKColor ground)
    {
        using var paint = new SKPaint { Color = ground };
        canvas.DrawRect(0, 0, Columns * CellWidth, rows * CellHeight, paint);
        for (var i = 0; i < drawings.Count; i++)
        {
            var (x, y) = (i % Columns * CellWidth, i / Columns * CellHeight);
            Draw(canvas, drawings[i], x + 12, y + 12, CellWidth - 24);
            Draw(canvas, drawings[i], x + 12, y + CellWidth, Small);
        }
    }

    /// <summary>Fits a drawing into a square, but makes none larger than it is.</summary>
    private static void Draw(SKCanvas canvas, SvgDrawing drawing, int x, int y, int size)
    {
        using var picture = SKImage.FromEncodedData(drawing.Draw().ToPng());
        var scale = MathF.Min(1, size / (float)Math.Max(drawing.Width, drawing.Height));
        var place = SKRect.Create(x, y, drawing.Width * scale, drawing.Height * scale);
        canvas.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
