using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

/// <summary>Fills the texts on its object from the mini-games' language table, when that is there.</summary>
public class TinyLocalizationText : Component, ITranslated
{
    public int id;

    private Text? uiText;
    private TextMesh? richText;

    protected override void OnCreate()
    {
        uiText = Find<Text>();
        richText = Find<TextMesh>();
    }

    public void Translate() => StartRoutine(Fill());

    protected override void OnStart() => Translate();

    private IEnumerator<Wait> Fill()
    {
        if (!TinyLang.LangCompleted)
            yield return Wait.Until(static () => TinyLang.LangCompleted);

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
