using Engine;
using Pirell.Comp;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>A runner slides until something stops him, stacks the bricks that he crosses, and lays them into gaps.</summary>
public sealed class BoxRunnerEnter : MiniGameEntry<BoxRunnerEnter>
{
    public void Finish() => Success();

    protected override IEnumerator<Wait> Build(int level)
    {
        var game = Load<SceneObject>("casualgame/boxrunner/template/br1.template");
        yield return game;

        AppData.Instance.lv_Id = level;
        AppData.Instance.lv_Id_Id = 1;
        var screens = CreateRoot(game.Asset).Get<UIManager>(In.AllChildren);
        yield return Wait.Until(() => screens.showLayer != null || PlayerControl.instance.gameStart);
    }

    protected override object[] ResultOf(bool won) => [won, won, won ? 100 : 0];

    protected override void OnPause() => Time.Scale = 0;

    protected override void OnResume() => Time.Scale = 1;

    protected override void OnSuspend() => Time.Scale = 0;

    protected override void OnClear()
    {
        AppData.Instance.SaveData();
        Singletons.Clear();
    }
}
