using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

public enum HapticType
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

/// <summary>Lets the device vibrate, unless the game has trouble to keep up.</summary>
public abstract class VibrationMgr<TGame> : BraskSceneSingleton<TGame, VibrationMgr<TGame>> where TGame : BraskGame<TGame>
{
    /// <summary>The frame rate below which nothing vibrates.</summary>
    public int minFps = 35;

    private float lastVibTime = float.NegativeInfinity;

    public bool isOn { get; set; } = true;

    /// <summary>The least seconds between two presets.</summary>
    protected virtual float Pause => 0;

    private bool MayPlay
    {
        get
        {
            var rate = BraskGame<TGame>.GetMgr<FpsMgr<TGame>>();
            return isOn && (rate == null || rate.fps >= minFps);
        }
    }

    /// <summary>Plays a preset if the game has a manager for that.</summary>
    public static void Vibrate(HapticType preset)
    {
        var vibration = BraskGame<TGame>.GetMgr<VibrationMgr<TGame>>();
        if (vibration != null)
            vibration.PlayPreset(preset);
    }

    public void PlayEmphasis(float strengh, float frequency)
    {
        if (MayPlay)
            MiniVibration.PlayEmphasis(strengh, frequency);
    }

    public void PlayConstant(float strengh, float frequency, float duration)
    {
        if (MayPlay)
            MiniVibration.PlayConstant(duration, strengh, frequency);
    }

    public void PlayPreset(HapticType presetType)
    {
        if (!MayPlay || Time.Now - lastVibTime < Pause)
            return;

        lastVibTime = Time.Now;
        MiniVibration.PlayPreset((MiniVibration.PresetType)presetType);
    }
}
