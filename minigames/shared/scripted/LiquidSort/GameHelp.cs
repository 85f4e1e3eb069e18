using Engine;

namespace Vesk.LiquidSort;

public static class GameHelp
{
    /// <summary>A colour such as "#ff8000" or "red"; one that can't be seen if the text is none.</summary>
    public static Color HtmlStringToColor(string htmlStr) => Color.TryParseHtml(htmlStr, out var color) ? color : Color.Clear;
}
