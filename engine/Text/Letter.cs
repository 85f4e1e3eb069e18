namespace Engine;

/// <summary>A character to be laid out, with the style that the markup gives it.</summary>
/// <param name="Index">Its place in the text.</param>
/// <param name="Width">How far the next letter is from this one.</param>
/// <param name="IsQuad">Whether it is an empty space of its own width, for something else to be put there.</param>
internal readonly record struct Letter(int Index, int Character, FontGlyph Glyph, float Size, FontStyle Style, uint Color, float Width, bool IsQuad = false)
{
    public const int ZeroWidthSpace = 0x200B;

    public bool IsSpace => IsSpaceCharacter(Character) && !IsQuad;

    public static bool IsSpaceCharacter(int character) => character is ' ' or '\t' or '\r' or '\n';
}
