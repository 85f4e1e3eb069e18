namespace Engine;

/// <summary>A sound as the mixer plays it.</summary>
internal struct MixedVoice
{
    public int Number;
    public SoundClip Clip;
    public Leveller? Leveller;

    /// <summary>The sample at which it is; in a <see cref="SoundPicture"/>, that at which it begins.</summary>
    public double Position;

    /// <summary>Samples of the clip for each one of the mix.</summary>
    public double Speed;
    public float Left;
    public float Right;
    public bool IsPaused;
    public bool Repeats;
    public bool IsOver;
}

/// <summary>All that is to be heard from one moment on.</summary>
internal sealed class SoundPicture
{
    /// <summary>How many sounds are heard at once; the last to begin go without.</summary>
    public const int Most = 96;

    public MixedVoice[] Voices { get; } = new MixedVoice[Most];

    public int Count { get; set; }

    public bool IsNew { get; set; }
}

/// <summary>
/// Adds up sounds on the device's thread. It takes no lock and makes no garbage: frame and device exchange finished
/// pictures, and neither ever waits for the other.
/// </summary>
internal sealed class Mixer
{
    /// <summary>The samples of each channel that are mixed at a time. Over so many, volumes glide to their new values, which would click otherwise.</summary>
    public const int BlockFrames = 256;

    private const float Fading = 0.5f; // what a sound that was cut off keeps of its volume from block to block
    private const float Softest = 0.001f;

    private readonly MixedVoice[] voices = new MixedVoice[SoundPicture.Most * 2];
    private readonly List<Leveller> levellers = []; // all that have been heard lately; they also follow the silence
    private readonly Limiter limiter = new();
    private SoundPicture between = new();
    private SoundPicture current = new();
    private int count;

    /// <summary>To be filled by the frame, and then handed over.</summary>
    public SoundPicture Next { get; private set; } = new();

    public void Take()
    {
        Next.IsNew = true;
        Next = Interlocked.Exchange(ref between, Next);
    }

    /// <summary>Mixes the next block: left and right in turn.</summary>
    public void Mix(Span<float> block)
    {
        block.Clear();
        if (Volatile.Read(ref between).IsNew)
        {
            current.IsNew = false;
            current = Interlocked.Exchange(ref between, current);
            Join();
        }

        for (var i = count - 1; i >= 0; i--)
        {
            var wanted = Find(current.Voices.AsSpan(0, current.Count), voices[i].Number);
            var next = wanted >= 0 ? current.Voices[wanted] : DieAway(voices[i]);
            Add(ref voices[i], next, Choose(voices[i].Leveller, block));
            if (wanted >= 0 || (next.Left + next.Right > 0 && !voices[i].IsOver))
                continue;

            voices[i] = voices[--count];
            voices[count] = default;
        }

        for (var i = levellers.Count - 1; i >= 0; i--)
        {
            levellers[i].AddTo(block);
            if (levellers[i].IsCalm)
                levellers.RemoveAt(i); // it may be that of a game that is over
        }

        limiter.Hold(block);
    }

    private Span<float> Choose(Leveller? leveller, Span<float> block)
    {
        if (leveller == null)
            return block;
        if (!levellers.Contains(leveller))
            levellers.Add(leveller);
        return leveller.Sum;
    }

    private static int Find(ReadOnlySpan<MixedVoice> voices, int number)
    {
        for (var i = 0; i < voices.Length; i++)
            if (voices[i].Number == number)
                return i;
        return -1;
    }

    /// <summary>What is cut off in the middle would end with a knock. It is gone within a twentieth of a second.</summary>
    private static MixedVoice DieAway(MixedVoice voice)
    {
        var kept = voice.IsPaused || voice.Left + voice.Right < Softest ? 0 : Fading;
        (voice.Left, voice.Right) = (voice.Left * kept, voice.Right * kept);
        return voice;
    }

    private static void Add(ref MixedVoice voice, in MixedVoice wanted, Span<float> block)
    {
        // A pause takes one block, in which the sound fades.
        if (voice.IsOver || (voice.IsPaused && wanted.IsPaused))
            return;

        if (wanted.Number > 0)
            (voice.Speed, voice.Repeats, voice.IsPaused) = (wanted.Speed, wanted.Repeats, wanted.IsPaused);
        var (left, right) = (voice.Left, voice.Right);
        var (leftStep, rightStep) = ((wanted.Left - left) / BlockFrames, (wanted.Right - right) / BlockFrames);
        (voice.Left, voice.Right) = (wanted.Left, wanted.Right);

        var (sound, length) = (voice.Clip.Content, voice.Clip.Frames);
        var second = sound.Channels - 1; // where the right one stands after the left one
        for (var i = 0; i < block.Length; i += 2)
        {
            if (voice.Position >= length)
            {
                if (!voice.Repeats || length == 0)
                {
                    voice.IsOver = true;
                    return;
                }

                voice.Position %= length;
            }

            var at = (int)voice.Position;
            var after = at + 1 < length ? at + 1 : voice.Repeats ? 0 : at;
            var part = (float)(voice.Position - at);
            var now = sound[at];
            var next = sound[after];
            block[i] += left * float.Lerp(now[0], next[0], part) / 32768;
            block[i + 1] += right * float.Lerp(now[second], next[second], part) / 32768;
            left += leftStep;
            right += rightStep;
            voice.Position += voice.Speed;
        }
    }

    /// <summary>Begins what is new in the picture, at its full volume, so that no beat loses its edge. Only what begins in its middle glides in.</summary>
    private void Join()
    {
        for (var i = 0; i < current.Count && count < voices.Length; i++)
        {
            ref readonly var next = ref current.Voices[i];
            if (Find(voices.AsSpan(0, count), next.Number) < 0)
                voices[count++] = next.Position > 0 ? next with { Left = 0, Right = 0 } : next;
        }
    }
}
