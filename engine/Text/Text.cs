using System.Numerics;

namespace Engine;

/// <summary>A text on a canvas.</summary>
public class Text : Graphic, ILayoutElement
{
    private const float LeastScale = 0.05f;

    private readonly TextGenerator generator = new();
    private float? preferredWidth;
    private (float ForWidth, float Height)? preferredHeight;
    private TextSettings settings = new();
    private float pixelsPerUnit = 1;
    private Matrix4x4 lastPose;

    /// <summary>What it says, with markup for colour, size, bold and italic if <see cref="HasMarkup"/> is set.</summary>
    [Stored]
    public string Content
    {
        get;
        set => ChangeLayout(ref field, value ?? "");
    } = "";

    /// <inheritdoc cref="TextSettings.Font"/>
    [Stored]
    public Font? Font
    {
        get => settings.Font;
        set => ChangeLayout(ref settings.Font, value);
    }

    [Stored]
    public int FontSize
    {
        get => settings.Size;
        set => ChangeLayout(ref settings.Size, value);
    }

    [Stored]
    public FontStyle Style
    {
        get => settings.Style;
        set => ChangeLayout(ref settings.Style, value);
    }

    [Stored]
    public TextAlignment Alignment
    {
        get => settings.Alignment;
        set => ChangeLayout(ref settings.Alignment, value);
    }

    /// <inheritdoc cref="TextSettings.LineSpacing"/>
    [Stored]
    public float LineSpacing
    {
        get => settings.LineSpacing;
        set => ChangeLayout(ref settings.LineSpacing, value);
    }

    /// <inheritdoc cref="TextSettings.HasMarkup"/>
    [Stored]
    public bool HasMarkup
    {
        get => settings.HasMarkup;
        set => ChangeLayout(ref settings.HasMarkup, value);
    }

    /// <inheritdoc cref="TextSettings.Wraps"/>
    [Stored]
    public bool Wraps
    {
        get => settings.Wraps;
        set => ChangeLayout(ref settings.Wraps, value);
    }

    /// <inheritdoc cref="TextSettings.CutsOff"/>
    [Stored]
    public bool CutsOff
    {
        get => settings.CutsOff;
        set => ChangeLayout(ref settings.CutsOff, value);
    }

    /// <inheritdoc cref="TextSettings.BestFit"/>
    [Stored]
    public bool BestFit
    {
        get => settings.BestFit;
        set => ChangeLayout(ref settings.BestFit, value);
    }

    [Stored]
    public int LeastSize
    {
        get => settings.LeastSize;
        set => ChangeLayout(ref settings.LeastSize, value);
    }

    [Stored]
    public int LargestSize
    {
        get => settings.LargestSize;
        set => ChangeLayout(ref settings.LargestSize, value);
    }

    public virtual float PreferredWidth => preferredWidth ??= TextGenerator.PreferredWidth(Shown, SettingsFor(Vector2.Zero));

    /// <summary>The height that the text needs at its present width.</summary>
    public virtual float PreferredHeight
    {
        get
        {
            var width = UiRect.Rect.Width;
            if (preferredHeight is not { } known || known.ForWidth != width)
                preferredHeight = known = (width, TextGenerator.PreferredHeight(Shown, SettingsFor(new Vector2(width, 0))));
            return known.Height;
        }
    }

    /// <summary>The text as it is laid out.</summary>
    public TextGenerator Generator
    {
        get
        {
            _ = Shape; // brings it up to date
            return generator;
        }
    }

    /// <summary>The pixels of the screen in one unit of the text.</summary>
    public float PixelsPerUnit
    {
        get
        {
            var canvas = Canvas != null ? Canvas : Object.Find<Canvas>(In.Parents);
            var size = Vector3.TransformNormal(Vector3.UnitY, UiRect.ToWorld).Length();
            return canvas == null ? size : size * canvas.PixelsPerUnitAt(Transform.Position);
        }
    }

    protected override Texture? Texture => TextGenerator.Texture;

    /// <summary>What is laid out: the content, unless a subclass has made something of it.</summary>
    protected virtual string Shown => Content;

    /// <summary>How a generator has to lay out a text to make it look like this one, in a rectangle of that size.</summary>
    public TextSettings SettingsFor(Vector2 extents) => settings with
    {
        Color = Color,
        Extents = extents,
        Pivot = UiRect.Pivot,
        PixelsPerUnit = pixelsPerUnit,
    };

    public Wish WishFor(Axis axis) => new(Preferred: axis == Axis.Horizontal ? PreferredWidth : PreferredHeight);

    protected override void Fill(Shape shape)
    {
        generator.Populate(Shown, SettingsFor(UiRect.Rect.Size));
        generator.AddTo(shape);
    }

    /// <summary>A text at rest stands on whole pixels, and its letters are drawn for exactly its size: so they are sharp.</summary>
    private protected override Matrix4x4 FindPose()
    {
        var pose = UiRect.ToWorld;
        var (isNew, isResting) = (lastPose == default, lastPose == pose);
        lastPose = pose;

        var scale = Math.Max(PixelsPerUnit, LeastScale);
        if (!isNew && !isResting)
            scale = scale / pixelsPerUnit is >= 0.6f and <= 1 ? pixelsPerUnit : TextGenerator.RoundUp(scale);
        if (scale != pixelsPerUnit || generator.IsOutdated)
        {
            pixelsPerUnit = scale;
            SetDirty();
        }

        if (isResting && Canvas != null && Canvas.EventCamera == null)
            pose.Translation = new Vector3(MathF.Round(pose.M41), MathF.Round(pose.M42), pose.M43);
        return pose;
    }

    /// <summary>Makes some of its filled letters fatter, for an outline.</summary>
    internal void Grow(Span<Vertex> corners, float width)
    {
        GlyphPage.Grow(corners, width);
        if (generator.IsOutdated)
            SetDirty();
    }

    private void ChangeLayout<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        preferredWidth = null;
        preferredHeight = null;
        SetDirty();
        if (Object != null)
            UiRect.SetLayoutDirty();
    }
}
