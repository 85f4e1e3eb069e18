using Engine;
using TinyStaticData;
using Vesk;
using Vesk.MiniGameBase;

namespace ShapePuncher;

/// <summary>The player draws, and a boxer dashes along the line, fists first; some shapes are blows of their own.</summary>
public sealed class ShapePuncherEnter : MiniGameEntry<ShapePuncherEnter>
{
    private const string Folder = "casualgame/shapepuncher/template/levelcomponents/";

    // Layers. Those of the fighters are of their limbs.
    internal const int Enemies = 12;
    internal const int Boxer = 13;

    /// <summary>What lies about. Fighters step over it.</summary>
    internal const int Weapons = 14;

    /// <summary>Enemies while they fly or lie. Only these throw over others; else those who fight side by side would.</summary>
    internal const int Thrown = 15;

    /// <summary>Shots of the enemies, which only meet the boxer, and those of all others, which only meet enemies.</summary>
    internal const int EnemyShots = 16;
    internal const int Shots = 17;

    /// <summary>How many level templates there are. Later levels begin again at the ninth.</summary>
    public const int maxLevel = 30;

    /// <summary>From a won fight until it is told: nothing can turn that into a loss.</summary>
    public bool isGameOver { get; internal set; }

    internal bool IsPlaying => State() == GAME_STATE.PLAYING;

    protected override bool BeginsAgain => true;

    public override void Fail()
    {
        if (isGameOver)
            return;

        if (gameObj != null)
            EnemyMgr.Instance.BackToNormalScale();
        base.Fail();
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        isGameOver = false;
        var game = Load<SceneObject>(Folder + "minigame.template");
        var field = Load<SceneObject>($"{Folder}level_{LevelMgr.TemplateOf(level)}.template");
        yield return game;
        var texts = Load<TextAsset>(TinyLang.GetAbPath("shapepuncher"));
        yield return field;
        yield return texts;

        ReadTexts(texts);

        foreach (var (a, b) in new[] { (Boxer, Enemies), (Boxer, Thrown), (Enemies, Enemies), (Weapons, Boxer), (Weapons, Enemies), (Weapons, Thrown) })
            Layers.Collisions3D[a, b] = false;
        for (var layer = 0; layer < Layers.Count; layer++)
        {
            Layers.Collisions3D[EnemyShots, layer] = layer == Boxer;
            Layers.Collisions3D[Shots, layer] = layer is Enemies or Thrown;
        }

        var root = CreateRoot(game.Asset);
        root.Get<LevelMgr>().Build(field.Asset, level);
        root.Get<GameStateMgr>().SwitchState(GameState.Main);
    }

    protected override object[] ResultOf(bool won) => [won, won, won ? 0 : 51];

    /// <summary>A won fight ends as one. When that is told, it can begin anew.</summary>
    protected override bool ResetLevel() => isGameOver && State() != GAME_STATE.FINISH;

    protected override void OnClear() => isGameOver = false;
}
