namespace Vesk.MiniGameBase;

/// <summary>Where mini-games ask the device to vibrate. Desktops have nothing that could.</summary>
public static class MiniVibration
{
    public enum PresetType
    {
        None = -1,
        Selection,
        Success,
        Warning,
        Failure,
        LightImpact,
        MediumImpact,
        HeavyImpact,
        RigidImpact,
        SoftImpact,
    }

    /// <summary>One short tap. Both values go from 0 to 1.</summary>
    public static void PlayEmphasis(float amplitude, float frequency)
    {
    }

    public static void PlayConstant(float duration, float amplitude, float frequency)
    {
    }

    public static void PlayPreset(PresetType presetType)
    {
    }
}
