using System.Numerics;
using Bridges;
using Engine;
using Vesk.MiniGameBase;

namespace YvexDrawBridge;

public enum EDrawStep
{
    Start,
    StartDrawRoad,
    EndDrawRoad,
    StartDrawSupport,
    EndDrawSupport,
    EndDrawLine,
    End,
}

/// <summary>Turns lines into bridges: first a road from each point where one begins, then as many props as there is ink for.</summary>
public sealed class BarCreatorUIMgr : Bridges.BarCreatorUIMgr, IPointerDown, IPointerUp
{
    /// <summary>The distance between two places of a line that are kept.</summary>
    private const float Interval = 0.1f;

    /// <summary>How far from a start point a finger may begin.</summary>
    private const float StartReach = 2.5f;

    /// <summary>How far from a road a prop may end that is meant to hold it.</summary>
    private const float RoadReach = 1.5f;

    /// <summary>The same for the end of a road that has stopped halfway; beside it, props begin.</summary>
    private const float EndReach = 1;

    /// <summary>With less ink than that, nothing can be drawn.</summary>
    private const float LeastInk = 0.5f;

    /// <summary>The lines that follow the finger.</summary>
    public LineRenderer roadLine = null!;
    public LineRenderer supportLine = null!;

    private readonly List<Vector2> line = [];
    private readonly List<Vector2> openStarts = [];
    private readonly Stack<(float Road, float Support, List<Vector2> Starts)> before = []; // each step that can be taken back
    private SoundSource? crayon;
    private PointerEvent? finger;
    private float tempLength; // of the line so far
    private bool isRoad; // and no prop
    private bool isDry;

    /// <summary>The end from the start of a run until the player can draw again.</summary>
    public EDrawStep eStpe
    {
        get => CanDraw ? field : EDrawStep.End;
        private set;
    }

    public float realRoadLineLength { get; private set; }

    public float realSupportLineLength { get; private set; }

    private static bool CanDraw => BraskGame.GetMgr<Bridges.ProgressMgr>()!.curState == "drawing";

    private static SpanLevel Level => BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!;

    private static SupportsMgr Bridge => BraskGame.GetMgr<SupportsMgr>()!;

    private static SnapshotMgr Steps => BraskGame.GetMgr<SnapshotMgr>()!;

    private static Bridges.GridMgr Grid => BraskGame.GetMgr<Bridges.GridMgr>()!;

    private static CameraMgr View => (CameraMgr)BraskGame.GetMgr<Bridges.CameraMgr>()!;

    private static SpanUIMgr Controls => (SpanUIMgr)BraskGame.GetMgr<Bridges.SpanUIMgr>()!;

    private float RoadInk => Level.config.maxRoadLength - realRoadLineLength;

    private float PropInk => Level.config.maxSupportLength - realSupportLineLength;

    private float Ink => isRoad ? RoadInk : PropInk;

    /// <summary>Begins a level, with all its ink.</summary>
    public void DrawInit()
    {
        finger = null;
        if (before.Count > 0)
            Controls.InviteToTakeBack();
        (realRoadLineLength, realSupportLineLength, eStpe) = (0, 0, EDrawStep.Start);
        openStarts.Clear();
        openStarts.AddRange(Level.startPos);
        roadLine.Points.Clear();
        supportLine.Points.Clear();
        Controls.roadInk.Init(Level.config.maxRoadLength);
        Controls.woodInk.Init(Level.config.maxSupportLength);
        ShowStep();
    }

    /// <summary>What is drawn, and will go, can be taken back.</summary>
    public void KeepBridge()
    {
        if (realRoadLineLength + realSupportLineLength == 0)
            return;

        NoteStep();
        Steps.saveMapStack.Push(Steps.curMap!);
        realRoadLineLength = realSupportLineLength = 0;
    }

    /// <summary>After a run the bridge is gone, but can be taken back.</summary>
    public void OfferLastBridge()
    {
        if (before.Count > 0 && Level.Find<DrawPlayerGuid>() == null)
            Controls.PointAtTakeBack();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        Controls.EndPointing();
        if (finger != null || Input.AllTouches.Count > 1 || !CanDraw)
            return;

        line.Clear();
        var place = FindPlace(pointer.Position);
        var end = FindRoadEnd(place);
        isRoad = openStarts.Count > 0 || end != null;
        if (Ink < LeastInk)
        {
            Refuse();
            return;
        }

        if (end != null)
        {
            place = end.posInGrid;
        }
        else if (isRoad && Grid.allPoints.TryGetValue(openStarts.MinBy(start => Vector2.Distance(start, place)), out var start)) // if it is gone, anywhere
        {
            if (Vector2.Distance(start.posInGrid, place) > StartReach)
            {
                Refusal.Show(start.meshRenderer.Object, 0.4f);
                return;
            }

            place = start.posInGrid;
        }

        (finger, tempLength, isDry) = (pointer, 0, false);
        eStpe = isRoad ? EDrawStep.StartDrawRoad : EDrawStep.StartDrawSupport;
        line.Add(place);
        var pin = isRoad ? GetView(Grid.allPoints.GetValueOrDefault(place)) : null;
        if (pin != null)
            pin.SetRoate(false); // the player has found it
        Controls.ShowCancelPanel(true);
        crayon = BraskGame.GetMgr<SpanSfxMgr>()!.PlaySfx("draw");
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (finger != pointer)
            return;

        View.GoBack();
        Follow();
        if (!isRoad)
            View.ComeNear(pointer.Position, tempLength);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (finger == pointer)
            EndLine(Controls.IsOnCancelPanel(pointer.Position));
    }

    /// <summary>Two taps delete a bar, as in the other games. A line that was drawn is no tap.</summary>
    public override void OnPointerClick(PointerEvent pointer)
    {
        if (line.Count < 2)
            base.OnPointerClick(pointer);
    }

    /// <summary>Its ink is gone, but where no road begins any more, the player may draw another one.</summary>
    public override void OnDoubleClickDestroySupport(Supports support)
    {
        var ends = (support.startPosition, support.endPosition);
        var taken = Steps.saveMapStack.Count;
        base.OnDoubleClickDestroySupport(support);
        if (Steps.saveMapStack.Count == taken)
            return;

        NoteStep();
        if (support is Bar { isRoad: true } && RoadInk >= LeastInk)
            foreach (var start in Level.startPos)
                if (!openStarts.Contains(start) && (GridMgr.IsSame(start, ends.startPosition) || GridMgr.IsSame(start, ends.endPosition)))
                    openStarts.Add(start);
        ShowStep();
    }

    /// <summary>The ink of the last step is there again, after the bridge is.</summary>
    public void TakeInkBack()
    {
        Controls.EndPointing();
        if (!before.TryPop(out var step))
            return;

        (realRoadLineLength, realSupportLineLength) = (step.Road, step.Support);
        openStarts.Clear();
        openStarts.AddRange(step.Starts);
        eStpe = openStarts.Count > 0 ? EDrawStep.Start : EDrawStep.EndDrawRoad;
        ShowInk();
        ShowStep();
    }

    protected override void CallOff()
    {
        if (finger != null)
            EndLine(isCancelled: true);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (finger != null)
            Pulse(isRoad ? roadLine : supportLine);
    }

    /// <summary>What isn't laid yet fades and returns once a second.</summary>
    private static void Pulse(LineRenderer drawn)
    {
        var color = drawn.Colors.Keys[0].Color with { A = 0.5f + MathF.Abs((Time.Now % 1) - 0.5f) };
        drawn.SetColors(color, color);
    }

    /// <summary>Draws on to where the finger is, as long as there is ink. The line is laid when the finger is lifted, so that it can still go into the bin.</summary>
    private void Follow()
    {
        var goal = FindPlace(finger!.Position);
        while (!isDry && Vector2.Distance(line[^1], goal) > Interval)
        {
            if (tempLength + Interval > Ink)
            {
                isDry = true;
                Refuse();
                break;
            }

            line.Add(line[^1] + (Vector2.Normalize(goal - line[^1]) * Interval));
            tempLength += Interval;
        }

        Controls.PointAtCancelPanel(finger.Position);
        Show(isRoad ? roadLine : supportLine);
        (isRoad ? Controls.roadInk : Controls.woodInk).SyncProgress(Ink - tempLength);
    }

    private void EndLine(bool isCancelled)
    {
        finger = null;
        View.GlideBack();
        BraskGame.GetMgr<SpanSfxMgr>()!.BackSfx(crayon);
        Controls.ShowCancelPanel(false);
        roadLine.Points.Clear();
        supportLine.Points.Clear();

        var hasBuilt = !isCancelled && line.Count > 1 && (isRoad ? LayRoad() : LaySupport());
        if (hasBuilt)
        {
            NoteStep();
            if (isRoad)
                realRoadLineLength += tempLength;
            else
                realSupportLineLength += tempLength;
            BraskGame.GetMgr<SpanSfxMgr>()!.PlaySfxForAWhile("place", 1);
            Steps.Snapshot();
        }

        if (isRoad && hasBuilt)
            openStarts.RemoveAll(IsSettled);
        eStpe = !isRoad ? EDrawStep.EndDrawSupport : openStarts.Count == 0 ? EDrawStep.EndDrawRoad : EDrawStep.Start;
        ShowInk();
        ShowStep();
    }

    /// <summary>Whether no road has to begin at a start point any more: the line leads from it or to it, it is gone, or so is the ink.</summary>
    private bool IsSettled(Vector2 start) =>
        RoadInk < LeastInk || !Grid.allPoints.ContainsKey(start) || line.Exists(place => Vector2.Distance(place, start) <= StrokeCutter.AttachToLevel);

    private void ShowInk()
    {
        Controls.roadInk.SyncRealProgress(RoadInk);
        Controls.woodInk.SyncRealProgress(PropInk);
    }

    private void NoteStep() => before.Push((realRoadLineLength, realSupportLineLength, [.. openStarts]));

    /// <summary>A line along a bar that is there adds none, unless it goes a long way round.</summary>
    private bool LayRoad()
    {
        var points = Grid.allPoints.Values.Select(static point => (point.posInGrid, !point.notStatic)).ToList();
        var hasBuilt = false;
        foreach (var part in StrokeCutter.CutRoad(line, points))
            hasBuilt |= (part.Count > 3 || !AreJoined(part[0], part[^1])) && CreatAllBar(part, Bridge.roadTemplate);
        return hasBuilt;
    }

    private bool LaySupport()
    {
        var points = Grid.allPoints.Keys.ToList();
        return CreatAllBar(StrokeCutter.CutSupport(line, points, AreJoined).ConvertAll(HoldRoad), Bridge.woodTemplate);
    }

    /// <summary>Whoever draws a prop to the middle of a piece of road means its nearer end: there would be nothing to hold between them.</summary>
    private static Vector2 HoldRoad(Vector2 joint)
    {
        if (FindPoint(joint) != null)
            return joint;

        foreach (var support in Bridge.connections.Values)
            if (support is Bar { isRoad: true } road && Vector2.Distance(road.boxCollider.ClosestPoint(joint), joint) <= RoadReach)
                return Vector2.Distance(road.startPosition, joint) < Vector2.Distance(road.endPosition, joint) ? road.startPosition : road.endPosition;
        return joint;
    }

    /// <summary>Lays a bar from each joint to the next. Joints near a point are that point.</summary>
    private bool CreatAllBar(List<Vector2> joints, BraskG.BraskReferObject kind)
    {
        var hasBuilt = false;
        GridPoint? last = null;
        foreach (var joint in joints)
        {
            var point = FindPoint(joint);
            if (point == null)
                Grid.GetOrCreatePoint(new Vector3(joint, 0), out point);
            if (last != null && last != point && !Bridge.ContainsConnection(last, point))
            {
                CreateBar(kind, last, point);
                hasBuilt = true;
            }

            last = point;
        }

        return hasBuilt;
    }

    private static GridPoint? FindPoint(Vector2 place)
    {
        var (nearest, shortest) = ((GridPoint?)null, StrokeCutter.AttachInterval);
        foreach (var (key, point) in Grid.allPoints)
            if (Vector2.Distance(key, place) <= shortest)
                (nearest, shortest) = (point, Vector2.Distance(key, place));
        return nearest;
    }

    private static bool AreJoined(Vector2 a, Vector2 b)
    {
        var (from, to) = (FindPoint(a), FindPoint(b));
        return from != null && to != null && Bridge.ContainsConnection(from, to);
    }

    private void Show(LineRenderer shown)
    {
        shown.Points.Clear();
        foreach (var place in line)
            shown.Points.Add(new Vector3(place, depth));
    }

    private void Refuse() => (isRoad ? Controls.roadInk : Controls.woodInk).Shake();

    /// <summary>Marks what can be drawn now, and where a road begins or can go on.</summary>
    private void ShowStep()
    {
        var (isRoadNext, canGoOn) = (openStarts.Count > 0, false);
        foreach (var view in gridPointViews)
        {
            var isEnd = view.gridPoint != null && IsRoadEnd(view.gridPoint);
            canGoOn |= isEnd;
            view.SetRoate(isEnd || (view.gridPoint != null && openStarts.Exists(start => GridMgr.IsSame(start, view.gridPoint.posInGrid))));
        }

        Controls.roadInk.Select(isRoadNext || canGoOn);
        Controls.woodInk.Select(!isRoadNext && PropInk >= LeastInk);
        Controls.InviteToStart((isRoadNext ? RoadInk : PropInk) < LeastInk);
    }

    private GridPoint? FindRoadEnd(Vector2 place) =>
        Grid.allPoints.Values.FirstOrDefault(point => Vector2.Distance(point.posInGrid, place) <= EndReach && IsRoadEnd(point));

    /// <summary>Whether a road has stopped there halfway, between the banks.</summary>
    private bool IsRoadEnd(GridPoint point)
    {
        var pins = BraskGame.GetMgr<SpanLevelMgr>()!.curLevelTemplateGridPointPos;
        var x = point.posInGrid.X;
        return point.notStatic && RoadInk >= LeastInk && pins.Exists(pin => pin.X < x) && pins.Exists(pin => pin.X > x)
            && point.connectedSupports.Count(static support => support is Bar { isRoad: true }) == 1;
    }
}
