using Engine;

namespace BoxRunner;

/// <summary>The screen between runs.</summary>
public sealed class MainLayer : BaseLayer
{
    public static MainLayer instance => Scene.Get<MainLayer>();

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        AppData.Instance.lv_Id_Id = 1;
        if (App.Instance.StartsAtOnce)
            StartRun();
    }

    private static void StartRun()
    {
        var (screens, player, bricks) = (UIManager.Instance, PlayerControl.instance, AppData.Instance.curTankCount);
        screens.HideLayer();
        screens.ShowDlg<RunDlg>();
        player.StartGame();
        player.InitDimian(bricks);
        GroundInfo.instance.FreshEndEntrance(bricks);
        screens.ShowMoveTips();
    }
}
