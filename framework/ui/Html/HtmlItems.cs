namespace War.Script;

/// <summary>A part of a text in HTML, as <see cref="HtmlToRtf.parse"/> finds it.</summary>
public class HtmlItem
{
    public virtual bool is_tag => false;

    public virtual bool is_content => false;

    public virtual bool is_symbol => false;
}

public sealed class HtmlTag : HtmlItem
{
    public string ident = "";

    /// <summary>In the order of the text; null if there are none.</summary>
    public Dictionary<string, string>? attributes;

    /// <summary>What stands in the tag; null if nothing does.</summary>
    public List<HtmlItem>? content;

    /// <summary>Whether it ends itself, or another tag.</summary>
    public bool closed;

    public override bool is_tag => true;
}

/// <summary>A run of text.</summary>
public sealed class HtmlContent : HtmlItem
{
    public string content = "";

    public override bool is_content => true;
}

/// <summary>A character by its name.</summary>
public sealed class HtmlSymbol : HtmlItem
{
    public string symbol = "";

    public override bool is_symbol => true;
}

public sealed class HtmlBody : HtmlItem
{
    public List<HtmlItem> content = [];
}
