using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;
using War.Common;

/// <summary>Fills the texts on its object from the mini-games' language table, when that is there.</summary>
public class TinyLocalizationText : Component, ITranslated
{
    public int id;

    private Text? uiText;
    private TextMesh? richText;
    private bool isStarted;
    private string? language = ""; // of the words that it shows

    protected override void OnCreate()
    {
        uiText = Find<Text>();
        richText = Find<TextMesh>();
    }

    public void Translate() => StartRoutine(Fill());

    protected override void OnStart()
    {
        isStarted = true;
        Translate();
    }

    /// <summary>While it was hidden, the language may have changed, or the table may have come.</summary>
    protected override void OnEnable()
    {
        if (isStarted && language != GameSchemeProxy.Lang.GetUseLang())
            Translate();
    }

    private IEnumerator<Wait> Fill()
    {
        if (!TinyLang.LangCompleted)
            yield return Wait.Until(static () => TinyLang.LangCompleted);

        language = GameSchemeProxy.Lang.GetUseLang();
        if (uiText != null)
        {
            if (TinyLang.font != null)
                uiText.Font = TinyLang.font;
            uiText.Content = TinyLang.Get(id);
        }

        if (richText != null)
            richText.Content = TinyLang.Get(id);
    }
}
