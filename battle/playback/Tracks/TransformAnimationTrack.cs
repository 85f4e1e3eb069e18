using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Moves an actor, with mask and bars, by an animation.</summary>
public sealed class TransformAnimationTrack : NodeTrack;

public sealed class TransformAnimationClip : SkillClip<TransformAnimationBehaviour>;

public sealed class TransformAnimationBehaviour : NodeBehaviour
{
    public AnimationClip? clip;

    /// <summary>Whether actors who face the other way move the other way, too.</summary>
    public bool shouldDistinguishNodeFoward;
    public bool shouldInvertYAxis;

    private readonly record struct Place(Transform Transform, TransformSnapshot Rest, bool IsMirrored);

    private List<Place> places = [];
    private SceneObject? dummy; // takes the animation

    public override void OnGraphStart()
    {
        places = [];
        if (node == null)
            return;

        Add(node.Transform);
        if (node.Mask != null)
            Add(node.Mask.Transform, isMirrored: true);
    }

    public override void OnFrame(in ClipFrame frame)
    {
        if (Card == null || clip == null)
            return;

        if (dummy == null)
            dummy = Scene.Create("TransformAnimationDummy");
        clip.Sample(dummy, frame.Time);
        var motion = TransformSnapshot.Of(dummy.Transform);
        if (shouldDistinguishNodeFoward)
            motion.pos *= Facing(node!.torward);

        foreach (var place in places)
            if (place.Transform != null)
                place.Rest.MovedBy(node!.Spread).MovedBy(motion, place.IsMirrored).ApplyTo(place.Transform);
    }

    public override void OnPause(in ClipFrame frame)
    {
        if (IsEnd(frame))
            OnGraphStop();
    }

    public override void OnGraphStop()
    {
        foreach (var place in places)
            if (place.Transform != null)
                place.Rest.MovedBy(node!.Spread).ApplyTo(place.Transform);

        if (dummy != null)
            dummy.Destroy();
        dummy = null;
    }

    private void Add(Transform transform, bool isMirrored = false) =>
        places.Add(new Place(transform, TransformSnapshot.Of(transform).MovedBy(-node!.Spread), isMirrored)); // the screen may change meanwhile

    private Vector3 Facing(Vector3 torward)
    {
        return new Vector3(Sign(torward.X), Sign(shouldInvertYAxis ? -torward.Y : torward.Y), Sign(torward.Z));

        static float Sign(float value) => value < 0 ? -1 : 1;
    }
}
