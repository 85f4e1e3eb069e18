using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>Follows the worm's head, and comes closer at the beginning and at the end of a level.</summary>
public sealed class CameraMgr : CameraMgr<BraskGame>
{
    private const float NearSize = 5;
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

    /// <summary>Half the height that it sees while the level is played.</summary>
    [NotStored]
    public float orthoSize;

    private Tween? zoom;

    public void SetTarget(Transform? target) => this.target = target;

    public void CamAnim()
    {
        SetSize(NearSize / Wideness);
        ZoomTo(orthoSize / Wideness);
    }

    public void CamAnim2() => ZoomTo(NearSize / Wideness);

    protected override void OnCreate()
    {
        base.OnCreate();
        initPos = targetPos = mainCam!.Transform.Position;
    }

    protected override void OnStart() => orthoSize = mainCam!.OrthographicSize;

    protected override void OnLateUpdate()
    {
        if (target == null)
            return;

        targetPos = target.Position + offset;
        var camera = mainCam!.Transform;
        camera.Position = Vector3.Lerp(camera.Position, targetPos, Math.Min(1, Time.Step * Pace));
    }

    private void ZoomTo(float size)
    {
        zoom?.Kill();
        zoom = Tweens.To(this, () => mainCam!.OrthographicSize, SetSize, size, ZoomTime);
    }

    private void SetSize(float size) => mainCam!.OrthographicSize = uiCam!.OrthographicSize = size;
}
