namespace Engine;

/// <summary>A clip on its way: how far it has come, and which of its events it passes.</summary>
internal sealed class ClipPlay
{
    private const float Before = 1e-5f; // so that an event at the very start is passed too
    private const int MostTurns = 100; // in one frame: a clip may be short, or its speed without measure

    private int bornFrame;
    private float reported;

    public AnimationClip? Clip { get; private set; }

    /// <summary>Seconds since the start; they go on when the clip starts over or has ended.</summary>
    public float Time { get; private set; }

    public void Start(AnimationClip? clip, float time, bool isBackward)
    {
        (Clip, Time, bornFrame) = (clip, time, Engine.Time.Frame);
        reported = isBackward ? time + Before : time - Before;
    }

    public void Jump(float time) => Time = reported = time;

    /// <summary>Goes on, and adds the events that it passes. No time passes in the frame in which it started.</summary>
    public void Advance(float step, List<AnimationEvent> passed)
    {
        if (bornFrame != Engine.Time.Frame)
            Time += step;
        if (Clip != null && Clip.Events.Count > 0)
            Report(Clip, reported, Time, passed);
        reported = Time;
    }

    private static void Report(AnimationClip clip, float from, float to, List<AnimationEvent> passed)
    {
        var isBackward = to < from;
        var (low, high) = isBackward ? (to, from) : (from, to);
        var isLooped = clip.Loop && clip.Length > 0;
        var (first, last) = isLooped ? ((long)(int)MathF.Floor(low / clip.Length) - 1, (long)(int)MathF.Floor(high / clip.Length)) : (0, 0);

        var start = passed.Count;
        for (var turn = Math.Max(first, last - MostTurns); turn <= last; turn++)
            foreach (var call in clip.Events)
            {
                var time = call.Time + (turn * clip.Length);
                if (isBackward ? time >= low && time < high : time > low && time <= high)
                    passed.Add(call);
            }

        if (isBackward)
            passed.Reverse(start, passed.Count - start);
    }
}
