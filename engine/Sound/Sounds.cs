namespace Engine;

/// <summary>A sound on its way, as the frame knows it.</summary>
internal sealed class Voice(SoundSource source, SoundClip clip, double start, float scale)
{
    // Frames and the device have clocks of their own.
    private const double Tolerance = 0.0001;

    private static int lastNumber;

    private readonly double first = start * clip.Rate;
    private float left;
    private float right;
    private int pictures; // in which the device has found it

    public int Number { get; } = ++lastNumber;

    /// <summary>The second of the clip at which it is.</summary>
    public double Time { get; private set; } = start;

    public bool IsPaused { get; set; }

    public bool IsCut { get; set; }

    /// <summary>One of the same clip that began in the same frame, and is heard for both as long as it sounds.</summary>
    public Voice? Louder { get; set; }

    /// <summary>The real seconds since its end.</summary>
    public float SecondsOver { get; private set; }

    private bool IsOver { get; set; }

    private bool Waits => IsPaused || source.Group is { IsHeld: true };

    private bool IsSilent => Waits || Louder is { IsCut: false, Waits: false };

    public void Advance(float seconds)
    {
        if (IsOver)
        {
            SecondsOver += seconds;
            return;
        }

        if (Waits)
            return;

        // It is heard from the end of the frame in which it begins, and that may have been a long one.
        if (pictures < 2)
            seconds = Math.Min(seconds, (float)Engine.Time.ShortestFrame.TotalSeconds);
        Time += seconds * Math.Max(source.Pitch, 0);
        if (Time < clip.Length - Tolerance)
            return;

        if (source.Repeats(this) && clip.Length > 0)
        {
            Time = Math.Max(Time % clip.Length, 0);
            return;
        }

        IsOver = true;
        source.Forget(this);
    }

    public MixedVoice Describe()
    {
        pictures++;
        if (!IsOver)
            (left, right) = source.Hear();
        return new MixedVoice
        {
            Number = Number,
            Clip = clip,
            Leveller = source.Group?.Leveller,
            Position = first,
            Speed = Finite(Math.Max(source.Pitch, 0)) * clip.Rate / SoundClip.UsualRate,
            Left = IsSilent ? 0 : Finite(left * scale),
            Right = IsSilent ? 0 : Finite(right * scale),
            IsPaused = Waits,
            Repeats = source.Repeats(this),
        };

        // One sound that is no number would silence all others.
        static float Finite(float value) => float.IsFinite(value) ? value : 0;
    }
}

/// <summary>
/// All that sounds. The frame's clock moves it on and ends it, so that equal runs are equal and no missing or stuck device
/// holds up the game. The device's thread plays what it finds in the latest <see cref="SoundPicture"/>.
/// </summary>
internal static class Sounds
{
    // What is over on the frame's clock may still have to be heard: devices are late, and short sounds shorter than a frame.
    private const float LongestDelay = 0.3f;

    private static readonly List<Voice> voices = [];
    private static int lastSent; // the number of the newest that the device knows

    public static Mixer Mixer { get; private set; } = new();

    public static void Begin(Voice voice) => voices.Add(voice);

    public static void Cut(Voice voice)
    {
        voice.IsCut = true;
        voices.Remove(voice);
    }

    public static void Advance(float seconds)
    {
        for (var i = voices.Count - 1; i >= 0; i--)
        {
            voices[i].Advance(seconds);
            if (voices[i].SecondsOver > LongestDelay)
                voices.RemoveAt(i);
        }
    }

    /// <summary>Tells the device what to play from now on.</summary>
    public static void Send()
    {
        var picture = Mixer.Next;
        picture.Count = Math.Min(voices.Count, SoundPicture.Most);
        for (var i = 0; i < picture.Count; i++)
        {
            picture.Voices[i] = voices[i].Describe();
            for (var other = i - 1; other >= 0 && picture.Voices[other].Number > lastSent; other--)
                DrownEcho(picture, other, i);
        }

        if (picture.Count > 0)
            lastSent = Math.Max(lastSent, picture.Voices[picture.Count - 1].Number);
        picture.Voices.AsSpan(picture.Count).Clear(); // or it would keep long sounds in memory
        Mixer.Take();
    }

    /// <summary>A clip that begins several times in a frame, as when two rockets burst, would only be louder: one is heard.</summary>
    private static void DrownEcho(SoundPicture picture, int first, int second)
    {
        ref var one = ref picture.Voices[first];
        ref var other = ref picture.Voices[second];
        if (one.Clip != other.Clip || one.Speed != other.Speed || one.Position != other.Position || one.Repeats || other.Repeats || one.IsPaused || other.IsPaused)
            return;

        var (drowned, louder) = other.Left + other.Right > one.Left + one.Right ? (first, second) : (second, first);
        voices[drowned].Louder = voices[louder];
        (picture.Voices[drowned].Left, picture.Voices[drowned].Right) = (0, 0);
    }

    public static void Reset()
    {
        voices.Clear();
        SoundListener.ForgetAll();
        Mixer = new Mixer();
    }
}
