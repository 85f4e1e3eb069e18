using Engine;

/// <summary>A movement of a figure, from when it begins until another takes its place.</summary>
public sealed class SkeletonEntry(AnimationClip clip)
{
    public AnimationClip Clip => clip;

    public string Name => clip.Name;
}

/// <summary>Tells how the movements of a figure follow each other. Put it on the object with the <see cref="Animation"/>.</summary>
[Needs(typeof(Animation))]
public sealed class SkeletonState : Component, IHearsAnimation
{
    private Animation animation = null!;
    private SkeletonEntry? current;
    private float last;

    public event Action<SkeletonEntry>? Start;

    /// <summary>Another movement takes its place, perhaps before it was over.</summary>
    public event Action<SkeletonEntry>? Interrupt;

    /// <summary>It moves the figure no more.</summary>
    public event Action<SkeletonEntry>? End;

    /// <summary>The last word about an entry.</summary>
    public event Action<SkeletonEntry>? Dispose;

    /// <summary>It has come to its end: once or, if it loops, each time.</summary>
    public event Action<SkeletonEntry>? Complete;

    /// <summary>One of the clip's own events.</summary>
    public event Action<SkeletonEntry, AnimationEvent>? Event;

    public void OnAnimationEvent(AnimationEvent passed)
    {
        Follow();
        if (current != null)
            Event?.Invoke(current, passed);
    }

    protected override void OnCreate() => animation = Get<Animation>();

    protected override void OnLateUpdate() => Follow();

    protected override void OnDestroy()
    {
        Leave();
        Start = Interrupt = End = Dispose = Complete = null;
        Event = null;
    }

    private void Follow()
    {
        var (clip, time) = (animation.Clip, animation.Time);
        if (clip == null)
            return;

        if (current == null || current.Clip != clip || time < last)
        {
            if (current != null)
                Interrupt?.Invoke(current);
            Leave();
            last = 0;
            current = new SkeletonEntry(clip);
            Start?.Invoke(current);
        }

        if (clip.Length > 0 && MathF.Floor(time / clip.Length) > MathF.Floor(last / clip.Length))
            Complete?.Invoke(current);
        last = time;
    }

    private void Leave()
    {
        if (current == null)
            return;

        End?.Invoke(current);
        Dispose?.Invoke(current);
        current = null;
    }
}

/// <summary>How scripts hear of a figure's movements, or cease to.</summary>
public static class Vesk_SkeletonCallEvents
{
    public static void StartAnimEntryDele(SkeletonState state, Action<SkeletonEntry> function, bool isRemove)
    {
        state.Start -= isRemove ? function : null;
        state.Start += isRemove ? null : function;
    }

    public static void InterruptAnimEntryDele(SkeletonState state, Action<SkeletonEntry> function, bool isRemove)
    {
        state.Interrupt -= isRemove ? function : null;
        state.Interrupt += isRemove ? null : function;
    }

    public static void EndAnimEntryDele(SkeletonState state, Action<SkeletonEntry> function, bool isRemove)
    {
        state.End -= isRemove ? function : null;
        state.End += isRemove ? null : function;
    }

    public static void DisposeAnimEntryDele(SkeletonState state, Action<SkeletonEntry> function, bool isRemove)
    {
        state.Dispose -= isRemove ? function : null;
        state.Dispose += isRemove ? null : function;
    }

    public static void CompleteAnimEntryDele(SkeletonState state, Action<SkeletonEntry> function, bool isRemove)
    {
        state.Complete -= isRemove ? function : null;
        state.Complete += isRemove ? null : function;
    }

    public static void EventAnimEntryDele(SkeletonState state, Action<SkeletonEntry, AnimationEvent> function, bool isRemove)
    {
        state.Event -= isRemove ? function : null;
        state.Event += isRemove ? null : function;
    }
}
