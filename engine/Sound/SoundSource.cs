using System.Numerics;

namespace Engine;

/// <summary>Plays sounds. They pass in real time, whatever the time scale is, and whether or not there is a device to hear them.</summary>
public sealed class SoundSource : Component, ISoundOutput
{
    private const float MostToOneSide = 0.8f;

    private readonly List<Voice> voices = [];
    private SoundClip? clip;
    private Voice? main; // the one that plays the clip; all others are one-shots
    private bool endsWithSound;

    /// <summary>From 0 to 1.</summary>
    public float Volume = 1;

    /// <summary>How fast it plays, and so how high: 2 is an octave above the usual.</summary>
    public float Pitch = 1;

    public bool Loop;

    /// <summary>Plays on, but isn't heard.</summary>
    public bool Mute;

    /// <summary>Plays its clip whenever it is switched on.</summary>
    public bool PlaysOnEnable;

    /// <summary>The group of a mixer whose volume counts too.</summary>
    public MixerGroup? Group;

    /// <summary>How much its place in the world counts, from 0 (not at all) to 1.</summary>
    public float SpatialBlend;

    /// <summary>How near the listener must be to hear it in full.</summary>
    public float MinDistance = 10;

    /// <summary>From where on it can't be heard.</summary>
    public float MaxDistance = 100;

    /// <summary>What <see cref="Play()"/> plays. Another one ends what plays now.</summary>
    [Stored]
    public SoundClip? Clip
    {
        get => clip;
        set
        {
            if (!ReferenceEquals(clip, value)) // a destroyed one plays on, and equals null
                StopMain();
            clip = value;
        }
    }

    /// <summary>Whether any of its sounds is on its way.</summary>
    public bool IsPlaying => voices.Exists(static voice => !voice.IsPaused);

    /// <summary>The second of the clip at which it is; setting it goes on from there.</summary>
    public float Time
    {
        get => main != null ? (float)main.Time : 0;
        set
        {
            if (main == null)
                return;

            var wasPaused = main.IsPaused;
            Begin(value);
            if (main != null)
                main.IsPaused = wasPaused;
        }
    }

    /// <summary>Plays a sound at a place in the world, once.</summary>
    /// <returns>What plays it, and goes with its end.</returns>
    public static SoundSource PlayAt(SoundClip clip, Vector3 position, float volume = 1)
    {
        var source = Scene.Create(clip.Name).Add<SoundSource>();
        source.Transform.Position = position;
        source.SpatialBlend = 1;
        source.endsWithSound = true;
        source.PlayOneShot(clip, volume);
        return source;
    }

    /// <summary>Plays the clip from its beginning; what was paused goes on from where it was.</summary>
    public void Play()
    {
        var wasPaused = main is { IsPaused: true };
        foreach (var voice in voices)
            voice.IsPaused = false;
        if (!wasPaused)
            Begin(0);
    }

    /// <summary>Plays a sound over whatever plays.</summary>
    /// <param name="scale">How loud, compared to the source.</param>
    public void PlayOneShot(SoundClip? sound, float scale = 1)
    {
        if (sound != null && IsRunning)
            Add(new Voice(this, sound, 0, scale));
    }

    /// <summary>Holds all that plays now.</summary>
    public void Pause()
    {
        foreach (var voice in voices)
            voice.IsPaused = true;
    }

    /// <summary>Ends all of its sounds.</summary>
    public void Stop()
    {
        foreach (var voice in voices)
            Sounds.Cut(voice);
        voices.Clear();
        main = null;
        if (endsWithSound)
            Object.Destroy();
    }

    void ISoundOutput.Play(EngineObject sound, float time)
    {
        Clip = sound as SoundClip;
        Begin(time);
    }

    protected internal override void OnEnable()
    {
        if (PlaysOnEnable)
            Play();
    }

    internal bool Repeats(Voice voice) => Loop && ReferenceEquals(voice, main);

    /// <summary>Called when a sound has come to its end.</summary>
    internal void Forget(Voice voice)
    {
        voices.Remove(voice);
        if (ReferenceEquals(voice, main))
            main = null;
        if (endsWithSound)
            Object.Destroy();
    }

    /// <summary>How loud it is in each ear.</summary>
    internal (float Left, float Right) Hear()
    {
        var gain = Mute ? 0 : Math.Clamp(Volume, 0, 1) * (Group?.Gain ?? 1);
        var ear = SoundListener.Current;
        if (SpatialBlend <= 0 || gain <= 0 || ear == null)
            return (gain, gain);

        var way = Transform.Position - ear.Transform.Position;
        var distance = way.Length();
        var nearness = 1 - Math.Clamp((distance - MinDistance) / Math.Max(MaxDistance - MinDistance, 0.001f), 0, 1);
        var side = distance > 0 ? Vector3.Dot(way, ear.Transform.Right) / distance * MostToOneSide * SpatialBlend : 0;
        gain *= float.Lerp(1, nearness, SpatialBlend);
        return (gain * Math.Min(1, 1 - side), gain * Math.Min(1, 1 + side));
    }

    private protected override void Switched()
    {
        if (!IsRunning)
            Stop();
    }

    private void Begin(float time)
    {
        StopMain();
        if (clip != null && IsRunning)
            Add(main = new Voice(this, clip, Math.Clamp(time, 0, clip.Length), 1));
    }

    private void StopMain()
    {
        if (main == null)
            return;

        Sounds.Cut(main);
        voices.Remove(main);
        main = null;
    }

    private void Add(Voice voice)
    {
        voices.Add(voice);
        Sounds.Begin(voice);
    }
}
