using Engine;
using TinyStaticData;
using Vesk;
using Vesk.MiniGameBase;

namespace BlobArena;

public sealed class BlobArenaEnter : MiniGameEntry<BlobArenaEnter>
{
    private const int FirstText = 26500001;

    private static readonly string[] usual = ["拖动手指来移动果冻", "关卡-", "吞噬", "你吞噬了"]; // before the game's texts are there

    private readonly string[] prompts = ["", "", "", ""];

    /// <summary>How it is played. Like the others, the host may replace it; an empty text changes nothing.</summary>
    public string promptStr1 { get => Prompt(0); set => SetPrompt(0, value); }

    /// <summary>Stands before the number of the level.</summary>
    public string promptStr2 { get => Prompt(1); set => SetPrompt(1, value); }

    /// <summary>Stands before how many the player has eaten.</summary>
    public string promptStr3 { get => Prompt(2); set => SetPrompt(2, value); }

    /// <summary>Stands before the name of who has just been eaten.</summary>
    public string promptStr4 { get => Prompt(3); set => SetPrompt(3, value); }

    /// <summary>Who gives up after he has won has won all the same.</summary>
    public override void Fail()
    {
        var world = gameObj != null ? WorldManager.Instance : null;
        if (world != null && world.CurGameState != EGameState.Over)
            world.OnQuit();
        else if (world != null && world.HasWon)
            base.Success();
        else
            base.Fail();
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        var texts = Load<TextAsset>(TinyLang.GetAbPath("blobarena"));
        yield return texts;
        ReadTexts(texts);

        var game = Load<SceneObject>(GameDefine.TEMPLATE_GAME);
        yield return game;
        CreateRoot(game.Asset);
        WorldManager.Instance.InitBattle(level);
    }

    /// <summary>Who starts over while his win is celebrated gets the win.</summary>
    protected override bool ResetLevel()
    {
        if (State() != GAME_STATE.FINISH && WorldManager.Instance.HasWon)
            return true;

        WorldManager.Instance.ResetBattle();
        return true;
    }

    private string Prompt(int index) =>
        prompts[index].Length > 0 ? prompts[index] : TinyLang.LangCompleted ? TinyLang.Get(FirstText + index) : usual[index];

    private void SetPrompt(int index, string text)
    {
        if (!string.IsNullOrEmpty(text))
            prompts[index] = text;
    }
}
