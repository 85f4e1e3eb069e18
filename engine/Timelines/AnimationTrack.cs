namespace Engine;

/// <summary>Moves the bound object, or that of the bound component, by animation clips; an animator there has to wait.</summary>
public class AnimationTrack : Track
{
    public override Type? BindingType => typeof(Animator);

    public override ClipBehaviour CreateMixer(Director director, int clips) => new AnimationMixer();
}

/// <summary>A clip on an <see cref="AnimationTrack"/>.</summary>
public sealed class PlayAnimation : ClipAsset
{
    public AnimationClip? Clip;

    public override ClipBehaviour CreateBehaviour(Director director) => new AnimationBehaviour(Clip);
}

internal sealed class AnimationBehaviour(AnimationClip? clip) : ClipBehaviour
{
    private readonly ClipPlay play = new();
    private readonly List<AnimationEvent> passed = [];
    private float lastWeight;

    public AnimationClip? Clip => clip;

    /// <summary>More than 0 in the frame in which it has ended, so that its very end can be shown.</summary>
    public float EndWeight { get; set; }

    public override void OnStart(in ClipFrame frame) => play.Start(clip, frame.Start, isBackward: false);

    public override void OnFrame(in ClipFrame frame)
    {
        lastWeight = frame.Weight;
        play.GoTo(frame.Time, passed);
        var target = AnimationMixer.ObjectOf(frame.Bound);
        if (target != null)
            AnimationEvent.CallAll(passed, target);
        passed.Clear();
    }

    public override void OnPause(in ClipFrame frame) => EndWeight = frame.Step > 0 ? lastWeight : 0;
}

/// <summary>Mixes the clips by their weights, over what the object does by itself.</summary>
internal sealed class AnimationMixer : ClipBehaviour
{
    private List<AnimationBehaviour> clips = [];
    private Pose? pose;
    private PoseValues own = null!;
    private PoseValues sampled = null!;
    private PoseValues mixed = null!;

    public static SceneObject? ObjectOf(EngineObject? bound) => bound is Component component ? component.Object : bound as SceneObject;

    public override void OnGraphStart() => clips = [.. Inputs.OfType<AnimationBehaviour>()];

    public override void OnFrame(in ClipFrame frame)
    {
        var target = ObjectOf(frame.Bound);
        if (target == null)
            return;

        if (pose == null || pose.Root != target)
        {
            pose = new Pose(target, clips.Select(clip => clip.Clip).OfType<AnimationClip>());
            (own, sampled, mixed) = (pose.MakeValues(), pose.MakeValues(), pose.MakeValues());
        }

        pose.Read(own);
        var weight = 0f;
        foreach (var clip in clips)
            Add(clip, clip.Weight, ref weight);
        if (weight <= 0)
            foreach (var clip in clips)
                Add(clip, clip.EndWeight, ref weight);
        if (weight <= 0)
            return;

        pose.Mix(own, mixed, Math.Min(weight, 1), own);
        pose.Write(own);
        foreach (var clip in clips)
            clip.EndWeight = 0;
    }

    private void Add(AnimationBehaviour clip, float weight, ref float sum)
    {
        if (weight <= 0 || clip.Clip == null)
            return;

        sum += weight;
        sampled.Take(own);
        pose!.Sample(clip.Clip, clip.Time, sampled);
        pose.Mix(mixed, sampled, weight / sum, mixed);
    }
}
