using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>A text that ends in three dots where its rectangle ends.</summary>
public class UIText : Text
{
    private const string Dots = "...";

    /// <summary>Whether it does so.</summary>
    [Stored]
    public bool ellipsis
    {
        get;
        set => Change(ref field, value);
    }

    [NotStored]
    public TextGenerator? textGenerator;

    [NotStored]
    public TextSettings textSettings;

    /// <summary>Has the dots look like the text.</summary>
    public void RefreshUnderLineSetting()
    {
        textGenerator ??= new TextGenerator();
        textSettings = SettingsFor(UiRect.Rect.Size) with { Alignment = TextAlignment.UpperLeft, Wraps = false, BestFit = false };
    }

    /// <summary>Adds letters as quads. The generator's last four corners belong to none.</summary>
    public void PopulateMesh(ListView<Vertex> vertices, Shape toFill, Vector3 offset)
    {
        for (var i = 0; i + 8 <= vertices.Count; i += 4)
        {
            var first = toFill.Corners.Count;
            for (var corner = i; corner < i + 4; corner++)
                toFill.Corners.Add(vertices[corner] with { Position = vertices[corner].Position + offset });
            toFill.AddQuad(first);
        }
    }

    protected override void OnEnable() => RefreshUnderLineSetting();

    protected override void Fill(Shape shape)
    {
        base.Fill(shape);
        if (ellipsis && FindCut() is >= 0 and var cut)
            EndAt(cut, shape);
    }

    /// <summary>The last character that fits, if something behind it doesn't; else -1.</summary>
    private int FindCut()
    {
        var rect = UiRect.Rect;
        var (characters, lines) = (Generator.Characters, Generator.Lines);
        var isAllShown = characters.Count > Shown.Length;
        for (var i = Math.Min(characters.Count, Shown.Length) - 1; i >= 0; i--)
        {
            var character = characters[i];
            if (character.Width <= 0 || char.IsWhiteSpace(Shown[i]))
                continue;

            var line = lines[character.Line];
            if (character.Left >= rect.X - 0.5f && character.Left + character.Width <= rect.Max.X + 0.5f && line.Top - line.Height >= rect.Y - 0.5f)
                return isAllShown ? -1 : i;
            isAllShown = false;
        }

        return isAllShown ? -1 : 0;
    }

    private void EndAt(int cut, Shape shape)
    {
        var kept = HasMarkup ? TextGenerator.CountQuads(Shown.AsSpan(0, cut)) : Shown.Take(cut).Count(static letter => !char.IsWhiteSpace(letter));
        shape.Corners.RemoveRange(4 * kept, shape.Corners.Count - (4 * kept));
        shape.Triangles.RemoveRange(6 * kept, shape.Triangles.Count - (6 * kept));
        if (Generator.Characters.Count == 0)
            return;

        RefreshUnderLineSetting();
        textGenerator!.Populate(Dots, textSettings with { Size = Generator.FontSize });
        var (character, start) = (Generator.Characters[cut], textGenerator.Characters[0]);
        var way = new Vector3(character.Left - start.Left, Generator.Lines[character.Line].Top - textGenerator.Lines[0].Top, 0);
        PopulateMesh(textGenerator.Vertices, shape, way);
    }
}
