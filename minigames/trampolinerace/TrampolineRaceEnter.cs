using Engine;
using TinyStaticData;
using Vesk;
using Vesk.MiniGameBase;

namespace TrampolineRace;

/// <summary>Two race over trampolines: whoever has thrown a ball into all goals before him somersaults to the next.</summary>
public sealed class TrampolineRaceEnter : MiniGameEntry<TrampolineRaceEnter>
{
    private const string Game = "casualgame/trampolinerace/template/levelcomponents/minigame.template";

    public LevelEnter curLevelEnter { get; private set; } = null!;

    /// <summary>The host gives up for the player, which he sees before he is told.</summary>
    public override void Fail()
    {
        if (State() != GAME_STATE.FINISH && curLevelEnter != null && curLevelEnter.mLvList != null) // else the course isn't there yet
            curLevelEnter.GameFail();
        base.Fail();
    }

    /// <summary>The rival has won, and both stand on the podium.</summary>
    internal void Lose() => base.Fail();

    protected override IEnumerator<Wait> Build(int level)
    {
        var texts = Load<TextAsset>(TinyLang.GetAbPath("trampolinerace"));
        var game = Load<SceneObject>(Game);
        yield return texts;
        yield return game;
        ReadTexts(texts);
        Input.MultiTouch = true; // two thumbs throw more quickly

        foreach (var other in (ReadOnlySpan<string>)["L13", "L14"]) // parts of the course, balls
            Layers.Collisions3D[Layers.Find("L12"), Layers.Find(other)] = false; // what rests on a pile

        curLevelEnter = CreateRoot(game.Asset).Get<LevelEnter>();
        curLevelEnter.StartLoad(level);
        yield return Wait.Until(() => !curLevelEnter.Loader.isLoading);
        curLevelEnter.Init(curLevelEnter.Loader.mLvList);
    }

    protected override object[] ResultOf(bool won) => [won, won ? 100 : 51];

    protected override bool ResetLevel()
    {
        curLevelEnter.GameReSet();
        return true;
    }

    protected override void OnClear() => curLevelEnter = null!;
}
