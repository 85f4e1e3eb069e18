using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>
/// Turns rich text into letters, and the markup in it into their styles: <c>color=red</c>, <c>color=#rrggbb</c>, <c>size=40</c>,
/// <c>b</c>, <c>i</c>, each between angle brackets and ended by its name after a slash, and <c>quad size=40 width=1.5</c>,
/// an empty place in the line. Other tags are shown as they are.
/// </summary>
internal sealed class Markup
{
    private readonly Stack<uint> openColors = new();
    private readonly Stack<float> openSizes = new();
    private List<Letter> letters = [];
    private Font font = Font.Default;
    private TextSettings settings;
    private int bold;
    private int italic;
    private bool hasThai;

    private FontStyle Style => settings.Style | (bold > 0 ? FontStyle.Bold : 0) | (italic > 0 ? FontStyle.Italic : 0);

    public void Read(string text, in TextSettings settings, float size, List<Letter> letters)
    {
        (this.settings, this.letters, bold, italic, hasThai) = (settings, letters, 0, 0, false);
        font = settings.Font != null ? settings.Font : Font.Default;
        letters.Clear();
        openColors.Clear();
        openColors.Push(settings.Color.ToBytes());
        openSizes.Clear();
        openSizes.Push(size);

        for (var i = 0; i < text.Length;)
        {
            var tag = settings.HasMarkup ? TagAt(text.AsSpan(i)) : default;
            if (!tag.IsEmpty && TryTake(tag, i))
                i += tag.Length + 2;
            else
                i += Add(text, i);
        }

        if (hasThai)
            ThaiMarks.Place(letters);
    }

    /// <summary>How many letters and quads of a text are seen, and get corners.</summary>
    public static int CountVisible(ReadOnlySpan<char> text)
    {
        var count = 0;
        while (!text.IsEmpty)
        {
            var tag = TagAt(text);
            var isQuad = IsQuad(tag);
            if (isQuad || IsStyle(tag))
            {
                count += isQuad ? 1 : 0;
                text = text[(tag.Length + 2)..];
                continue;
            }

            Rune.DecodeFromUtf16(text, out var character, out var length);
            count += Letter.IsSpaceCharacter(character.Value) ? 0 : 1;
            text = text[length..];
        }

        return count;
    }

    /// <summary>What stands between the angle brackets with which a text begins; empty if it doesn't.</summary>
    private static ReadOnlySpan<char> TagAt(ReadOnlySpan<char> text)
    {
        if (text[0] != '<')
            return default;

        var end = text[1..].IndexOfAny('<', '>');
        return end > 0 && text[end + 1] == '>' ? text.Slice(1, end) : default;
    }

    private static ReadOnlySpan<char> NameOf(ReadOnlySpan<char> tag) => tag.IndexOf('=') is var equals and >= 0 ? tag[..equals] : tag;

    private static bool IsStyle(ReadOnlySpan<char> tag) => NameOf(tag) is "b" or "/b" or "i" or "/i" or "color" or "/color" or "size" or "/size";

    private static bool IsQuad(ReadOnlySpan<char> tag) => tag.StartsWith("quad") && (tag.Length == 4 || tag[4] is ' ' or '/');

    /// <returns>The places that the character takes in the text.</returns>
    private int Add(string text, int index)
    {
        if (!Rune.TryGetRuneAt(text, index, out var character))
            character = Rune.ReplacementChar;

        hasThai |= character.Value is >= 0x0E01 and <= 0x0E5B;
        var size = openSizes.Peek();
        var isInvisible = character.Value is < ' ' or 0x7F or Letter.ZeroWidthSpace or 0x200C or 0x200D or 0xFEFF or (>= 0xFE00 and <= 0xFE0F);
        var glyph = isInvisible ? default : font.Find(character.Value);
        var width = character.Value == '\t' ? 4 * font.WidthOf(' ', size) : glyph.Width * size;
        letters.Add(new Letter(index, character.Value, glyph, size, Style, openColors.Peek(), width));
        return character.Utf16SequenceLength;
    }

    private bool TryTake(ReadOnlySpan<char> tag, int index)
    {
        var equals = tag.IndexOf('=');
        var value = equals < 0 ? default : tag[(equals + 1)..].Trim().Trim('"');
        switch (NameOf(tag))
        {
            case "b":
                bold++;
                return true;
            case "/b":
                bold = Math.Max(0, bold - 1);
                return true;
            case "i":
                italic++;
                return true;
            case "/i":
                italic = Math.Max(0, italic - 1);
                return true;
            case "color":
                openColors.Push(ReadColor(value));
                return true;
            case "/color":
                Close(openColors);
                return true;
            case "size":
                openSizes.Push(ReadNumber(value, openSizes.Peek()));
                return true;
            case "/size":
                Close(openSizes);
                return true;
            default:
                return TryTakeQuad(tag, index);
        }
    }

    private static void Close<T>(Stack<T> open)
    {
        if (open.Count > 1)
            open.Pop();
    }

    private bool TryTakeQuad(ReadOnlySpan<char> tag, int index)
    {
        if (!IsQuad(tag))
            return false;

        var size = ReadNumber(FindValue(tag, " size="), openSizes.Peek());
        var width = ReadNumber(FindValue(tag, " width="), 1) * size;
        letters.Add(new Letter(index, 0xFFFC, default, size, Style, openColors.Peek(), width, IsQuad: true));
        return true;
    }

    private static ReadOnlySpan<char> FindValue(ReadOnlySpan<char> tag, string name)
    {
        var start = tag.IndexOf(name);
        if (start < 0)
            return default;

        var value = tag[(start + name.Length)..];
        var end = value.IndexOfAny(' ', '/');
        return (end < 0 ? value : value[..end]).Trim('"');
    }

    private static float ReadNumber(ReadOnlySpan<char> text, float otherwise)
    {
        var isPercent = text.EndsWith("%");
        if (!float.TryParse(text.TrimEnd('%'), CultureInfo.InvariantCulture, out var number) || number is not (>= 0 and <= 10_000))
            return otherwise;
        return isPercent ? otherwise * number / 100 : number;
    }

    /// <summary>What is named there, as opaque as the whole text; an unknown one changes nothing.</summary>
    private uint ReadColor(ReadOnlySpan<char> name) =>
        Color.TryParseHtml(name.ToString(), out var color) ? (color with { A = color.A * settings.Color.A }).ToBytes() : openColors.Peek();
}
