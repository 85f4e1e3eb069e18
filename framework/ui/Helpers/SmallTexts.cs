using Engine;

namespace War.UI;

/// <summary>Sets a text whose lines never end at a space.</summary>
public class EnglishWrapText : Component
{
    private const char FixedSpace = '\u00A0';

    public void SetWarpText(string temp_content) => Get<Text>().Content = temp_content.Replace(' ', FixedSpace);
}

/// <summary>Gives the text on its object another font when it is told to.</summary>
public class SetText : Component
{
    public Font? m_Font;

    [NotStored]
    public Text? m_Text;

    public void SetTextFont()
    {
        m_Text = Get<Text>();
        m_Text.Font = m_Font;
    }
}

/// <summary>Keeps the number under which scripts know the text on its object.</summary>
public class LocalizationText : Component
{
    public int TextKey;
}

public enum LangKey
{
    ZH = 1,
    EN = 2,
    FA = 3,
    IND = 4,
    PI = 5,
    VI = 6,
    TH = 7,
    PO = 8,
    KO = 9,
    FR = 10,
    DE = 11,
    MA = 12,
}

/// <summary>Keeps the size that scripts give the text on its object in each language.</summary>
public class LocalizationFontSize : Component
{
    public List<Script> scripts = [];

    public sealed class Script
    {
        public LangKey langKey = LangKey.EN;
        public int fontSize = 30;

        public int GetLangKey() => (int)langKey;
    }
}

/// <summary>Passes all that is logged on to a script.</summary>
public class LogMessageReceiver : Component
{
    private bool isTelling;

    [NotStored]
    public OnLogMessageReceive? onRecive;

    public delegate void OnLogMessageReceive(string condition, string stackTrace, LogKind type);

    protected override void OnStart() => Log.WrittenOnMainThread += Tell;

    protected override void OnDestroy()
    {
        Log.WrittenOnMainThread -= Tell;
        onRecive = null;
    }

    private void Tell(LogLine line)
    {
        if (isTelling) // what it says itself, it knows
            return;

        isTelling = true;
        try
        {
            onRecive?.Invoke(line.Text, line.Stack, line.Kind);
        }
        finally
        {
            isTelling = false;
        }
    }
}
