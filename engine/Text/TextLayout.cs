using System.Numerics;

namespace Engine;

/// <summary>A line of a text.</summary>
/// <param name="Start">The place of its first character in the text.</param>
/// <param name="Left">Where it begins, as <paramref name="Top"/> seen from the pivot of the rectangle.</param>
public readonly record struct TextLine(int Start, float Left, float Top, float Width, float Height)
{
    internal int FirstLetter { get; init; }

    internal int NextLetter { get; init; }

    /// <summary>The height on which its letters stand.</summary>
    internal float Baseline { get; init; }
}

/// <summary>Breaks a text into lines. They begin at (0, 0) and go down.</summary>
internal sealed class TextLayout
{
    private const float Tolerance = 0.01f; // so that a text fits into its own width

    private readonly Markup markup = new();
    private bool isWordBroken;

    public List<Letter> Letters { get; } = [];

    public List<TextLine> Lines { get; } = [];

    public Vector2 Size { get; private set; }

    /// <summary>The size that the letters have got, if the text isn't to say otherwise.</summary>
    public int FontSize { get; private set; }

    public void Arrange(string text, in TextSettings settings)
    {
        if (!settings.BestFit)
        {
            Arrange(text, settings, settings.Size);
            return;
        }

        var (fitting, tooLarge) = (Math.Min(settings.LeastSize, settings.LargestSize), settings.LargestSize + 1);
        while (tooLarge - fitting > 1)
        {
            var size = (fitting + tooLarge) / 2;
            Arrange(text, settings, size);
            if (!isWordBroken && Size.X <= settings.Extents.X + Tolerance && Size.Y <= settings.Extents.Y + Tolerance)
                fitting = size;
            else
                tooLarge = size;
        }

        Arrange(text, settings, fitting);
    }

    private void Arrange(string text, in TextSettings settings, int fontSize)
    {
        FontSize = fontSize;
        markup.Read(text, settings, fontSize, Letters);
        Lines.Clear();
        Size = Vector2.Zero;
        isWordBroken = false;

        var limit = settings.Wraps && settings.Extents.X > 0 ? settings.Extents.X + Tolerance : float.MaxValue;
        var first = 0;
        do
        {
            var next = FindEnd(first, limit);
            AddLine(first, next, text.Length, settings);
            first = next;
        }
        while (first < Letters.Count);

        if (Letters.Count > 0 && IsLineEnd(Letters[^1]))
            AddLine(first, first, text.Length, settings);
    }

    private static bool IsLineEnd(in Letter letter) => letter.Character == '\n';

    private int FindEnd(int first, float limit)
    {
        var (width, allowed, inNeed) = (0f, 0, 0);
        for (var i = first; i < Letters.Count; i++)
        {
            if (IsLineEnd(Letters[i]))
                return i + 1;

            var place = i > first ? LineBreaks.Before(Letters, i) : LineBreak.Never;
            if (place == LineBreak.Allowed)
                allowed = i;
            else if (place == LineBreak.InNeed)
                inNeed = i;

            width += Letters[i].Width;
            if (width <= limit || i == first || Letters[i].IsSpace)
                continue;
            if (allowed > 0)
                return allowed;

            isWordBroken = true;
            return inNeed > 0 ? inNeed : i;
        }

        return Letters.Count;
    }

    private void AddLine(int first, int next, int textLength, in TextSettings settings)
    {
        var (width, end, size) = (0f, 0f, first == next ? FontSize : 0f);
        for (var i = first; i < next; i++)
        {
            var letter = Letters[i];
            end += letter.Width;
            size = Math.Max(size, letter.Size);
            if (!letter.IsSpace)
                width = end; // spaces at the end don't count
        }

        var font = settings.Font != null ? settings.Font : Font.Default;
        var top = Lines.Count == 0 ? 0 : Lines[^1].Top - (Lines[^1].Height * settings.LineSpacing);
        var height = font.LineHeight(size);
        Size = new Vector2(Math.Max(Size.X, width), height - top);
        Lines.Add(new TextLine(first < Letters.Count ? Letters[first].Index : textLength, 0, top, width, height)
        {
            FirstLetter = first,
            NextLetter = next,
            Baseline = top - font.Ascent(size),
        });
    }
}
