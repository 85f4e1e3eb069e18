namespace Engine;

/// <summary>One play of a timeline: the behaviours made for it, and which of them are on.</summary>
internal sealed class Graph
{
    private readonly Director director;
    private readonly List<Node> mixers = [];
    private readonly List<Node> clips = []; // by their starts
    private float reached = float.NegativeInfinity;
    private bool isStopped;
    private bool isHeld; // a clip has paused the play, so no other begins

    public Graph(Director director, Timeline timeline)
    {
        this.director = director;
        var tracks = timeline.TracksFor(director);
        Duration = Timeline.EndOf(tracks);
        foreach (var track in tracks)
            mixers.Add(new Node(track, null, Make(track, () => track.CreateMixer(director, track.Clips.Count))) { Behaviour = { Duration = Duration } });
        foreach (var mixer in mixers)
            mixer.Behaviour.Inputs = MakeClips(mixer.Track);
        clips = [.. clips.OrderBy(node => node.Start)];
    }

    public float Duration { get; }

    public void Start()
    {
        foreach (var node in mixers.Concat(clips).ToArray())
            Run(node, Moment.GraphStart, default);
    }

    /// <summary>Goes to a time. What lies between it and the last one is told too, however short it is.</summary>
    /// <param name="holds">Whether what lasts up to the end stays on there.</param>
    public void GoTo(float time, float step, bool isPlayback, bool holds)
    {
        if (time < reached)
            reached = time; // code has put it back

        isHeld = false;
        for (var i = 0; i < clips.Count && !isStopped; i++)
            Move(clips[i], time, step, isPlayback, holds);

        for (var i = 0; i < mixers.Count && !isStopped; i++)
        {
            mixers[i].Behaviour.Weight = 1;
            Run(mixers[i], Moment.Frame, new ClipFrame(time, step, isPlayback, 1, director.GetBinding(mixers[i].Track)));
        }

        reached = time;
    }

    /// <summary>Leaves the clips that are on, so that the next <see cref="GoTo"/> starts them again.</summary>
    public void Pause()
    {
        isHeld = true;
        for (var i = 0; i < clips.Count; i++)
            if (clips[i].IsOn)
                Leave(clips[i], clips[i].Behaviour.Time, 0, isPlayback: true);
    }

    /// <summary>Ends one loop, so that the next can begin.</summary>
    public void Rewind()
    {
        Pause();
        reached = float.NegativeInfinity;
    }

    public void Stop()
    {
        if (isStopped)
            return;

        isStopped = true;
        Pause();
        foreach (var node in mixers.Concat(clips).ToArray())
            Run(node, Moment.GraphStop, default);
    }

    private void Move(Node node, float time, float step, bool isPlayback, bool holds)
    {
        var isInside = time >= node.Start && (time < node.End || (holds && time >= Duration && node.End >= Duration));
        var isPassed = isPlayback && node.Start > reached && node.End <= time;
        if (!isPassed && !node.IsOn && (!isInside || isHeld))
            return;

        var clip = node.Clip!;
        var within = time < node.End ? Math.Max(time - node.Start, 0) : node.Behaviour.Duration; // End - Start may be a hair less
        var frame = new ClipFrame((within * clip.TimeScale) + clip.ClipIn, step, isPlayback, node.WeightAt(within), director.GetBinding(node.Track));
        if (!node.IsOn)
        {
            node.IsOn = true;
            Run(node, Moment.Start, frame);
        }

        if (isStopped || !node.IsOn)
            return;

        (node.Behaviour.Time, node.Behaviour.Weight) = (frame.Time, frame.Weight);
        Run(node, Moment.Frame, frame); // the last one shows the clip's very end
        if (!isInside && !isStopped && node.IsOn)
            Leave(node, frame.Time, step, isPlayback);
    }

    private void Leave(Node node, float time, float step, bool isPlayback)
    {
        node.IsOn = false;
        node.Behaviour.Weight = 0;
        Run(node, Moment.Pause, new ClipFrame(time, step, isPlayback, 0, director.GetBinding(node.Track)));
    }

    private List<ClipBehaviour> MakeClips(Track track)
    {
        var sorted = track.Clips.OrderBy(clip => clip.Start).ToList();
        var behaviours = new List<ClipBehaviour>();
        for (var i = 0; i < sorted.Count; i++)
        {
            var clip = sorted[i];
            var behaviour = Make(track, () => track.CreateBehaviour(clip, director));
            behaviour.Duration = clip.Duration;
            behaviours.Add(behaviour);
            clips.Add(new Node(track, clip, behaviour)
            {
                BlendIn = Math.Max(clip.BlendIn, i > 0 ? sorted[i - 1].End - clip.Start : 0),
                BlendOut = Math.Max(clip.BlendOut, i + 1 < sorted.Count ? clip.End - sorted[i + 1].Start : 0),
            });
        }

        return behaviours;
    }

    private ClipBehaviour Make(Track track, Func<ClipBehaviour?> make)
    {
        try
        {
            return make() ?? new ClipBehaviour();
        }
        catch (Exception error)
        {
            Log.Error(error, $"{director}, track \"{track.Name}\"");
            return new ClipBehaviour();
        }
    }

    /// <summary>An error in one behaviour is logged, and the others go on.</summary>
    private void Run(Node node, Moment moment, in ClipFrame frame)
    {
        try
        {
            switch (moment)
            {
                case Moment.GraphStart:
                    node.Behaviour.OnGraphStart();
                    break;
                case Moment.Start:
                    node.Behaviour.OnStart(frame);
                    break;
                case Moment.Frame:
                    node.Behaviour.OnFrame(frame);
                    break;
                case Moment.Pause:
                    node.Behaviour.OnPause(frame);
                    break;
                default:
                    node.Behaviour.OnGraphStop();
                    break;
            }
        }
        catch (Exception error)
        {
            Log.Error(error, $"{director}, track \"{node.Track.Name}\"");
        }
    }

    private enum Moment
    {
        GraphStart,
        Start,
        Frame,
        Pause,
        GraphStop,
    }

    private sealed record Node(Track Track, TimelineClip? Clip, ClipBehaviour Behaviour)
    {
        public bool IsOn { get; set; }

        public float BlendIn { get; init; }

        public float BlendOut { get; init; }

        // As they were when the play began.
        public float Start { get; } = Clip?.Start ?? 0;

        public float End { get; } = Clip?.End ?? 0;

        public float WeightAt(float within)
        {
            var gained = BlendIn > 0 ? Math.Min(within / BlendIn, 1) : 1;
            var lost = BlendOut > 0 ? Math.Max(1 - ((End - Start - within) / BlendOut), 0) : 0;
            return (Clip?.MixIn?.At(gained) ?? gained) * (Clip?.MixOut?.At(lost) ?? (1 - lost));
        }
    }
}
