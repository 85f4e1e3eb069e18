using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>Knows what is in which cell, and how everything was before each move.</summary>
public sealed class GridMgr : BraskSceneSingleton<BraskGame, GridMgr>
{
    public readonly Dictionary<Cell, GridNode> gridNodeDict = [];

    /// <summary>Everything on the grid, in the order of the tree; what has been added since comes last.</summary>
    public readonly List<GridNode> allList = [];

    public readonly List<Dici> diciList = [];

    /// <summary>The number of moves that can be taken back.</summary>
    [NotStored]
    public int snapshotIndex;

    private static BraskLevelMgr Levels => BraskGame.GetMgr<BraskLevelMgr>()!;

    /// <summary>Takes in the level that is played.</summary>
    public void Init()
    {
        var level = Levels.curLevel!.Object;
        gridNodeDict.Clear();
        allList.Clear();
        allList.AddRange(level.FindAll<GridNode>(In.Children));
        diciList.Clear();
        diciList.AddRange(allList.OfType<Dici>());

        foreach (var node in allList)
            TryAdd(node.gridIndex, node);
        foreach (var wall in allList.OfType<Wall>())
            wall.DrawLine();
        foreach (var box in allList.OfType<Box>())
            box.DrawLine();
        SyncBox();
    }

    /// <summary>Puts something into a cell that is empty, or holds a hazard. A worm that comes upon one is dead.</summary>
    /// <param name="force">Whether it takes the place of whatever is there.</param>
    public bool TryAdd(Cell cell, GridNode node, bool force = false)
    {
        if (force || !gridNodeDict.TryGetValue(cell, out var occupant))
        {
            gridNodeDict[cell] = node;
            node.SyncName();
            return true;
        }

        if (!occupant.IsHazard || node.IsHazard)
            return false;

        gridNodeDict[cell] = node;
        if (node is WormPart)
        {
            Levels.curWorm.Die();
            Sounds.Play("Dagger woosh", 7, 10);
        }

        return true;
    }

    public bool Remove(Cell cell) => gridNodeDict.Remove(cell);

    public bool TryGet(Cell cell, out GridNode? node) => gridNodeDict.TryGetValue(cell, out node);

    /// <summary>What is in a cell, or null.</summary>
    public GridNode? Find(Cell cell) => gridNodeDict.GetValueOrDefault(cell);

    public bool IsHazard(Cell cell)
    {
        var node = Find(cell);
        return node != null && node.IsHazard;
    }

    /// <summary>Spikes that something has covered come back when it has left.</summary>
    public void UpdateDici()
    {
        foreach (var spikes in diciList)
            if (spikes.Object.Active)
                TryAdd(spikes.gridIndex, spikes);
    }

    public void TakeSnapshot()
    {
        snapshotIndex++;
        foreach (var node in allList)
            node.TakeSnapshot(snapshotIndex);
    }

    /// <summary>Takes the last move back.</summary>
    public void RevertSnapshot()
    {
        if (snapshotIndex > 0)
            Revert(static node => node.RevertSnapshot());
        snapshotIndex = Math.Max(0, snapshotIndex - 1);
        Rebuild();
        ConfirmRevert();
    }

    /// <summary>Takes all moves back.</summary>
    public void RevertSnapshotToIndex0()
    {
        if (snapshotIndex > 0)
        {
            Revert(static node => node.RevertSnapshotToIndex0());
            ConfirmRevert();
            BraskGame.GetMgr<UIMgr>()!.keyListPointer = -1;
        }

        snapshotIndex = 0;
        Rebuild();
    }

    /// <summary>Lets all boxes fall, once those have landed that are falling.</summary>
    public void SyncBox()
    {
        if (IsSomeBoxFalling())
            StartRoutine(SyncBoxLater());
        else
            DropBoxes();
    }

    private static void ConfirmRevert()
    {
        Haptics.Play(HapticType.Selection);
        Sounds.Play("default_ui_click");
    }

    private void Revert(Action<GridNode> revert)
    {
        StopRoutines();
        Levels.curWorm.isDead = false;
        foreach (var node in allList.ToArray()) // some disappear
            revert(node);
    }

    private void Rebuild()
    {
        gridNodeDict.Clear();
        foreach (var spikes in diciList)
            if (spikes.IsOnGrid)
                TryAdd(spikes.gridIndex, spikes);
        foreach (var node in allList)
            if (node.IsOnGrid)
                TryAdd(node.gridIndex, node);
    }

    private bool IsSomeBoxFalling()
    {
        foreach (var node in allList)
            if (node is Box { isDroping: true })
                return true;
        return false;
    }

    private IEnumerator<Wait> SyncBoxLater()
    {
        while (IsSomeBoxFalling())
            yield return Wait.Frame;
        DropBoxes();
    }

    private void DropBoxes()
    {
        foreach (var node in allList)
            if (node is Box box)
                box.Drop2();
    }
}
