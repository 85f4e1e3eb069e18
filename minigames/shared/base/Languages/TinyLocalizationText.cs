using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;
using War.Common;

/// <summary>Fills the texts on its object from the mini-games' language table, when that is there.</summary>
public class TinyLocalizationText : Component, ITranslated
{
    private Text? uiText;
    private TextMesh? richText;
    private bool isStarted;
    private (int Id, string? Language) shown = (0, "");

    /// <summary>The number of the text.</summary>
    [Stored]
    public int id
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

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

    /// <summary>While it was hidden, the text or the language may have changed, or the table may have come.</summary>
    protected override void OnEnable() => Refresh();

    private void Refresh()
    {
        if (isStarted && Object.ActiveInScene && shown != (id, GameSchemeProxy.Lang.GetUseLang()))
            Translate();
    }

    private IEnumerator<Wait> Fill()
    {
        if (!TinyLang.LangCompleted)
            yield return Wait.Until(static () => TinyLang.LangCompleted);

        shown = (id, GameSchemeProxy.Lang.GetUseLang());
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
