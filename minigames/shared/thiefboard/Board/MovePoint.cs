using System.Numerics;
using Engine;

namespace ThiefBoard;

public enum E_PointType
{
    Normal,

    /// <summary>Here the thief escapes.</summary>
    Exit,
}

/// <summary>A place of the board, on which pieces stand. Its children 0, 3 and 4 are seen while a piece may go there.</summary>
public sealed class MovePoint : Component, IPointerClick
{
    private static readonly int[] highlights = [0, 3, 4];

    public E_PointType pointType;

    /// <summary>The places to which ways lead from here.</summary>
    public List<MovePoint> connectPointList = [];

    /// <summary>The arrow that bobs over a place where a piece may go.</summary>
    public UiRect? jiantou;

    /// <summary>Where a piece may go from here; during a search, the places that were found from here.</summary>
    [NotStored]
    public List<MovePoint> canMovePointList = [];

    private Vector2? place;

    /// <summary>How far the thief has to go to get here, as the last search found it; 0 if he can't.</summary>
    public int step { get; set; }

    /// <summary>Whether a piece may enter.</summary>
    public bool isEnpty { get; set; } = true;

    /// <summary>The place before this one on the thief's way.</summary>
    public MovePoint? frontPoint { get; private set; }

    /// <summary>Where it is on the board, as the pieces count it, even while it shakes its head.</summary>
    public Vector2 Place => place ??= ((UiRect)Transform).AnchorOffset;

    public void OnPointerClick(PointerEvent pointer) => PoliceManager.Instance.MovePolice(this);

    public void GetCanMovePoint()
    {
        foreach (var point in connectPointList)
            if (point.isEnpty && !canMovePointList.Contains(point))
                canMovePointList.Add(point);
    }

    public bool IsCanMove()
    {
        foreach (var point in connectPointList)
            if (point.isEnpty)
                return true;
        return false;
    }

    /// <summary>Finds out how far all places are from here. No way leads through an exit.</summary>
    public void GetAllMovePoint()
    {
        if (pointType == E_PointType.Exit)
            return;

        foreach (var point in connectPointList)
        {
            if (!point.isEnpty || (point.step != 0 && point.step <= step + 1))
            {
                canMovePointList.Remove(point);
                continue;
            }

            point.step = step + 1;
            point.frontPoint = this;
            if (!canMovePointList.Contains(point))
                canMovePointList.Add(point);
        }

        for (var i = 0; i < canMovePointList.Count; i++) // it may change meanwhile
            canMovePointList[i].GetAllMovePoint();
    }

    /// <summary>Frees what the thief may pass: grandmas, boxes and lights.</summary>
    public void GetTheifCanMovePoint()
    {
        var board = ChessManager.Instance;
        foreach (var grandma in board.grandmas)
            if (!grandma.isTheifHide)
                grandma.NowPoint.isEnpty = true;
        foreach (var box in board.boxs)
            if (box.CanHide)
                box.NowPoint.isEnpty = true;
        board.FreeLights();
    }

    /// <summary>Whether the thief, who stands here, can go anywhere. He doesn't get past a grandma or a box that is shut in itself.</summary>
    public bool IsTheifCanMove()
    {
        var board = ChessManager.Instance;
        foreach (var grandma in board.grandmas)
            board.CheckInLight(grandma);
        board.FreeLights();
        foreach (var grandma in board.grandmas)
            if (!grandma.isTheifHide && grandma.NowPoint.IsCanMove())
                grandma.NowPoint.isEnpty = true;
        foreach (var box in board.boxs)
            if (box.CanHide && box.NowPoint.IsCanMove())
                box.NowPoint.isEnpty = true;
        return IsCanMove();
    }

    public void ChangeBKPoint(bool isActive)
    {
        foreach (var point in canMovePointList)
            point.ShowHighlight(isActive);
    }

    public void DoMoveY()
    {
        if (jiantou != null && !Tweens.IsRunning(jiantou))
            jiantou.MoveLocalYTo(50, 1.5f).Loops(-1, Loop.BackAndForth);
    }

    private void ShowHighlight(bool isActive)
    {
        foreach (var child in highlights)
            if (child < Object.Children.Count)
                Object.Children[child].Active = isActive;
        if (isActive)
            DoMoveY();
    }
}
