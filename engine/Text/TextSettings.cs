using System.Numerics;

namespace Engine;

/// <summary>Where the lines of a text stand in its rectangle.</summary>
public enum TextAlignment
{
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}

/// <summary>How a <see cref="TextGenerator"/> lays out a text.</summary>
public record struct TextSettings()
{
    /// <summary>Null for the fonts of the computer.</summary>
    public Font? Font = null;

    public int Size = 28;
    public FontStyle Style = FontStyle.Normal;
    public Color Color = Color.White;
    public TextAlignment Alignment = TextAlignment.UpperLeft;

    /// <summary>The distance between lines, as a multiple of the font's own.</summary>
    public float LineSpacing = 1;

    /// <summary>Whether tags between angle brackets set colour, size and style.</summary>
    public bool HasMarkup = true;

    /// <summary>Whether lines are broken where the rectangle ends; otherwise they run on.</summary>
    public bool Wraps = true;

    /// <summary>Whether lines below the rectangle are left out.</summary>
    public bool CutsOff = false;

    /// <summary>Whether the text takes the largest size at which it fits, between the two below.</summary>
    public bool BestFit = false;

    public int LeastSize = 10;
    public int LargestSize = 40;

    /// <summary>The size of the rectangle.</summary>
    public Vector2 Extents = Vector2.Zero;

    /// <summary>The point, in fractions of the rectangle, from which positions count.</summary>
    public Vector2 Pivot = Vector2.Zero;

    /// <summary>The pixels of the screen in one unit: letters are drawn for it.</summary>
    public float PixelsPerUnit = 1;
}
