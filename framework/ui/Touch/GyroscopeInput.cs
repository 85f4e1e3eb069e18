using Engine;

namespace War.UI;

/// <summary>Tells in each frame how the device has turned, in radians. Most desktops have no gyroscope: there it stays still.</summary>
public class GyroscopeInput : Component
{
    [NotStored]
    public bool m_IsEnable;

    [NotStored]
    public GetGyroscopeInput? onGetGyroscopeInput;

    public delegate void GetGyroscopeInput(float x, float y, float z);

    protected override void OnEnable() => m_IsEnable = Gyroscope.Enabled = true;

    protected override void OnDisable() => m_IsEnable = Gyroscope.Enabled = false;

    protected override void OnUpdate()
    {
        if (!m_IsEnable || onGetGyroscopeInput == null)
            return;

        var turned = Gyroscope.RotationRate * Time.Step;
        onGetGyroscopeInput(turned.X, turned.Y, turned.Z);
    }

    protected override void OnDestroy() => onGetGyroscopeInput = null;
}
