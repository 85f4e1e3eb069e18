using CaptureImage;
using Engine;
using War.Base;

namespace Showcase.Diagnostics;

/// <summary>Takes a photo of the screen when the secret taps and the circle come, and hangs it up.</summary>
public sealed class SecretPhoto : Component
{
    [EmbbedUI("Board/Photo")]
    private readonly RawImage photo = null!;

    [EmbbedUI]
    private readonly Text Board_Hint_text = null!;

    protected override void OnStart()
    {
        EmbbedUI.MakeEmbbedUI(this, Object);
        InputMonitorMgr.Instance.AddInputMonitor("photo", Take, [1, 2, 3], isGestureDone: true, isTouch: false);
        Take();
    }

    protected override void OnUpdate() =>
        Board_Hint_text.Content = PointIsOverUI.IsOverUI() ? "This is the board." : "Tap left, middle, right, and draw a circle.";

    protected override void OnDestroy() => InputMonitorMgr.Instance.RemoveInputMonitor("photo");

    private void Take() => StartRoutine(TakePhoto());

    private IEnumerator<Wait> TakePhoto()
    {
        var camera = CaptureScreenshotMgr.Instance;
        yield return Wait.Seconds(0.3f);
        camera.CaptureScreenshot();
        yield return Wait.Seconds(0.2f);
        photo.Picture = Texture.Decode(File.ReadAllBytes(Directory.GetFiles(camera.ScreenshotPath()).Max()!));
        photo.Color = Color.White;
    }
}
