namespace Engine;

/// <summary>
/// What happens when, on several tracks beside one another. Its file is written as in
/// <c>{ "Tracks": [{ "type": "AnimationTrack", "Name": "Hero", "Clips": [{ "Start": 1, "Duration": 2, "Asset": { … } }] }] }</c>.
/// All <see cref="Director"/>s that play it share it.
/// </summary>
public sealed class Timeline : EngineObject
{
    /// <summary>The name of its file, without folder and ending.</summary>
    [NotStored]
    public string Name = "";

    /// <summary>Tracks, and groups of them.</summary>
    public List<Track> Tracks = [];

    /// <summary>Up to the end of the last clip. Muted tracks don't count.</summary>
    public float Duration => EndOf(Spread(Tracks, static track => !track.Muted));

    /// <summary>What a director can bind objects to: one for each track, from the top down.</summary>
    public IEnumerable<TimelineOutput> Outputs => Spread(Tracks, static _ => true).Select(track => new TimelineOutput(track, track.Name, track.BindingType));

    public T AddTrack<T>(string name) where T : Track, new()
    {
        var track = new T { Name = name };
        Tracks.Add(track);
        return track;
    }

    /// <summary>The tracks that a director will play, those of groups included.</summary>
    internal List<Track> TracksFor(Director director) => [.. Spread(Tracks, track => track.TakesPart(director))];

    internal static float EndOf(IEnumerable<Track> tracks) =>
        tracks.SelectMany(static track => track.Clips).Select(static clip => clip.End).DefaultIfEmpty().Max();

    private static IEnumerable<Track> Spread(List<Track> tracks, Func<Track, bool> isIn)
    {
        foreach (var track in tracks.Where(isIn))
        {
            if (track is not TrackGroup group)
                yield return track;
            else
                foreach (var inner in Spread(group.Tracks, isIn))
                    yield return inner;
        }
    }
}

/// <param name="Source">The track to which an object is bound.</param>
/// <param name="StreamName">The track's name.</param>
/// <param name="TargetKind">What may be bound; null if the track needs nothing.</param>
public sealed record TimelineOutput(Track? Source, string StreamName, Type? TargetKind);

/// <summary>A row of clips. Games derive their own kinds.</summary>
[StoredByType]
public abstract class Track
{
    public string Name = "";

    /// <summary>Takes no part when the next play begins.</summary>
    public bool Muted;

    public List<TimelineClip> Clips = [];

    /// <summary>What may be bound to it, if anything.</summary>
    public virtual Type? BindingType => null;

    /// <summary>
    /// Called for each play, before the behaviours of the clips are made. The mixer runs after the clips and sees their weights.
    /// </summary>
    public virtual ClipBehaviour CreateMixer(Director director, int clips) => new();

    /// <summary>Makes the behaviour of one of the clips for one play.</summary>
    public virtual ClipBehaviour? CreateBehaviour(TimelineClip clip, Director director) => clip.Asset?.CreateBehaviour(director);

    /// <summary>Whether it is there in the director's next play. What plays always is <see cref="Muted"/> or not.</summary>
    public virtual bool TakesPart(Director director) => !Muted;

    public TimelineClip AddClip<T>() where T : ClipAsset, new()
    {
        var clip = new TimelineClip { Asset = new T() };
        Clips.Add(clip);
        return clip;
    }
}

/// <summary>Tracks under one name. Muted, it mutes them all.</summary>
public sealed class TrackGroup : Track
{
    public List<Track> Tracks = [];
}

/// <summary>A track for clips of any kind, which find their objects themselves.</summary>
public sealed class GenericTrack : Track;

/// <summary>A stretch of a track, and what happens during it.</summary>
public sealed class TimelineClip
{
    public string Name = "";
    public float Start;
    public float Duration = 1;

    /// <summary>The time of the content at which it begins.</summary>
    public float ClipIn;

    /// <summary>How fast the content runs.</summary>
    public float TimeScale = 1;

    // The seconds in which it gains and loses its weight. Where clips overlap, they do so at least that long.
    public float BlendIn;
    public float BlendOut;

    /// <summary>How it gains its weight, from (0, 0) to (1, 1); evenly, if there is no curve.</summary>
    public Curve? MixIn;

    /// <summary>How it loses its weight, from (0, 1) to (1, 0).</summary>
    public Curve? MixOut;

    public ClipAsset? Asset;

    public float End => Start + Duration;
}

/// <summary>The content of a clip, as it is stored. Each play gets a behaviour of its own.</summary>
[StoredByType]
public abstract class ClipAsset
{
    public abstract ClipBehaviour CreateBehaviour(Director director);
}

internal sealed class TimelineKind() : RecordKind<Timeline>(".timeline")
{
    public override EngineObject? Make(AssetFile file)
    {
        var timeline = (Timeline?)base.Make(file);
        if (timeline != null)
            timeline.Name = Path.GetFileNameWithoutExtension(file.Path);
        return timeline;
    }
}
