using TinyStaticData;

namespace Vesk.MiniGameBase;

/// <summary>Words of a game that its host may replace; an empty text changes nothing.</summary>
/// <param name="usual">What they are as long as the game's texts aren't there, or if these don't have them.</param>
/// <param name="id">Their number in the game's texts.</param>
public sealed class HostWords(string usual, int id = 0)
{
    private string said = "";

    public string Text
    {
        get => said.Length > 0 ? said : id != 0 && TinyLang.LangCompleted ? TinyLang.Get(id) : usual;
        set => said = string.IsNullOrEmpty(value) ? said : value;
    }
}
