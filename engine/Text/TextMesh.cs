using System.Numerics;

namespace Engine;

/// <summary>A text in the world, around its object's position.</summary>
public sealed class TextMesh : Renderer
{
    private readonly TextGenerator generator = new();
    private readonly Shape shape = new();

    [Stored]
    public string Content { get; set => field = value ?? ""; } = ""; // scripts may forget a text

    /// <inheritdoc cref="TextSettings.Font"/>
    public Font? Font;

    public int FontSize = 28;

    /// <summary>The font size at which letters are one unit high, as with sprites.</summary>
    public float PixelsPerUnit = 100;

    public FontStyle Style;
    public Color Color = Color.White;

    /// <summary>On which side of it the position lies: <see cref="TextAlignment.UpperLeft"/> puts the text to its lower right.</summary>
    public TextAlignment Alignment = TextAlignment.MiddleCenter;

    /// <inheritdoc cref="TextSettings.LineSpacing"/>
    public float LineSpacing = 1;

    /// <inheritdoc cref="TextSettings.HasMarkup"/>
    public bool HasMarkup = true;

    public override Box Bounds
    {
        get
        {
            Refill();
            if (shape.Corners.Count == 0)
                return Box.Empty;

            var box = Box.Empty;
            foreach (var corner in shape.Corners)
                box = box.With(corner.Position);
            return box.Moved(Pose);
        }
    }

    private Matrix4x4 Pose => Matrix4x4.CreateScale(1 / PixelsPerUnit) * Transform.ToWorld;

    protected internal override void Draw(DrawList list)
    {
        Refill();
        list.Add(shape, TextGenerator.Texture, Material, Pose, Color.White);
    }

    private void Refill()
    {
        var isNew = generator.Populate(Content, new TextSettings
        {
            Font = Font,
            Size = FontSize,
            Style = Style,
            Color = Color,
            Alignment = Alignment,
            LineSpacing = LineSpacing,
            HasMarkup = HasMarkup,
            Wraps = false,
            PixelsPerUnit = FindScale(),
        });
        if (!isNew)
            return;

        shape.Clear();
        generator.AddTo(shape);
    }

    /// <summary>The pixels that a unit of the font takes on the screen, about.</summary>
    private float FindScale()
    {
        var camera = Camera.Main;
        if (camera == null)
            return 1;

        var size = Vector3.TransformNormal(Vector3.UnitY, Pose).Length();
        var seen = size * Screen.Height / camera.HeightAt(Math.Max(camera.DistanceTo(Transform.Position), camera.NearPlane));
        return TextGenerator.RoundUp(seen);
    }
}
