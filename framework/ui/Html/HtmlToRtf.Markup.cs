using System.Globalization;
using System.Text.RegularExpressions;
using Engine;

namespace War.Script;

// What tags and characters become.
public sealed partial class HtmlToRtf
{
    private const string UsualFont = "<size=34>";
    private const int UsualSize = 35;

    private static string Convert(List<HtmlItem>? items) => items == null ? "" : string.Concat(items.Select(Convert));

    private static string Convert(HtmlItem item) => item switch
    {
        HtmlTag tag => Convert(tag),
        HtmlContent run => run.content,
        HtmlSymbol symbol => CharacterOf(symbol.symbol),
        _ => Complain("Invalid html style."),
    };

    private static string Convert(HtmlTag tag)
    {
        switch (tag.ident)
        {
            case "font":
                return Wrap(tag, FontStyle);
            case "span":
                return Wrap(tag, SpanStyle);
            case "p":
                return (HasText(tag) ? "\n" : "") + Convert(tag.content);
            case "b" or "strong":
                return $"<b>{Convert(tag.content)}</b>";
            case "i" or "em":
                return $"<i>{Convert(tag.content)}</i>";
            case "br":
                return "\n";
            case "del":
                return "";
            default:
                return Complain($"Invalid html tag : {tag.ident}");
        }
    }

    private static string CharacterOf(string symbol) => symbol switch
    {
        "amp" => "&",
        "lt" => "<",
        "gt" => ">",
        "quot" => "\"",
        "nbsp" or "ensp" or "emsp" => " ",
        _ => Complain("invalid symbol :" + symbol),
    };

    /// <summary>Whether a paragraph has words before the next one begins in it.</summary>
    private static bool HasText(HtmlTag tag)
    {
        foreach (var item in tag.content ?? [])
        {
            if (item is not HtmlTag child)
                return true;
            if (child.ident == "p")
                return false;
            if (HasText(child))
                return true;
        }

        return false;
    }

    /// <summary>Opens the markup of all attributes, and closes it in the opposite order.</summary>
    private static string Wrap(HtmlTag tag, Func<string, string, IEnumerable<string>> styleOf)
    {
        var opened = (tag.attributes ?? []).SelectMany(attribute => styleOf(attribute.Key, attribute.Value)).ToList();
        var closings = opened.AsEnumerable().Reverse().Select(static markup => markup.StartsWith("<color", StringComparison.Ordinal) ? "</color>" : "</size>");
        return string.Concat(opened) + Convert(tag.content) + string.Concat(closings);
    }

    private static IEnumerable<string> FontStyle(string name, string value)
    {
        if (name == "color")
            yield return $"<color={value}>";
        else if (name == "size")
            yield return int.TryParse(value, CultureInfo.InvariantCulture, out var size) ? string.Create(CultureInfo.InvariantCulture, $"<size={((size - 3f) * 2.5f) + 34}>") : UsualFont;
        else
            Complain($"Invalid font attribute : {name}");
    }

    private static IEnumerable<string> SpanStyle(string name, string value)
    {
        if (name != "style")
        {
            Complain("Invalid span attribute : " + name);
            yield break;
        }

        foreach (var entry in value.Split(';'))
        {
            var colon = entry.IndexOf(':');
            if (colon < 0)
                yield break;

            var key = entry[..colon];
            if (key == "font-size")
                yield return $"<size={SizeOf(entry[(colon + 1)..].Trim())}>";
            else if (key == "color")
                yield return $"<color={ColorOf(entry[(colon + 1)..].Trim())}>";
            else
                Complain($"Span style \"{key}\" is not support.");
        }
    }

    private static string SizeOf(string value)
    {
        var unit = value.TrimStart("0123456789".ToCharArray());
        var digits = value[..^unit.Length];
        long? number = int.TryParse(digits, CultureInfo.InvariantCulture, out var read) ? read : null;
        return (value, unit) switch
        {
            ("xx-small", _) => "15",
            ("x-small", _) => "20",
            ("smaller", _) => "25",
            ("small", _) => "30",
            ("medium", _) => "35",
            ("large", _) => "40",
            ("larger", _) => "45",
            ("x-large", _) => "50",
            ("xx-large", _) => "55",
            (_, "") when number != null => $"{(number * 5) + 20}",
            (_, "px") => number != null ? $"{number * 2}" : digits,
            (_, "%") when number != null => $"{number * UsualSize / 100}",
            _ => Complain($"size unit \"{unit}\" is not support.") + UsualSize,
        };
    }

    private static string ColorOf(string value)
    {
        if (value.Length > 3 && value.StartsWith("rgb", StringComparison.Ordinal))
        {
            var parts = RgbPattern().Match(value).Groups.Values.Skip(1).Select(static part => byte.TryParse(part.Value, CultureInfo.InvariantCulture, out var level) ? level : -1).ToList();
            return parts is [>= 0, >= 0, >= 0] ? $"#{parts[0]:x2}{parts[1]:x2}{parts[2]:x2}" : Complain($"color value \"{value}\" syntex error");
        }

        var colon = value.StartsWith('#') ? -1 : value.IndexOf(':');
        if (colon < 0)
            return value;
        return value[..colon].Contains("color", StringComparison.Ordinal) ? value[(colon + 1)..] : Complain($"coloe value \"{value}\" syntex error.");
    }

    [GeneratedRegex(@"^rgb\s*\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*\)")]
    private static partial Regex RgbPattern();

    /// <returns>Nothing, in place of what wasn't understood.</returns>
    private static string Complain(string line)
    {
        Log.Warning(line);
        return "";
    }
}
