using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>What an object was like before a move.</summary>
/// <param name="index">The number of the move, from 1.</param>
public readonly record struct Snapshot(int index, bool isActive, Cell gridIndex);

/// <summary>What occupies a cell of the grid. Its own position is that cell; what is seen may be on its way there.</summary>
public abstract class GridNode : BraskNode<BraskGame>
{
    /// <summary>One for each move since it is there.</summary>
    public readonly List<Snapshot> snapshotList = [];

    public Cell gridIndex
    {
        get => Cell.At(Transform.Position);
        set => Transform.Position = value.ToWorld(Transform.Position.Z);
    }

    /// <summary>Whether it kills the worm. Other things may take its cell.</summary>
    public virtual bool IsHazard => false;

    /// <summary>Whether it has a cell at all.</summary>
    internal virtual bool IsOnGrid => Object.ActiveInScene;

    protected static GridMgr Grid => BraskGame.GetMgr<GridMgr>()!;

    /// <summary>What is remembered as active.</summary>
    protected virtual bool IsShown
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    public override void SyncName() => Object.Name = $"{GetType().Name}-{gridIndex}";

    public virtual void TakeSnapshot(int index) => snapshotList.Add(new Snapshot(index, IsShown, gridIndex));

    /// <summary>Goes back by one move. What wasn't there before it disappears.</summary>
    public virtual void RevertSnapshot()
    {
        StopMoving();
        if (snapshotList.Count == 0)
        {
            Vanish();
            return;
        }

        var last = snapshotList[^1];
        snapshotList.RemoveAt(snapshotList.Count - 1);
        Restore(last);
    }

    /// <summary>Goes back to before the first move.</summary>
    public virtual void RevertSnapshotToIndex0()
    {
        StopMoving();
        if (snapshotList is [{ index: 1 } first, ..])
            Restore(first);
        else
            Vanish();
        snapshotList.Clear();
    }

    protected virtual void StopMoving()
    {
    }

    protected virtual void GoBackTo(Cell cell) => gridIndex = cell;

    protected virtual void Vanish()
    {
        Log.Info($"{Object.Name} destroyed");
        Object.Active = false;
        BraskGame.DestroyBrask(Object);
        Grid.allList.Remove(this);
    }

    private void Restore(Snapshot snapshot)
    {
        IsShown = snapshot.isActive;
        GoBackTo(snapshot.gridIndex);
        SyncName();
    }
}

/// <summary>What never changes.</summary>
public abstract class FixedNode : GridNode
{
    public sealed override void TakeSnapshot(int index)
    {
    }

    public sealed override void RevertSnapshot()
    {
    }

    public sealed override void RevertSnapshotToIndex0()
    {
    }
}

/// <summary>Spikes.</summary>
public sealed class Dici : FixedNode
{
    public override bool IsHazard => true;
}

/// <summary>A gear.</summary>
public sealed class Chilun : FixedNode
{
    public override bool IsHazard => true;
}

/// <summary>The way out.</summary>
public sealed class WinPort : FixedNode;

/// <summary>Makes the worm longer.</summary>
public sealed class Food : GridNode
{
    public SpriteRenderer render = null!;

    /// <summary>For cats.</summary>
    public Sprite? yugan;

    /// <summary>For dogs.</summary>
    public Sprite? rou;

    public void SyncSprite(bool isDog) => render.Sprite = isDog ? rou : yugan;
}
