namespace Engine;

/// <summary>What a director does when its timeline is over.</summary>
public enum TimelineEnd
{
    Stop,

    /// <summary>Stays at the end and plays on, until it is stopped.</summary>
    Hold,

    Loop,
}

public enum TimelineClock
{
    Game,

    /// <summary>Runs on while the game stands still.</summary>
    Real,

    /// <summary>Stands still; code sets <see cref="Director.Time"/> and calls <see cref="Director.Evaluate"/>.</summary>
    Manual,
}

/// <summary>Plays a timeline with the objects that are bound to its tracks.</summary>
public sealed class Director : Component
{
    /// <summary>Whether it plays by itself whenever it is switched on.</summary>
    public bool PlaysOnStart;

    public TimelineEnd AtEnd;
    public TimelineClock Clock;

    /// <summary>The time at which a play begins.</summary>
    public float InitialTime;

    /// <summary>Objects for the tracks of those names, as a template sets them.</summary>
    public Dictionary<string, EngineObject?> Bindings = [];

    /// <summary>Objects that clips ask for by name, see <see cref="Resolve"/>.</summary>
    public Dictionary<string, EngineObject?> References = [];

    private readonly Dictionary<Track, EngineObject?> bound = [];
    private Timeline? timeline;
    private Graph? graph;
    private int bornFrame;

    /// <summary>Another one stops the play.</summary>
    [Stored]
    public Timeline? Timeline
    {
        get => timeline;
        set
        {
            if (!ReferenceEquals(timeline, value)) // a destroyed one equals null
                Stop();
            timeline = value;
        }
    }

    /// <summary>What the next play is about, for a game's own tracks. The timeline itself is shared by all who play it.</summary>
    public object? Subject { get; set; }

    /// <summary>From <see cref="Play"/> until the end, a pause or <see cref="Stop"/>.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>The seconds since the start. A new value shows in the next frame, or at once with <see cref="Evaluate"/>.</summary>
    public float Time { get; set; }

    public float Duration => graph != null ? graph.Duration : timeline != null ? timeline.Duration : 0;

    /// <summary>What is bound to a track, or null.</summary>
    public EngineObject? GetBinding(Track track)
    {
        var isBound = bound.TryGetValue(track, out var target) || Bindings.TryGetValue(track.Name, out target);
        return isBound && target != null ? target : null;
    }

    public void SetBinding(Track track, EngineObject? target) => bound[track] = target;

    /// <summary>The object that the director has under a name.</summary>
    public EngineObject? Resolve(string reference) =>
        References.TryGetValue(reference, out var found) && found != null ? found : null;

    /// <summary>Goes on after a pause; else plays from the beginning, with new behaviours.</summary>
    public void Play()
    {
        if (timeline == null)
            return;
        if (!IsRunning)
        {
            Log.Warning($"{this} can't play while it is switched off");
            return;
        }

        bornFrame = Engine.Time.Frame;
        if (graph != null && !IsPlaying)
        {
            IsPlaying = true;
            return;
        }

        Stop();
        Time = InitialTime;
        IsPlaying = true;
        var started = graph = new Graph(this, timeline);
        started.Start();
    }

    /// <summary>Stands still until <see cref="Play"/>.</summary>
    public void Pause()
    {
        if (!IsPlaying)
            return;

        IsPlaying = false;
        graph?.Pause();
    }

    /// <summary>Ends the play. Its behaviours have been told when this returns.</summary>
    public void Stop()
    {
        var stopped = graph;
        (graph, IsPlaying, Time) = (null, false, 0);
        stopped?.Stop();
    }

    /// <summary>Shows the present <see cref="Time"/> at once.</summary>
    public void Evaluate()
    {
        if (graph == null && timeline != null)
        {
            graph = new Graph(this, timeline);
            graph.Start();
        }

        graph?.GoTo(Time, 0, isPlayback: false, holds: true);
    }

    /// <summary>Goes on by a frame.</summary>
    internal void Run()
    {
        if (!IsPlaying || graph == null || Clock == TimelineClock.Manual)
            return;

        var playing = graph;
        var step = bornFrame == Engine.Time.Frame ? 0 : Clock == TimelineClock.Real ? Engine.Time.RealStep : Engine.Time.Step;
        Time += step;
        var isOver = Time >= playing.Duration - 1e-5f;
        if (!isOver || AtEnd == TimelineEnd.Hold)
        {
            Time = Math.Min(Time, playing.Duration);
            playing.GoTo(Time, step, isPlayback: true, holds: true);
            return;
        }

        playing.GoTo(playing.Duration, step, isPlayback: true, holds: false);
        if (graph != playing || !IsPlaying)
            return; // a clip has stopped it, holds it, or played anew

        if (AtEnd == TimelineEnd.Stop || playing.Duration <= 0)
        {
            Stop();
            return;
        }

        playing.Rewind();
        Time %= playing.Duration;
        playing.GoTo(Time, step, isPlayback: true, holds: false);
    }

    protected internal override void OnEnable()
    {
        if (PlaysOnStart)
            Play();
    }

    protected internal override void OnDisable() => Stop();

    private protected override void Register() => Steps.Direct.Add(this);

    private protected override void DestroyOwn() => Subject = null;
}
