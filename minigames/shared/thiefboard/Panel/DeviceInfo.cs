using Engine;

namespace ThiefBoard;

/// <summary>Screens by their shape.</summary>
public enum DeviceType
{
    iPad,
    Normal,
    AndroidNarrow,
    iPhoneX,
    SuperNarrow,
}

public static class DeviceInfo
{
    public static DeviceType CurrentDevice => ((float)Screen.Height / Screen.Width) switch
    {
        > 1.3f and < 1.4f => DeviceType.iPad,
        > 1.8f and < 2.1f => DeviceType.AndroidNarrow,
        > 2.1f and < 2.2f => DeviceType.iPhoneX,
        > 2.2f => DeviceType.SuperNarrow,
        _ => DeviceType.Normal,
    };
}

/// <summary>Makes its object smaller where the screen is wide.</summary>
public sealed class UIAdapter : Component
{
    protected override void OnStart()
    {
        if (DeviceInfo.CurrentDevice == DeviceType.iPad)
            Transform.LocalScale = new(0.8f);
    }
}
