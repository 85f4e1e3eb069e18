namespace ThiefBoard;

/// <summary>All places of the board, and the exit that the thief heads for.</summary>
public sealed class PointManager : SingletonNode<PointManager>
{
    public List<MovePoint> allPoint = [];

    /// <summary>In the order of the last search. Of two exits that are equally near, he heads for one and the other in turn.</summary>
    public List<MovePoint> endPoint = [];

    /// <summary>The nearest exit that the last search has reached, or null.</summary>
    public MovePoint? GetNextPoint()
    {
        endPoint.Sort(static (a, b) => a.step < b.step ? -1 : 1); // never equal: that is what makes him change his mind
        return endPoint.Find(static point => point.step != 0);
    }

    public void ClearAllPoint()
    {
        foreach (var point in allPoint)
        {
            point.step = 0;
            point.canMovePointList.Clear();
        }
    }
}
