namespace Engine;

/// <summary>Plays clips by their names, one at a time.</summary>
public sealed class Animation : Component, IAnimated
{
    public List<AnimationClip> Clips = [];

    /// <summary>Whether the first clip plays from the beginning.</summary>
    public bool PlaysOnStart = true;

    /// <summary>1 is the usual one, below 0 it runs backwards.</summary>
    public float Speed = 1;

    private readonly ClipPlay play = new();
    private readonly List<AnimationEvent> passed = [];
    private Pose? pose;

    public bool IsPlaying { get; private set; }

    /// <summary>The clip that plays, or played last.</summary>
    public AnimationClip? Clip => play.Clip;

    /// <summary>The seconds since the start of the clip.</summary>
    public float Time
    {
        get => (float)play.Time;
        set => play.Jump(value);
    }

    /// <summary>Plays a clip from its start or, backwards, from its end.</summary>
    /// <param name="name">The clip's name; none means the first.</param>
    /// <returns>Whether there is such a clip.</returns>
    public bool Play(string? name = null)
    {
        var clip = Clips.Find(clip => clip != null && (name == null || clip.Name == name));
        if (clip == null)
            return false;

        play.Start(clip, Speed < 0 ? clip.Length : 0, Speed < 0);
        IsPlaying = true;
        return true;
    }

    /// <summary>Stops where it is.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>Shows the clip's start; if it plays, it goes on from there.</summary>
    public void Rewind()
    {
        if (Clip == null)
            return;

        play.Jump(0);
        Show(Clip);
    }

    void IAnimated.Animate()
    {
        if (!IsPlaying || Clip == null)
            return;

        var clip = Clip;
        play.Advance(Engine.Time.Step * Speed, passed);
        IsPlaying = clip.Loop || (Speed < 0 ? Time > 0 : Time < clip.Length);
        Show(clip);

        AnimationEvent.CallAll(passed, Object);
    }

    protected internal override void OnStart()
    {
        if (PlaysOnStart && !IsPlaying)
            Play();
    }

    private protected override void Register() => Steps.Animate.Add(this);

    private void Show(AnimationClip clip)
    {
        if (pose == null || !pose.Has(clip))
            pose = new Pose(Object, Clips);
        pose.Show(clip, play.Time);
    }
}
