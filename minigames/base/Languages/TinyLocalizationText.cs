using Engine;
using TinyStaticData;

/// <summary>Fills the texts on its object from the mini-games' language table, when that is there.</summary>
public class TinyLocalizationText : Component
{
    public int id;

    private Text? uiText;
    private TextMesh? richText;

    protected override void OnCreate()
    {
        uiText = Find<Text>();
        richText = Find<TextMesh>();
    }

    protected override void OnStart() => StartRoutine(Translate());

    private IEnumerator<Wait> Translate()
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
