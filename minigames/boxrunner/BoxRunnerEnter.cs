using Engine;
using Pirell.Comp;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>A runner slides until something stops him, stacks the bricks that he crosses, and lays them into gaps.</summary>
public sealed class BoxRunnerEnter : MiniGameEntry<BoxRunnerEnter>
{
    protected override bool BeginsAgain => true;

    protected override IEnumerator<Wait> Build(int level)
    {
        var game = Load<SceneObject>("casualgame/boxrunner/template/br1.template");
        yield return game;
        var sea = Load<SceneObject>(game.Asset.Get<GroundInfo>(In.AllChildren).SeaOf(level));
        yield return sea;

        var root = CreateRoot(game.Asset);
        root.Get<GroundInfo>(In.AllChildren).Sea = sea.Asset.Get<Sea>();
        root.Get<BoxRunnerLevelEnter>().Init(level, Close);
        var screens = root.Get<UIManager>(In.AllChildren);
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

/// <summary>Tells the game which level is played, and what to do when the player leaves it.</summary>
public sealed class BoxRunnerLevelEnter : Component
{
    public void Init(int levelId, Action close)
    {
        (AppData.Instance.lv_Id, AppData.Instance.lv_Id_Id) = (levelId, 1);
        App.Instance.closeCb = close;
    }
}
