using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>The sounds of the game.</summary>
public sealed class GameAudioController : Component
{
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

    private readonly Cooldown arrivals = new();
    private readonly Cooldown departures = new();

    private static float Volume => GameSettings.GetFloat(GameSetting.Volume, 1);

    public static void PlayBounceSpawn(float pitch) => PlayBounce(Now.Instance.bounceSpawn, pitch, Now.Instance.arrivals);

    public static void PlayBounceHide(float pitch) => PlayBounce(Now.Instance.bounceHide, pitch, Now.Instance.departures);

    public static void PlayObstacleHitAudio() => Play(Now.Instance.obstacleHit);

    public static void PlayHornShortAudio() => Play(Now.Instance.hornShort);

    public static void PlayDrivingAwayAudio() => Play(Now.Instance.drivingAway);

    public static void PlayFinishAudio() => Play(Now.Instance.finish);

    public static void PlayButtonAudio() => Play(Now.Instance.button);

    public static void VibrateShort()
    {
        if (GameSettings.GetInt(GameSetting.Vibration, 1) != 0)
            MiniVibration.PlayPreset(MiniVibration.PresetType.LightImpact);
    }

    protected override void OnCreate()
    {
        Now.Instance = this;
        music.Volume *= Volume * TamvoLotEnter.bgmVolume;
    }

    private static void Play(SoundClip clip) => Now.Instance.effects.PlayOneShot(clip, Volume);

    /// <summary>Many at once would only be noise.</summary>
    private static void PlayBounce(SoundClip clip, float pitch, Cooldown cooldown)
    {
        if (Volume == 0 || !cooldown.TryStart(0.07f))
            return;

        Now.Instance.bounces.Pitch = pitch;
        Now.Instance.bounces.PlayOneShot(clip);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public GameAudioController Instance = null!;
    }
}
