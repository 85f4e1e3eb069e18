using Engine;

/// <summary>Keeps the width that its camera sees in an upright picture of 720 by 1280, whatever the screen's shape.</summary>
public class CardCameraFit : Component
{
    protected override void OnCreate()
    {
        var camera = Get<Camera>();
        camera.OrthographicSize = camera.OrthographicSize * 720 / 1280 * Screen.Height / Screen.Width;
    }
}
