using Engine;
using Vesk.MiniGameBase;
using War.Common;

/// <summary>Fills the text of its object with a numbered one of the host.</summary>
public sealed class LangToText : Component, ITranslated
{
    public int ID;

    protected override void OnStart() => Translate();

    public void Translate()
    {
        var content = GameSchemeProxy.Lang.Get(ID, null, null);
        if (string.IsNullOrEmpty(content))
            return;

        Log.Info($"Lang@{ID}@{content}");
        var text = Object.Find<Text>();
        if (text != null)
            text.Content = content;
    }
}
