namespace Engine;

/// <summary>What a behaviour is told with each call.</summary>
/// <param name="Time">The seconds since the clip's start, as its <see cref="TimelineClip.TimeScale"/> counts them.</param>
/// <param name="Step">How much time has passed; 0 if the timeline was only looked at, paused or stopped.</param>
/// <param name="IsPlayback">False if code has set the time.</param>
/// <param name="Weight">From 0 to 1.</param>
/// <param name="Bound">What the director has bound to the track.</param>
public readonly record struct ClipFrame(float Time, float Step, bool IsPlayback, float Weight, EngineObject? Bound)
{
    /// <summary>Where something has to begin that starts now: a frame that is a little late would cut off its first moment.</summary>
    internal float Start => Time <= Step ? 0 : Time;
}

/// <summary>
/// What a clip does during one play, or what a track does with its clips. The calls come in the order in which they stand
/// here, those from start to pause perhaps several times.
/// </summary>
public class ClipBehaviour
{
    /// <summary>The clip's length; for mixers, the timeline's.</summary>
    public float Duration { get; internal set; }

    /// <summary>How much it counts at the moment; 0 while its clip is off.</summary>
    public float Weight { get; internal set; }

    /// <summary>The time that its last frame told.</summary>
    public float Time { get; internal set; }

    /// <summary>For a mixer, the behaviours of the track's clips.</summary>
    public IReadOnlyList<ClipBehaviour> Inputs { get; internal set; } = [];

    /// <summary>When the director plays.</summary>
    public virtual void OnGraphStart()
    {
    }

    /// <summary>When time enters the clip.</summary>
    public virtual void OnStart(in ClipFrame frame)
    {
    }

    /// <summary>In each frame of the clip; for mixers, in each frame.</summary>
    public virtual void OnFrame(in ClipFrame frame)
    {
    }

    /// <summary>When time leaves the clip, or the director pauses or stops within it.</summary>
    public virtual void OnPause(in ClipFrame frame)
    {
    }

    /// <summary>Once, at the end of the play, however it comes.</summary>
    public virtual void OnGraphStop()
    {
    }

    /// <summary>A copy of all fields. Clips keep a behaviour as their template, and copy it for each play.</summary>
    public ClipBehaviour Copy() => (ClipBehaviour)MemberwiseClone();
}
