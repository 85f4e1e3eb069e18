using BraskG;
using Engine;

namespace YvexViziDiva;

internal static class Sounds
{
    private const float Duration = 2;

    public static void Play(string name)
    {
        var sounds = BraskGame.GetMgr<BraskSfxMgr>();
        if (sounds != null)
            sounds.PlaySfxForAWhile(name, Duration, 1);
    }

    /// <summary>Plays one of several sounds that are numbered.</summary>
    public static void Play(string name, int first, int last) => Play($"{name} {Chance.Range(first, last + 1)}");
}

internal static class Haptics
{
    public static void Play(HapticType preset)
    {
        var vibration = BraskGame.GetMgr<VibrationMgr>();
        if (vibration != null)
            vibration.PlayPreset(preset);
    }
}
