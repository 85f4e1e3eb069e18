using Engine;

namespace War.Script;

public enum eHtmlTag
{
    HTML_ERROR = -1,
    HTML_COMMENT = 0, // also the end of the text
    HTML_IDENT = 1,
    HTML_STRING = 2,
    HTML_TAG = 3,
    HTML_SYMBOL = 4,
    HTML_CONTENT = 5,
}

/// <summary>
/// Turns a little HTML, as in notices and mails, into the markup of texts. Spaces count only at the beginning of a run;
/// others are written <c>&amp;nbsp;</c>. Each tag has to be ended, <c>&lt;br/&gt;</c> too.
/// </summary>
public sealed partial class HtmlToRtf
{
    private const int DeepestTag = 200;

    private string? error;
    private int depth;

    /// <summary>What errors name as their file.</summary>
    public string mFilePath = "input";

    public string mContent = "";
    public int mPos;

    /// <summary>The place that errors tell, from 1.</summary>
    public int mLineNo = 1;
    public int mLinePos = 1;

    public string? mLexText;

    /// <summary>The last character, or 255 after an error.</summary>
    public char mCurrent;

    private HtmlToRtf()
    {
    }

    public static HtmlToRtf Instance => Statics<HtmlToRtf>.Now;

    /// <summary>Throws if the text has an error, and says where.</summary>
    public string to_richtext(string html) => parse(html) is { } body ? Convert(body.content) : throw new FormatException(error);

    /// <returns>Null if the text has an error, which is logged.</returns>
    public HtmlBody? parse(string body)
    {
        (mContent, mPos, mLexText, mLineNo, mLinePos, mCurrent) = (body ?? "", 0, null, 1, 1, '\0');
        (error, depth) = (null, 0);

        var result = new HtmlBody();
        while (ReadItem() is { } item)
            result.content.Add(item);
        return error == null ? result : null;
    }

    private HtmlItem? ReadItem()
    {
        switch (NextItem())
        {
            case (int)eHtmlTag.HTML_SYMBOL:
                return new HtmlSymbol { symbol = mLexText! };
            case (int)eHtmlTag.HTML_CONTENT:
                return new HtmlContent { content = mLexText! };
            case '<':
                var tag = ReadTag();
                return tag == null || tag.closed || TryFill(tag) ? tag : null;
            default:
                return null;
        }
    }

    /// <summary>Reads what stands between a tag and its end.</summary>
    private bool TryFill(HtmlTag tag)
    {
        if (++depth > DeepestTag)
            return Fail("too many tags in one another.") > 0;

        while (ReadItem() is { } item)
        {
            if (item is HtmlTag { closed: true } end && end.ident == tag.ident)
            {
                depth--;
                return true;
            }

            (tag.content ??= []).Add(item);
        }

        return Fail($"error syntex tag {tag.ident} not closed.") > 0;
    }

    private HtmlTag? ReadTag()
    {
        var tag = new HtmlTag();
        while (true)
        {
            switch (NextInTag())
            {
                case '/':
                    tag.closed = true;
                    break;
                case '>' or 0:
                    return tag;
                case (int)eHtmlTag.HTML_IDENT when tag.ident == "" && mPos < mContent.Length:
                    tag.ident = mLexText!;
                    break;
                case (int)eHtmlTag.HTML_IDENT when tag.ident != "":
                    var name = mLexText!;
                    if (NextInTag() == '=' && NextInTag() == (int)eHtmlTag.HTML_STRING && (tag.attributes ??= []).TryAdd(name, mLexText!))
                        break;
                    Fail("syntex error.");
                    return null;
                default:
                    Fail("syntex error.");
                    return null;
            }
        }
    }

    /// <summary>Finds what comes next outside of tags. Comments are left out.</summary>
    private int NextItem()
    {
        while (mPos < mContent.Length)
        {
            switch (Read())
            {
                case '&':
                    return TakeUntil(";") ? (int)eHtmlTag.HTML_SYMBOL : Fail("syntex error.");
                case '<' when mContent.AsSpan(mPos).StartsWith("!--"):
                    if (!TakeUntil("-->"))
                        return Fail("comment syntex error.");
                    break;
                case '<':
                    return '<';
                default:
                    return TakeRun();
            }
        }

        return 0;
    }

    /// <summary>Takes a run of text: its first character, whatever it is, and no further white space.</summary>
    private int TakeRun()
    {
        var start = mPos - 1;
        while (mPos < mContent.Length && mContent[mPos] is not ('<' or '&'))
            Read();
        mLexText = mContent[start] + string.Concat(mContent[(start + 1)..mPos].Split('\r', '\n', ' ', '\t'));
        return (int)eHtmlTag.HTML_CONTENT;
    }

    private int NextInTag()
    {
        while (mPos < mContent.Length)
        {
            var next = Read();
            if (char.IsControl(next) || char.IsSeparator(next))
                continue;
            if (next is '/' or '=' or '>')
                return next;
            if (next == '"')
                return TakeUntil("\"") ? (int)eHtmlTag.HTML_STRING : Fail("syntex error, string not close.");
            if (!char.IsLetter(next) && next != '_')
                return Fail("syntex error.");

            var start = mPos - 1;
            while (mPos < mContent.Length && (char.IsLetterOrDigit(mContent[mPos]) || mContent[mPos] == '_'))
                Read();
            mLexText = mContent[start..mPos];
            return (int)eHtmlTag.HTML_IDENT;
        }

        return 0;
    }

    private char Read()
    {
        mCurrent = mContent[mPos++];
        (mLineNo, mLinePos) = mCurrent == '\n' ? (mLineNo + 1, 1) : (mLineNo, mLinePos + 1);
        return mCurrent;
    }

    /// <summary>Takes the text up to an end mark, and goes behind that.</summary>
    private bool TakeUntil(string end)
    {
        var found = mContent.IndexOf(end, mPos, StringComparison.Ordinal);
        if (found < 0)
            return false;

        mLexText = mContent[mPos..found];
        while (mPos < found + end.Length)
            Read();
        return true;
    }

    private int Fail(string message)
    {
        mCurrent = (char)255;
        var line = $"{mFilePath} ({mLineNo},{mLinePos}) error: {message}";
        error ??= line;
        Log.Warning(line);
        return (int)eHtmlTag.HTML_ERROR;
    }
}
