using System.Globalization;
using Engine;

namespace War.Script;

/// <summary>
/// The player's volumes, in decibels, by the number of their group: 0 all, 1 buttons, 2 effects, 3 music. They can be set
/// before there is a mixer.
/// </summary>
public sealed class SoundEngine : Component
{
    public static string[] volumeProperty { get => Now.VolumeProperty; set => Now.VolumeProperty = value; }
    public static float[] volumes { get => Now.Volumes; set => Now.Volumes = value; }
    public static bool[] muted { get => Now.Muted; set => Now.Muted = value; }

    public SoundMixer? mixer;

    private const float Silence = -80;
    private const float Loudest = 20;

    /// <summary>Hands the mixer to those who have sounds of their own, as the battle.</summary>
    public static event Action<SoundMixer>? Created { add => Now.Created += value; remove => Now.Created -= value; }

    public static SoundEngine? Instance { get => Now.Instance; set => Now.Instance = value; }

    public static void SetVolume(int group, float volume)
    {
        if (!IsGroup(group))
            return;

        volumes[group] = volume;
        Apply(group, Math.Clamp(volume, Silence, Loudest));
    }

    /// <returns>What was set, even if it is louder than can be.</returns>
    public static float GetVolume(int group) => IsGroup(group) ? volumes[group] : 1;

    public static void SetMute(int group, bool mute)
    {
        if (!IsGroup(group))
            return;

        muted[group] = mute;
        if (Apply(group, volumes[group]) is { } decibels)
            Log.Info(string.Create(CultureInfo.InvariantCulture, $"Set {volumeProperty[group]} to {decibels}dB"));
    }

    public static bool GetMute(int group) => IsGroup(group) && muted[group];

    /// <summary>Sets any volume of the mixer that has that group.</summary>
    public static void SetFloat(string group, string name, float value) => MusicController.FindGroup(MixerOf(Instance), group)?.Mixer.SetVolume(name, value);

    public static void SyncProperty()
    {
        for (var group = 0; group < volumes.Length; group++)
            Apply(group, volumes[group]);
    }

    protected override void OnCreate()
    {
        Instance = this;
        if (mixer != null)
            Now.Created?.Invoke(mixer);
    }

    protected override void OnStart() => SyncProperty();

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    private static bool IsGroup(int group) => group >= 0 && group < volumes.Length;

    private static SoundMixer? MixerOf(SoundEngine? engine) => engine != null ? engine.mixer : null;

    /// <returns>What the group has been set to, if there is a mixer.</returns>
    private static float? Apply(int group, float volume)
    {
        var mixer = MixerOf(Instance);
        if (mixer == null)
            return null;

        var decibels = muted[group] ? Silence : volume;
        mixer.SetVolume(volumeProperty[group], decibels);
        return decibels;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public string[] VolumeProperty = ["VolumeMaster", "VolumeUI", "VolumeSFX", "VolumeBGM"];
        public float[] Volumes = new float[4];
        public bool[] Muted = new bool[4];
        public Action<SoundMixer>? Created;
        public SoundEngine? Instance;
    }
}
