using Engine;

namespace ThiefBoard;

public sealed class CameraManager : SingletonNode<CameraManager>
{
    public Camera mainCam = null!;
    public Camera uiCam = null!;

    protected override void OnStart() => GameManager.Instance.Canvas.Camera = mainCam;
}
