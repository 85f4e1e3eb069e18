using Engine;

namespace BoxRunner;

public enum SoundType
{
    SoundMusic,
    SoundEffect,
}

public enum SoundId
{
    SoundMain,
    UIBtn,
    Enemy_dead,
    MoveDown1,
    MoveDown2,
    MoveLeft,
    MoveRight,
    MoveUp1,
    MoveUp2,
    Player_ATK1,
    Player_ATK2,
    Player_atked,
    Player_dead,
    DOUBLE_KILL,
    MEGA_KILL,
    TRIPLE_KILL,
    win,
    lose,
    choose_pop_appear,
    choose_pop_element_select,
    unlock_skin,
    level_fade_in,
    level_fade_out,
    money_fall_2,
    combo1,
    combo2,
    combo3,
    combo4,
    combo5,
    combo6,
    combo7,
    combo8,
    combo9,
    combo10,
    combo11,
    combo12,
    combo13,
    combo14,
    combo15,
    combo16,
    combo17,
    claps,
    good,
    great,
    yeah,
    yahoo,
    LevelComplete,
    Merge,
}

public sealed class SoundInfo
{
    public SoundId id;
    public SoundType type = SoundType.SoundEffect;
    public SoundClip clip = null!;

    /// <summary>How high it is played.</summary>
    public float pitch = 1;
}

/// <summary>Plays the game's music and effects, as loud as the player wants them.</summary>
public sealed class SoundManager : Component
{
    private const float MusicVolume = 0.3f;

    public List<SoundInfo> soundInfos = [];

    /// <summary>Where its effects are mixed.</summary>
    public MixerGroup? effectGroup;

    public MixerGroup? musicGroup;

    public static SoundManager Instance => Scene.Get<SoundManager>();

    public SoundSource musicAudio { get; private set; } = null!;

    /// <summary>As many as have ever sounded at once.</summary>
    public List<SoundSource> effectAudios { get; } = [];

    public float volume
    {
        get => AppData.Instance.volume;
        set
        {
            AppData.Instance.volume = musicAudio.Volume = value;
            foreach (var source in effectAudios)
                source.Volume = value;
        }
    }

    public bool isMusicOn
    {
        get => AppData.Instance.isMusicOn;
        set
        {
            AppData.Instance.isMusicOn = value;
            MuteHost(!value);
            if (value)
                musicAudio.Play();
            else
                musicAudio.Stop();
        }
    }

    public bool isEffectOn
    {
        get => AppData.Instance.isEffectOn;
        set => AppData.Instance.isEffectOn = value;
    }

    public bool isVibrationOn
    {
        get => AppData.Instance.isVibration;
        set => AppData.Instance.isVibration = value;
    }

    private SceneObject effectRoot = null!;

    /// <param name="callback">Called when the sound has ended.</param>
    /// <param name="pitch">How much higher than usual.</param>
    public void Play(SoundId id, bool isLoop = false, Action? callback = null, float pitch = 1)
    {
        var info = soundInfos.Find(info => info.id == id);
        if (info == null || !(info.type == SoundType.SoundMusic ? PlayMusic(info) : PlayEffect(info, isLoop, pitch)))
            return;

        if (callback != null)
            Tweens.CallLater(info.clip.Length / (info.pitch * pitch), callback).For(this);
    }

    protected override void OnCreate()
    {
        musicAudio = Scene.Create("MusicRoot", Object).Add<SoundSource>();
        musicAudio.Loop = true;
        musicAudio.Group = musicGroup;
        effectRoot = Scene.Create("EffectRoot", Object);
    }

    protected override void OnStart()
    {
        MuteHost(!isMusicOn);
        Play(SoundId.SoundMain, isLoop: true);
    }

    protected override void OnDestroy() => MuteHost(false);

    /// <summary>The client plays a tune to the game, for which the game's switch counts too.</summary>
    private static void MuteHost(bool isMuted)
    {
        if (War.Script.MusicController.AS is var tune && tune != null)
            tune.Mute = isMuted;
    }

    private bool PlayMusic(SoundInfo info)
    {
        if (musicAudio.Clip == info.clip)
            return false;

        musicAudio.Clip = info.clip;
        if (!isMusicOn)
            return false;

        musicAudio.Volume = MusicVolume;
        musicAudio.Play();
        return true;
    }

    private bool PlayEffect(SoundInfo info, bool isLoop, float pitch)
    {
        if (!isEffectOn)
            return false;

        var source = effectAudios.Find(static source => !source.IsPlaying);
        if (source == null)
        {
            source = effectRoot.Add<SoundSource>();
            source.Group = effectGroup;
            source.Volume = volume;
            effectAudios.Add(source);
        }

        (source.Clip, source.Loop, source.Pitch) = (info.clip, isLoop, info.pitch * pitch);
        source.Play();
        return true;
    }
}
