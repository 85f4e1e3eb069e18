using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>Can be pushed, alone or in a row, and falls when nothing carries it.</summary>
public sealed class Box : GridNode
{
    internal const int FallRange = 20;
    internal const float TimePerCell = 0.05f;
    private const float PushTime = 0.1f;
    private const float RevertTime = 0.05f;
    private const float Width = 0.05f;

    public Renderer render = null!;

    /// <summary>What a line is copied from; without it, there is no outline.</summary>
    public LineRenderer? line;

    /// <summary>Whether it is falling.</summary>
    [NotStored]
    public bool isDroping;

    private VisualMove? visible;
    private bool isDrawn;
    private bool isOut; // of the level

    /// <summary>What moves when the box is seen to move.</summary>
    public Transform renderParent => render.Object.Parent!.Transform;

    protected override bool IsShown
    {
        get => !isOut;
        set
        {
            isOut = !value;
            render.Enabled = value;
        }
    }

    /// <summary>What has fallen out of the level carries nobody any more.</summary>
    internal override bool IsOnGrid => base.IsOnGrid && !isOut;

    private VisualMove Visible => visible ??= new VisualMove(this, renderParent);

    /// <summary>Whether it can be pushed: there must be an empty cell behind it, or behind the row of boxes.</summary>
    public bool CanMove(Cell direction)
    {
        var cell = gridIndex;
        while (Grid.Find(cell) is Box)
            cell += direction;
        return Grid.Find(cell) == null;
    }

    public void Move(Cell direction)
    {
        var target = gridIndex + direction;
        if (Grid.Find(target) is Box next)
            next.Move(direction);

        Grid.Remove(gridIndex);
        RenderMoveTo(target.ToWorld(), 0, PushTime);
        Grid.TryAdd(target, this, force: true);
        StartRoutine(Drop());
    }

    /// <summary>Falls after a push.</summary>
    public IEnumerator<Wait> Drop()
    {
        if (isDroping)
            yield break;

        isDroping = true;
        yield return Wait.Seconds(PushTime);
        var offset = MeasureFall();
        if (offset > 0)
        {
            // It holds its new place from now on, so that nothing else can fall into it.
            FallBy(offset);
            yield return Wait.Seconds(TimeOf(offset));
            if (isOut)
                render.Enabled = false;
            else
                Land();
        }

        isDroping = false;
        Grid.UpdateDici();
    }

    /// <summary>Falls with all boxes that stand on it.</summary>
    public void Drop2()
    {
        if (isDroping || isOut)
            return;

        var offset = MeasureFall();
        if (offset > 0)
            DropTo2(offset);
        Grid.UpdateDici();
    }

    public void RenderMoveTo(Vector3 point, float delay, float duration) => Visible.Start(point, delay, duration);

    public void RenderMoveTo(Vector3 point, Ease ease, float delay, float duration) => Visible.Start(point, delay, duration, ease);

    public void KillCo()
    {
        StopRoutines();
        Visible.Stop();
        isDroping = false;
    }

    /// <summary>Draws the edges of the front, and those of the back that aren't hidden by it.</summary>
    public void DrawLine()
    {
        if (line == null || isDrawn)
            return;

        isDrawn = true;
        var parent = renderParent.Object;
        var (front, back, middle) = (new Vector3(-0.5f, -0.68f, -1.01f), new Vector3(-0.52f, -0.68f, 4.01f), new Vector3(-0.52f, -0.68f, 0));
        Outline.DrawEdge(line, parent, front, 0, Width);
        Outline.DrawEdge(line, parent, front, 3, Width);
        Outline.DrawEdge(line, parent, back, 1, Width);
        Outline.DrawEdge(line, parent, back, 2, Width);
        Outline.Draw(line, parent, middle, new Vector3(-0.01f, 0, -1.06f), new Vector3(-0.01f, 0.001f, 4.01f), Width);
        Outline.Draw(line, parent, middle, new Vector3(1.01f, 1, -1.06f), new Vector3(1.01f, 1.001f, 4.01f), Width);
    }

    protected override void StopMoving() => KillCo();

    protected override void GoBackTo(Cell cell) => RenderMoveTo(cell.ToWorld(), 0, RevertTime);

    private static float TimeOf(int offset) => (offset * TimePerCell) + TimePerCell;

    private static void Land()
    {
        Haptics.Play(HapticType.MediumImpact);
        Sounds.Play("Body Drop", 1, 5);
    }

    private int MeasureFall()
    {
        for (var depth = 1; depth <= FallRange; depth++)
        {
            var below = Grid.Find(gridIndex.Below(depth));
            if (below != null && below is not Dici)
                return depth - 1;
        }

        return FallRange;
    }

    private void DropTo2(int offset)
    {
        Log.Info($"DropTo2 {Object.Name}");
        var cell = gridIndex;
        for (var box = this; box != null; box = Grid.Find(cell) as Box)
        {
            Log.Info("DropTo 2");
            box.FallBy(offset);
            if (box.Object.ActiveInScene)
                box.StartRoutine(box.MarkFall(offset));
            cell += Cell.Up;
        }

        if (Object.ActiveInScene && offset < FallRange)
            StartRoutine(LandLater(offset));
    }

    private void FallBy(int offset)
    {
        var from = gridIndex;
        Grid.Remove(from);
        RenderMoveTo(from.Below(offset).ToWorld(), Ease.InQuad, 0, offset * TimePerCell);
        isOut = offset == FallRange;
        if (!isOut)
            Grid.TryAdd(gridIndex, this);
        else if (Object.ActiveInScene)
            StartRoutine(Sink(from));
    }

    private static IEnumerator<Wait> Sink(Cell from)
    {
        yield return Wait.Seconds(Pond.TimeFrom(from));
        Pond.Splash(from.X);
    }

    private IEnumerator<Wait> MarkFall(int offset)
    {
        isDroping = true;
        yield return Wait.Seconds(TimeOf(offset));
        isDroping = false;
        render.Enabled = !isOut;
    }

    private static IEnumerator<Wait> LandLater(int offset)
    {
        yield return Wait.Seconds(TimeOf(offset));
        Land();
    }
}
