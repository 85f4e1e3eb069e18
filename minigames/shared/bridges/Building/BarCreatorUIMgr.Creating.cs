using System.Numerics;
using BraskG;
using Engine;
using Vesk.MiniGameBase;

namespace Bridges;

public partial class BarCreatorUIMgr
{
    /// <summary>Where neither points nor bars may be: stones and ground.</summary>
    private static readonly LayerSet terrain = LayerSet.Of(10) | LayerSet.Of(15);

    /// <summary>What keeps a point from connecting with another one.</summary>
    private static readonly LayerSet obstacles = terrain | LayerSet.Of(13) | LayerSet.Of(14);

    /// <summary>The end of the bar that is pulled, or the point that is moved.</summary>
    [NotStored]
    public GridPoint? curEndPoint;

    /// <summary>The finger that builds.</summary>
    [NotStored]
    public PointerEvent? evtdt;

    /// <summary>Where the end of the bar is on the screen; a bit above the finger.</summary>
    [NotStored]
    public Vector2 cursorPos;

    private readonly List<SupportPreviewView> supportPreviewViews = [];
    private readonly List<GridPoint> pointList = [];
    private Vector2 startPosition;
    private float maxLength;
    private float lift; // of the bar's end above the finger
    private bool canConnectNearBy;

    public bool isCreating { get; private set; }

    private Supports Kind => curTemplate.GetRefer<Supports>()!;

    /// <summary>Begins to pull a bar out of a point.</summary>
    /// <param name="extra">How far above the finger its end is, as a part of the screen's height.</param>
    public void StartCreate(GridPointView? view, PointerEvent pointer, float extra)
    {
        if (view == null || view.gridPoint == null)
            return;

        evtdt = pointer;
        isCreating = true;
        lift = FindLift(extra);
        FollowFinger();
        (maxLength, canConnectNearBy) = (Kind.maxLength, Kind.canConnectNearby);
        startPosition = view.gridPoint.posInGrid;
        BraskGame.Grid.CreateEndPoint(new Vector3(startPosition, 0), out curEndPoint);
        ShowReach(startPosition);
        CreatingClamp(false, out _);
    }

    /// <summary>Where the bar may end, and what its end would connect with: the start first.</summary>
    public Vector2 CreatingClamp(bool endCreate, out Vector2 clampedPositionGrid, bool changePos = true)
    {
        clampedPositionGrid = Clamp(GetPosByCursorPos(cursorPos));
        if (changePos)
            curEndPoint!.Transform.Position = new Vector3(clampedPositionGrid, 0);
        pointList.Clear();
        pointList.Add(BraskGame.Grid.allPoints[startPosition]);
        if (canConnectNearBy && (isAutoConnect || !endCreate))
            AddNearby(curEndPoint!.posInGrid);
        return clampedPositionGrid - startPosition;
    }

    /// <summary>Lets go of the bar: builds it, if it may stand there.</summary>
    /// <param name="forceEnd">Whether it goes without a trace.</param>
    /// <param name="changePos">Whether its end follows the finger once more.</param>
    public void EndCreate(GridPointView? view, PointerEvent? pointer, bool forceEnd, bool changePos)
    {
        if (view == null || !isCreating)
            return;

        evtdt = pointer;
        HidePreviews();
        var (grid, end) = (BraskGame.Grid, curEndPoint!);
        var wasPulled = false;
        if (!forceEnd)
        {
            CreatingClamp(true, out _, changePos);
            var place = end.posInGrid;
            wasPulled = place != startPosition;
            if (grid.allPoints.TryGetValue(place, out var there))
            {
                grid.DeletePoint(end, isEnd: true);
                end = there;
            }

            if (Build(end))
                wasPulled = false;
        }

        isCreating = false;
        if (!grid.allPoints.ContainsValue(end))
            grid.DeletePoint(end, isEnd: true);
        curEndPoint = null;
        ShowReach(null);
        BraskGame.Bridge.RecacMoney(0);
        if (wasPulled)
            Refusal.Show(view.gridPoint!.meshRenderer.Object);
    }

    /// <summary>Makes a bar of a kind between two points.</summary>
    public void CreateBar(BraskReferObject kind, GridPoint a, GridPoint b)
    {
        var support = Scene.Create(kind.GetRefer<Supports>()!.Object, barParent).Get<Supports>();
        support.selfTemplateRefer = kind;
        support.UpdateCreatedBar(a.Transform.Position, b.Transform.Position);
        if (!BraskGame.Bridge.TryAddConnection(a, b, support))
        {
            BraskGame.Bridge.DeleteSupport(support);
            return;
        }

        support.SetPoint(a, b);
        support.SetRigidbodyDynamic(false);
    }

    public virtual void OnDoubleClickDestroySupport(Supports support)
    {
        var bridge = BraskGame.Bridge;
        if (!bridge.TryGetSupportConnections(support, out var pair) || !bridge.RemoveConnection(pair!.a, pair.b, out _))
            return;

        bridge.DeleteSupport(support);
        BraskGame.Snapshots.Snapshot();
        BraskGame.PlaySound(support.config.destroySfx);
        BraskGame.ShowEffect("SupportBreakPuff", support.Transform.Position with { Z = depth - 1 });
        BraskGame.Vibrate(HapticType.MediumImpact);
    }

    /// <summary>Whether a point may be there.</summary>
    public bool CheckRaycastEnviroment(Vector2 pos) => (isCreating || isMoving) && Physics2D.FindAt(pos, terrain) == null;

    /// <summary>Whether the way between two places is free.</summary>
    public bool CheckRaycastTwoPoint(Vector2 pos1, Vector2 pos2) => Physics2D.CastLine(pos1, pos2, terrain) == null;

    /// <summary>Whether there is no bar yet that leads the same way from one of the two.</summary>
    public bool CheckSameDirection(Vector2 posFrom, Vector2 posEnd)
    {
        foreach (var pair in BraskGame.Bridge.connections.Keys)
        {
            var (a, b) = (pair.a.posInGrid, pair.b.posInGrid);
            if ((a == posEnd && IsSameWay(b - a, posFrom - posEnd)) || (b == posEnd && IsSameWay(a - b, posFrom - posEnd))
                || (a == posFrom && IsSameWay(b - a, posEnd - posFrom)) || (b == posFrom && IsSameWay(a - b, posEnd - posFrom)))
                return false;
        }

        return true;
    }

    private static bool IsSameWay(Vector2 a, Vector2 b) => MathF.Abs((a.X * b.Y) - (a.Y * b.X)) < 1e-4f && Vector2.Dot(a, b) > 0;

    /// <summary>The point of the grid nearest to a place that a bar from the start can reach.</summary>
    private Vector2 Clamp(Vector2 place)
    {
        var clamped = GridMgr.Snap(startPosition + Shorten(place - startPosition, maxLength));
        return Vector2.Distance(clamped, startPosition) > maxLength ? GridMgr.Snap(startPosition + Shorten(place - startPosition, maxLength - 0.5f)) : clamped;
    }

    private static Vector2 Shorten(Vector2 way, float length) => way.Length() > length ? way * (length / way.Length()) : way;

    /// <summary>Never so much that another row of the grid is meant than the one below the finger.</summary>
    private float FindLift(float extra)
    {
        var row = mainCam.WorldToScreen(new Vector3(0, GridMgr.GridWdth, depth)) - mainCam.WorldToScreen(new Vector3(0, 0, depth));
        return MathF.Min(Screen.Height * extra, row.Y / 3);
    }

    private void FollowFinger() => cursorPos = evtdt!.Position + new Vector2(0, lift);

    private void AddNearby(Vector2 end)
    {
        foreach (var (place, point) in BraskGame.Grid.allPoints)
        {
            if (place == startPosition || place == end || Vector2.Distance(place, end) >= maxLength || BraskGame.Bridge.ContainsConnection(point, curEndPoint!))
                continue;

            var inset = Vector2.Normalize(place - end) * BraskGame.Edition.ClearEnds;
            if (Physics2D.CastLine(end + inset, place - inset, obstacles) == null)
                pointList.Add(point);
        }
    }

    /// <returns>Whether there was anything to build.</returns>
    private bool Build(GridPoint end)
    {
        var place = end.posInGrid;
        if (!CheckRaycastEnviroment(place))
            return false;

        var bridge = BraskGame.Bridge;
        var ends = pointList.FindAll(point => point != end && CheckRaycastTwoPoint(point.posInGrid, place) && CheckSameDirection(point.posInGrid, place) && bridge.CanAddConnection(point, end));
        if (ends.Count == 0)
            return false;

        BraskGame.Grid.AddGridPoint(place, end);
        foreach (var point in ends)
            CreateBar(curTemplate, point, end);
        BraskGame.PlaySound(Kind.config.placeSfx);
        BraskGame.ShowEffect("Dust", new Vector3(place, depth - 0.5f));
        BraskGame.Vibrate(HapticType.SoftImpact);
        Reconnect();
        foreach (var pair in bridge.connections.Keys.ToList())
            bridge.TryReConnectPointInConnection(pair, end);
        BraskGame.Snapshots.Snapshot();
        return true;
    }

    /// <summary>Parts all bars that overlap.</summary>
    private static bool Reconnect()
    {
        var (bridge, seen, hasChanged) = (BraskGame.Bridge, new HashSet<ReconnectionPair>(), false);
        var pairs = bridge.connections.Keys.ToList();
        foreach (var first in pairs)
            foreach (var second in pairs)
                if (first != second && bridge.TryReConnectionCheck(first, second, out var overlap) && seen.Add(overlap!.Value))
                    hasChanged |= bridge.TryReConnection(first, second);
        return hasChanged;
    }

    /// <summary>Shows what letting go would build, and what it would cost.</summary>
    private void PreviewCreation()
    {
        CreatingClamp(false, out var end);
        var (kind, bridge, cost) = (Kind, BraskGame.Bridge, 0f);
        var isFree = CheckRaycastEnviroment(end);
        var there = BraskGame.Grid.allPoints.GetValueOrDefault(end);
        for (var i = 0; i < pointList.Count; i++)
        {
            var (point, place) = (pointList[i], pointList[i].posInGrid);
            if (place == end || (there != null && bridge.ContainsConnection(point, there)))
                continue;

            var canAdd = isFree && CheckRaycastTwoPoint(place, end) && CheckSameDirection(place, end);
            var isMeant = i == 0 || isAutoConnect;
            if (canAdd && isMeant)
                cost += kind.config.moneyCostPerMeter * Vector2.Distance(place, end);
            Preview(curEndPoint!, point, canAdd, isMeant, kind.config.previewColor);
        }

        bridge.RecacMoney(cost);
    }

    private void Preview(GridPoint from, GridPoint to, bool canAdd, bool isAutoOn, Color color)
    {
        var view = BraskGame.PoolObject<SupportPreviewView>("SupportPreview", BraskGame.Controls.worldCanvasOverlay!.Object)!;
        view.Transform.LocalScale = Vector3.One;
        view.Object.MoveToBack();
        view.Bind(from, to, canAdd, isAutoOn, color);
        supportPreviewViews.Add(view);
    }

    private void HidePreviews()
    {
        foreach (var view in supportPreviewViews)
            BraskGame.ReturnObject(view);
        supportPreviewViews.Clear();
        foreach (var view in canMovePreviewViews)
            BraskGame.ReturnObject(view);
        canMovePreviewViews.Clear();
    }

    private void ShowReach(Vector2? center)
    {
        if (reach == null)
            return;

        reach.Enabled = center != null;
        if (center == null)
            return;

        reach.Transform.Position = new Vector3(center.Value, depth);
        reach.Transform.LocalScale = new Vector3(maxLength / 2, maxLength / 2, 1);
    }
}
