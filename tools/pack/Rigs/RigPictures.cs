using Pack.Pictures;

namespace Pack.Rigs;

/// <summary>The pictures of a rig in one colouring. Those that it changes are drawn anew, onto an atlas of their own.</summary>
/// <param name="path">Where they go.</param>
/// <param name="changes">Hues and pictures, each with what takes its place.</param>
internal sealed class RigPictures(Job job, string path, Dictionary<string, string> changes)
{
    /// <summary>A rig's unit is a pixel of its pictures.</summary>
    public const float UnitsInWorldUnit = 100;

    private readonly Palette palette = new(job);
    private readonly Dictionary<string, string> sprites = [];
    private readonly List<DrawnSprite> drawn = [];

    /// <summary>The path of a picture's sprite. An empty name stands for none.</summary>
    public string? SpriteOf(string? picture)
    {
        if (string.IsNullOrEmpty(picture))
            return null;

        var name = changes.GetValueOrDefault(picture, picture);
        return sprites.TryGetValue(name, out var sprite) ? sprite : sprites[name] = Find(name);
    }

    public void Write() => Atlas.Write(job, path, drawn);

    private string Find(string name)
    {
        // Names may lead to other folders, as in "../figures/peg/hand".
        var file = Path.GetRelativePath(".", Path.Combine(job.Folder, name)).Replace('\\', '/');
        var drawing = SvgDrawing.Read(job, file + ".svg");
        var hues = changes.Where(change => palette.IsHue(change.Key)).ToDictionary();
        var coloured = drawing.In(palette, hues);
        if (coloured.Text == drawing.Text)
            return file + ".sprite";

        var sprite = new DrawnSprite($"{path}/{name.Replace("../", "").Replace('/', '-')}", coloured, coloured.Draw());
        drawn.Add(sprite);
        return sprite.Path + ".sprite";
    }
}
