namespace Engine;

/// <summary>A clip on its way: how far it has come, and which of its events it passes.</summary>
internal sealed class ClipPlay
{
    private const double Before = 1e-5; // so that an event at the very start is passed too
    private const int MostTurns = 100; // in one frame: a clip may be short, or its speed without measure

    private int bornFrame;
    private bool isNew; // has looked for no events yet
    private double reported;

    public AnimationClip? Clip { get; private set; }

    /// <summary>Seconds since the start; they go on when the clip starts over or has ended. A float would lose the steps of frames after some days.</summary>
    public double Time { get; private set; }

    public void Start(AnimationClip? clip, float time, bool isBackward)
    {
        (Clip, Time, bornFrame, isNew) = (clip, time, Engine.Time.Frame, true);
        reported = isBackward ? time + Before : time - Before;
    }

    public void Jump(float time) => Time = reported = time;

    /// <summary>Goes on, and adds the events that it passes. No time passes in the frame in which it started.</summary>
    public void Advance(float step, List<AnimationEvent> passed) => GoTo(bornFrame == Engine.Time.Frame ? Time : Time + step, passed);

    /// <summary>As <see cref="Advance"/>, but to a time, and in any frame.</summary>
    public void GoTo(double time, List<AnimationEvent> passed)
    {
        Time = time;
        if (Clip != null && Clip.Events.Count > 0)
            Report(Clip, reported, time, passed);
        (reported, isNew) = (time, false);
    }

    private void Report(AnimationClip clip, double from, double to, List<AnimationEvent> passed)
    {
        var isBackward = to < from;
        var (low, high) = isBackward ? (to, from) : (from, to);
        var isLooped = clip.Loop && clip.Length > 0;
        var (first, last) = isLooped ? (TurnAt(low) - 1, TurnAt(high)) : (0, 0);
        if (isLooped && isNew) // where it starts, the loop before ends, whose events aren't passed
            (first, last) = isBackward ? (first, TurnAt(from - (2 * Before))) : (TurnAt(from + (2 * Before)), last);

        var start = passed.Count;
        for (var turn = Math.Max(first, last - MostTurns); turn <= last; turn++)
            foreach (var call in clip.Events)
            {
                var time = call.Time + (turn * (double)clip.Length);
                if (isBackward ? time >= low && time < high : time > low && time <= high)
                    passed.Add(call);
            }

        if (isBackward)
            passed.Reverse(start, passed.Count - start);

        long TurnAt(double time) => (int)Math.Floor(time / clip.Length);
    }
}
