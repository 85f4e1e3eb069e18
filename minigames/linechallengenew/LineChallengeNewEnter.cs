using Engine;
using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>The player draws a path through number gates; a crowd walks it, grows or shrinks, and fights at its end.</summary>
public sealed class LineChallengeNewEnter : MiniGameEntry<LineChallengeNewEnter>
{
    private const string Folder = "casualgame/linechallengenew/template/levelcomponents/";

    protected override IEnumerator<Wait> Build(int level)
    {
        var game = Load<SceneObject>(Folder + "minigame.template");
        var field = Load<SceneObject>($"{Folder}le{level}.template");
        yield return game;
        yield return field;

        Time.MaximumStep = 1 / 15f; // after a hitch, the crowd would be past a gate without having gone through it
        var root = CreateRoot(game.Asset);
        Scene.Create(field.Asset, root);
        root.Get<LineChallengeNewLevelEnter>().Init(level, CallsOf("Open", "State", "Reset", "Pause", "Fail", "Success", "Suspend", "Close"));
    }

    protected override object[] ResultOf(bool won) => [won, levelId];

    protected override void OnClear() => SceneObjectPoolManager.Dispose();
}
