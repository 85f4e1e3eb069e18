using System.Numerics;
using Engine;

namespace Bridges;

public partial class BarCreatorUIMgr
{
    /// <summary>A longer press shows its progress; at the end of it, the point can be moved.</summary>
    internal const float ShortPress = 0.35f;
    internal const float LongPress = 1.1f;

    private readonly List<CanMovePreviewView> canMovePreviewViews = [];
    private PressProgressView? pv;
    private Vector2 startMoveGridPos;

    public bool isMoving { get; private set; }

    /// <summary>Takes up the player's own point below a finger.</summary>
    public void StartMove(GridPointView? view, PointerEvent pointer, float extra)
    {
        HideProgress();
        if (view == null || view.gridPoint == null || !view.gridPoint.notStatic)
            return;

        evtdt = pointer;
        lift = FindLift(extra);
        FollowFinger();
        curEndPoint = view.gridPoint;
        isMoving = true;
        startPosition = startMoveGridPos = curEndPoint.posInGrid;
        BraskGame.PlaySound("pick_up");
    }

    /// <summary>Puts it down. Bars that now lead through the ground go.</summary>
    public void EndMove(GridPointView view, PointerEvent? pointer, bool forceEnd)
    {
        if (!isMoving)
            return;

        (evtdt, isMoving) = (pointer, false);
        HidePreviews();
        var end = curEndPoint!;
        curEndPoint = null;
        if (forceEnd)
            return;

        var bridge = BraskGame.Bridge;
        var hasChanged = end.posInGrid != startMoveGridPos;
        foreach (var pair in bridge.connections.Keys.ToList())
            if (!CheckRaycastTwoPoint(pair.a.posInGrid, pair.b.posInGrid) && bridge.RemoveConnection(pair.a, pair.b, out var blocked))
                bridge.DeleteSupport(blocked);
        if (!(Reconnect() | hasChanged))
            return;

        BraskGame.PlaySound("place_point");
        BraskGame.Snapshots.Snapshot();
    }

    /// <summary>Whether the point that is moved may go there.</summary>
    public bool CheckCanMove(Vector2 endPos, out Vector2 clampedPositionGrid)
    {
        clampedPositionGrid = GridMgr.Snap(endPos);
        if (clampedPositionGrid == startPosition || BraskGame.Grid.allPoints.ContainsKey(clampedPositionGrid))
            return false;

        foreach (var (pair, support) in BraskGame.Bridge.connections)
            if (pair.Has(curEndPoint!) && Vector2.Distance(clampedPositionGrid, pair.Other(curEndPoint!).posInGrid) > support.maxLength)
                return false;
        return CheckRaycastEnviroment(clampedPositionGrid);
    }

    /// <summary>Shows how long a point has been pressed.</summary>
    public void UpdatePv(float timer, GridPoint? point)
    {
        if (point == null || !point.notStatic)
            return;

        if (timer is <= ShortPress or > LongPress)
        {
            HideProgress();
            return;
        }

        if (pv == null)
        {
            pv = BraskGame.PoolObject<PressProgressView>("PressProgressView", BraskGame.Controls.worldCanvasOverlay!.Object)!;
            pv.Transform.LocalScale = Vector3.One;
        }

        pv.Transform.LocalPosition = GridPointView.FindPlace(pv.Transform, point.Place);
        pv.SetProgress((timer - ShortPress) / (LongPress - ShortPress));
    }

    /// <summary>Takes the point that is moved to a place, with all that hangs on it.</summary>
    internal void PutPoint(Vector2 to)
    {
        if (!BraskGame.Grid.TryChangePointPosition(curEndPoint!, to))
            return;

        startPosition = to;
        foreach (var support in curEndPoint!.connectedSupports)
            support.UpdateCreatedBar(support.startPoint!.Transform.Position, support.endPoint!.Transform.Position);
        BraskGame.Bridge.RecacMoney(0);
    }

    private void HideProgress()
    {
        if (pv != null)
            BraskGame.ReturnObject(pv);
        pv = null;
    }

    private void UpdateBuilding()
    {
        if (!isCreating && !isMoving)
            return;

        HidePreviews();
        if (evtdt != null)
            FollowFinger();
        if (isCreating)
            PreviewCreation();
        else
            Move();
    }

    /// <summary>Marks where the point can go, and takes it along with the finger.</summary>
    private void Move()
    {
        var (width, center) = (GridMgr.GridWdth, curEndPoint!.posInGrid);
        for (var x = -5; x <= 5; x++)
            for (var y = -5; y <= 5; y++)
                if (CheckCanMove(center + (new Vector2(x, y) * width), out var place))
                    Mark(place, 1 - (((x * x) + (y * y)) / 26f));

        if (CheckCanMove(GetPosByCursorPos(cursorPos), out var to))
            PutPoint(to);

        foreach (var pair in BraskGame.Bridge.connections.Keys)
            if (pair.Has(curEndPoint) && !CheckRaycastTwoPoint(pair.a.posInGrid, pair.b.posInGrid))
                Preview(pair.a, pair.b, canAdd: false, isAutoOn: false, Color.White);
    }

    private void Mark(Vector2 place, float alpha)
    {
        if (alpha <= 0)
            return;

        var view = BraskGame.PoolObject<CanMovePreviewView>("CanMovePreview", BraskGame.Controls.worldCanvasOverlay!.Object)!;
        view.Transform.LocalScale = Vector3.One;
        view.Transform.LocalPosition = GridPointView.FindPlace(view.Transform, place);
        view.SetColor(Color.White with { A = alpha });
        canMovePreviewViews.Add(view);
    }
}
