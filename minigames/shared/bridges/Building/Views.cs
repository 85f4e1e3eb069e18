using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>Shows a bar that isn't there yet.</summary>
public sealed class SupportPreviewView : BraskNode<BraskGame>
{
    private static readonly Color suggested = new(1, 1, 1, 0.45f);
    private static readonly Color refused = new(0.92f, 0.26f, 0.38f, 0.7f);

    public Image img = null!;

    private GridPoint? fromPoint;
    private GridPoint? toPoint;

    /// <param name="canAdd">Whether it may stand there.</param>
    /// <param name="isAutoOn">Whether it would be built now, or only could be.</param>
    /// <param name="color">That of the kind.</param>
    public void Bind(GridPoint from, GridPoint to, bool canAdd, bool isAutoOn, Color color)
    {
        (fromPoint, toPoint) = (from, to);
        img.Color = !canAdd ? refused : isAutoOn ? color : suggested;
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        if (fromPoint == null || toPoint == null)
            return;

        var (from, to) = (GridPointView.FindPlace(Transform, fromPoint.Place), GridPointView.FindPlace(Transform, toPoint.Place));
        var way = to - from;
        Transform.LocalPosition = (from + to) / 2;
        Transform.LocalAngles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        img.UiRect.SizeDelta = img.UiRect.SizeDelta with { X = way.Length() };
    }
}

/// <summary>Marks where a point can go.</summary>
public sealed class CanMovePreviewView : BraskNode<BraskGame>
{
    public Image img = null!;

    public void SetColor(Color color) => img.Color = color;
}

/// <summary>A ring that fills while a point is pressed.</summary>
public sealed class PressProgressView : BraskNode<BraskGame>
{
    public Image ProgressImage = null!;

    public void SetProgress(float progress) => ProgressImage.FillAmount = progress;
}

/// <summary>A line on a bar, which tells its load by its colour.</summary>
public sealed class PressureBarView : Component
{
    public LineRenderer lineRenderer = null!;
    public Color calm = Color.White;
    public Color strained = Color.White;
    public Color broken = Color.White;

    public void SetPressure(Vector3 start, Vector3 end, bool isBroken, float maxLoadPercent)
    {
        var color = isBroken ? broken : Color.Lerp(calm, strained, maxLoadPercent);
        lineRenderer.SetColors(color, color);
        lineRenderer.Points.Clear();
        lineRenderer.Points.Add(start with { Z = Transform.Position.Z });
        lineRenderer.Points.Add(end with { Z = Transform.Position.Z });
    }
}
