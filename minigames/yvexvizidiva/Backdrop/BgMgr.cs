using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>The background, which comes closer with the camera.</summary>
public sealed class BgMgr : BraskSceneSingleton<BraskGame, BgMgr>
{
    private const float Near = 1.1f;
    private const float ZoomTime = 1;

    [NotStored]
    public Vector3 initScaler;

    private Tween? _tween;

    public void BgAnim()
    {
        Transform.LocalScale = initScaler * Near / CameraMgr.Wideness;
        ScaleTo(initScaler / CameraMgr.Wideness);
    }

    public void BgAnim2() => ScaleTo(initScaler * Near / CameraMgr.Wideness);

    protected override void OnStart() => initScaler = Transform.LocalScale;

    private void ScaleTo(Vector3 scale)
    {
        _tween?.Kill();
        _tween = Transform.ScaleTo(scale, ZoomTime);
    }
}
