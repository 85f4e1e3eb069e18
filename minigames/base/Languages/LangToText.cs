using Engine;
using War.Common;

/// <summary>Fills the text of its object with a numbered one of the host.</summary>
public sealed class LangToText : Component
{
    public int ID;

    protected override void OnStart()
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
