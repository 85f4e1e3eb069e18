using Engine;
using TinyStaticData;
using Vesk;
using Vesk.MiniGameBase;

namespace ThiefBoard;

/// <summary>The level's way to the game's entry.</summary>
public sealed class LevelEnter : Component
{
    /// <summary>The game's texts.</summary>
    public TextAsset ta = null!;

    private MiniGameEntry entry = null!;

    /// <summary>What the entry can do, by name.</summary>
    public Dictionary<string, Action> events { get; private set; } = [];

    public bool isGameOver() => entry.State() is GAME_STATE.FINISH or GAME_STATE.NONE;

    public void OnWin() => RunIfPlaying("Success");

    public void OnFail()
    {
        if (!isGameOver())
            Log.Info(entry.State().ToString());
        RunIfPlaying("Fail");
    }

    public void OnReset() => RunIfPlaying("Reset");

    public void OnClickRestBtn() => events["Reset"]();

    public void OnClose() => events["Close"]();

    internal void Init(MiniGameEntry entry, Dictionary<string, Action> events)
    {
        (this.entry, this.events) = (entry, events);
        TinyLang.Init();
        TinyLang.ParserLangText(ta.Text);
    }

    private void RunIfPlaying(string name)
    {
        if (!isGameOver())
            events[name]();
    }
}
