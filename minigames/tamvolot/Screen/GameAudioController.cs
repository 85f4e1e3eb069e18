using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>The sounds of the game.</summary>
public sealed class GameAudioController : Component
{
    private const float ShortestPause = 0.07f;

    public SoundSource music = null!;
    public SoundSource effects = null!;

    /// <summary>Plays the bounces, each at its own pitch.</summary>
    public SoundSource bounces = null!;

    public SoundClip bounceSpawn = null!;
    public SoundClip bounceHide = null!;
    public SoundClip obstacleHit = null!;
    public SoundClip hornShort = null!;
    public SoundClip drivingAway = null!;
    public SoundClip finish = null!;
    public SoundClip button = null!;

    private static GameAudioController instance = null!;
    private static float lastBounceSpawnSound;
    private static float lastBounceHideSound;

    private static float Volume => GameSettings.GetFloat(GameSetting.Volume, 1);

    public static void PlayBounceSpawn(float pitch) => PlayBounce(instance.bounceSpawn, pitch, ref lastBounceSpawnSound);

    public static void PlayBounceHide(float pitch) => PlayBounce(instance.bounceHide, pitch, ref lastBounceHideSound);

    public static void PlayObstacleHitAudio() => Play(instance.obstacleHit);

    public static void PlayHornShortAudio() => Play(instance.hornShort);

    public static void PlayDrivingAwayAudio() => Play(instance.drivingAway);

    public static void PlayFinishAudio() => Play(instance.finish);

    public static void PlayButtonAudio() => Play(instance.button);

    public static void VibrateShort()
    {
        if (GameSettings.GetInt(GameSetting.Vibration, 1) != 0)
            MiniVibration.PlayPreset(MiniVibration.PresetType.LightImpact);
    }

    protected override void OnCreate()
    {
        instance = this;
        lastBounceSpawnSound = lastBounceHideSound = float.NegativeInfinity;
        music.Volume *= Volume * TamvoLotEnter.bgmVolume;
    }

    private static void Play(SoundClip clip) => instance.effects.PlayOneShot(clip, Volume * TamvoLotEnter.effectVolume);

    /// <summary>Many at once would only be noise.</summary>
    private static void PlayBounce(SoundClip clip, float pitch, ref float last)
    {
        if (Volume == 0 || Time.Now - last < ShortestPause)
            return;

        last = Time.Now;
        instance.bounces.Pitch = pitch;
        instance.bounces.PlayOneShot(clip, TamvoLotEnter.effectVolume);
    }
}
