using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>A level: the worm and all that is on the grid stand below it.</summary>
public sealed class ViziDivaBraskLevel : BraskLevel<BraskGame>
{
    /// <summary>What shows the player how to begin, if anything does.</summary>
    public WormCopyDataSo? copyDataSo;

    public WormCopy? wormCopyTemplate;

    [NotStored]
    public WormCopy? wormCopy;

    /// <summary>Begins the level, perhaps anew.</summary>
    public IEnumerator<Wait> InitLevel()
    {
        var grid = BraskGame.GetMgr<GridMgr>()!;
        grid.Init();

        var map = Find<LevelMap>();
        if (map != null)
            BraskGame.GetMgr<CameraMgr>()!.Fit(map);

        BraskGame.GetMgr<BgMgr>()!.Show(Math.Max(1, BraskGame.Instance!.levelIndex), grid.allList.OfType<Wall>());
        var worm = Get<Worm>(In.AllChildren);
        worm.Init();
        worm.SyncSpriteRender();
        worm.OnGameBegin();
        foreach (var food in grid.allList.OfType<Food>())
            food.SyncSprite(worm.isDog);

        if (copyDataSo != null)
            ShowDemonstration(copyDataSo);
        yield return Wait.Frame;
    }

    private void ShowDemonstration(WormCopyDataSo data)
    {
        if (wormCopy == null && wormCopyTemplate != null)
        {
            wormCopy = Scene.Create(wormCopyTemplate, Object);
            wormCopy.Object.Active = true;
            wormCopy.dataListList = data.copyDataListList;
        }

        if (wormCopy != null)
        {
            wormCopy.StopAnim();
            wormCopy.StartAnim();
        }

        BraskGame.GetMgr<UIMgr>()!.keyList = [.. data.keyList];
    }
}
