namespace Engine;

/// <summary>A clip on its way: how far it has come, and which of its events it passes.</summary>
internal sealed class ClipPlay
{
    private const float Before = 1e-5f; // so that an event at the very start is passed too
    private const int MostTurns = 100; // in one frame: a clip may be short, or its speed without measure

    // A step of a frame is lost in the sum of some days. So loops that are over are counted apart by then.
    private const float LongestTime = 4096;

    private int bornFrame;
    private bool isNew; // has looked for no events yet
    private float reported;
    private double counted;

    public AnimationClip? Clip { get; private set; }

    /// <summary>Seconds since the start; they go on when the clip starts over or has ended.</summary>
    public float Time => (float)(counted + Place);

    /// <summary>The same, perhaps without some loops: what the clip shows.</summary>
    public float Place { get; private set; }

    public void Start(AnimationClip? clip, float time, bool isBackward)
    {
        (Clip, Place, counted, bornFrame, isNew) = (clip, time, 0, Engine.Time.Frame, true);
        reported = isBackward ? time + Before : time - Before;
    }

    public void Jump(float time) => (Place, reported, counted) = (time, time, 0);

    /// <summary>Goes on, and adds the events that it passes. No time passes in the frame in which it started.</summary>
    public void Advance(float step, List<AnimationEvent> passed) => Move(bornFrame == Engine.Time.Frame ? 0 : step, passed);

    /// <summary>As <see cref="Advance"/>, but time passes in any frame.</summary>
    public void Move(float step, List<AnimationEvent> passed)
    {
        Place += step;
        if (Clip != null && Clip.Events.Count > 0)
            Report(Clip, reported, Place, passed);
        if (MathF.Abs(Place) > LongestTime && Clip != null && Clip.Loop && Clip.Length > 0)
        {
            var rest = Place % Clip.Length;
            (Place, counted) = (rest, counted + Place - rest);
        }

        (reported, isNew) = (Place, false);
    }

    private void Report(AnimationClip clip, float from, float to, List<AnimationEvent> passed)
    {
        var isBackward = to < from;
        var (low, high) = isBackward ? (to, from) : (from, to);
        var isLooped = clip.Loop && clip.Length > 0;
        var (first, last) = isLooped ? ((long)(int)MathF.Floor(low / clip.Length) - 1, (long)(int)MathF.Floor(high / clip.Length)) : (0, 0);

        var start = passed.Count;
        for (var turn = Math.Max(first, last - MostTurns); turn <= last; turn++)
        {
            if (isNew && isLooped && (isBackward ? turn * clip.Length > from - (2 * Before) : (turn + 1) * clip.Length < from + (2 * Before)))
                continue; // the end of the loop before is where this one starts

            foreach (var call in clip.Events)
            {
                var time = call.Time + (turn * clip.Length);
                if (isBackward ? time >= low && time < high : time > low && time <= high)
                    passed.Add(call);
            }
        }

        if (isBackward)
            passed.Reverse(start, passed.Count - start);
    }
}
