using System.Globalization;

namespace War.UI.InlineSprites;

/// <summary>What stands in <c>[number&amp;name:value]</c>. The colon belongs to the value.</summary>
internal readonly ref struct InlineTag
{
    public int Number { get; private init; }

    public ReadOnlySpan<char> Name { get; private init; }

    public ReadOnlySpan<char> Value { get; private init; }

    /// <returns>False if nobody could mean that number.</returns>
    public static bool TryRead(ReadOnlySpan<char> match, out InlineTag tag)
    {
        tag = default;
        var separator = match.IndexOf('&');
        var digits = match[1..separator];
        var number = 0;
        if (digits is not ("" or "-") && (!int.TryParse(digits, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number) || number == int.MinValue))
            return false;

        // Both have a character at least, so a colon at either end belongs to the name.
        var rest = match[(separator + 1)..^1];
        var colon = rest[1..].IndexOf(':') + 1;
        if (colon == 0 || colon == rest.Length - 1)
            colon = rest.Length;
        tag = new InlineTag { Number = number, Name = rest[..colon], Value = rest[colon..] };
        return true;
    }
}
