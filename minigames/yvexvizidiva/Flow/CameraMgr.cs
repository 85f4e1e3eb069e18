using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>
/// Shows the whole level while it is played, whatever shape the window has, and comes closer at the beginning and at the end.
/// Without a level it follows the worm's head.
/// </summary>
public sealed class CameraMgr : CameraMgr<BraskGame>
{
    private const float NearSize = 5;
    private const float LeastSize = 7.5f; // so that the buttons stay below the level
    private const float Margin = 0.9f; // from the middle of the outermost cells
    private const float Rest = 0.01f; // so little beside a cell is still in it
    private const float ZoomTime = 0.5f;
    private const float Pace = 5;

    public Vector3 offset;

    /// <summary>What it follows; without one, it stays where it is.</summary>
    [NotStored]
    public Transform? target;

    [NotStored]
    public Vector3 targetPos;

    [NotStored]
    public Vector3 initPos;

    /// <summary>Half the height that it sees while it follows the head.</summary>
    [NotStored]
    public float orthoSize;

    private int columns; // of the level

    // The outermost cells that are seen; the worm may crawl out of the level.
    private float left;
    private float right;

    private bool isNear;
    private Tween? zoom;

    private float SizeNow =>
        isNear ? NearSize / Wideness
        : columns == 0 ? orthoSize / Wideness
        : Math.Max(LeastSize, (((right - left) / 2) + Margin) * Screen.Height / Screen.Width);

    public void SetTarget(Transform? target) => this.target = target;

    public void CamAnim()
    {
        SetSize(NearSize / Wideness);
        Zoom(near: false);
    }

    public void CamAnim2()
    {
        if (target != null)
            targetPos = target.Position + offset;
        Zoom(near: true);
    }

    /// <summary>The level that is played from now on.</summary>
    internal void Fit(LevelMap map)
    {
        columns = map.Rows.Max(static row => row.Length);
        (left, right) = (0, columns - 1);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        initPos = targetPos = mainCam!.Transform.Position;
    }

    protected override void OnStart() => orthoSize = mainCam!.OrthographicSize;

    protected override void OnLateUpdate()
    {
        if (target != null && !isNear)
            Follow(target.Position);

        var part = Math.Min(1, Time.Step * Pace);
        if (zoom is not { IsDone: false })
            SetSize(float.Lerp(mainCam!.OrthographicSize, SizeNow, part));
        var camera = mainCam!.Transform;
        camera.Position = Vector3.Lerp(camera.Position, targetPos, part);
    }

    private void Follow(Vector3 head)
    {
        if (columns == 0)
        {
            targetPos = head + offset;
            return;
        }

        // A head on its way out counts as there already: after a loss the view stays where it is.
        (left, right) = (MathF.Min(0, MathF.Floor(head.X + Rest)), MathF.Max(columns - 1, MathF.Ceiling(head.X - Rest)));
        targetPos = initPos with { X = (left + right) / 2 };
    }

    private void Zoom(bool near)
    {
        isNear = near;
        zoom?.Kill();
        zoom = Tweens.To(this, () => mainCam!.OrthographicSize, SetSize, SizeNow, ZoomTime);
    }

    private void SetSize(float size)
    {
        if (mainCam!.OrthographicSize != size)
            mainCam.OrthographicSize = uiCam!.OrthographicSize = size;
    }
}
