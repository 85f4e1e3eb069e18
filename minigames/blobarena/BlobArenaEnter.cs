using Engine;
using TinyStaticData;
using Vesk;
using Vesk.MiniGameBase;

namespace BlobArena;

public sealed class BlobArenaEnter : MiniGameEntry<BlobArenaEnter>
{
    private readonly HostWords[] prompts = [new("拖动手指来移动果冻", 26500001), new("关卡-", 26500002), new("吞噬", 26500003), new("你吞噬了", 26500004)];

    /// <summary>How it is played.</summary>
    public string promptStr1 { get => prompts[0].Text; set => prompts[0].Text = value; }

    /// <summary>Stands before the number of the level.</summary>
    public string promptStr2 { get => prompts[1].Text; set => prompts[1].Text = value; }

    /// <summary>Stands before how many the player has eaten.</summary>
    public string promptStr3 { get => prompts[2].Text; set => prompts[2].Text = value; }

    /// <summary>Stands before the name of who has just been eaten.</summary>
    public string promptStr4 { get => prompts[3].Text; set => prompts[3].Text = value; }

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
}
