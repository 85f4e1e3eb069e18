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

    /// <summary>Something that moves along, with the length of one of the node's units in its own.</summary>
    private readonly record struct Place(Transform Transform, TransformSnapshot Rest, bool IsMirrored, float Unit);

    private List<Place> places = [];

    public override void OnGraphStart()
    {
        places = [];
        if (node == null)
            return;

        Add(node.Transform);
        if (node.Mask != null)
            Add(node.Mask.Transform, isMirrored: true);
        if (node.Hud != null && node.Hud.GoesWithCard)
            Add(node.Hud.Transform);
    }

    public override void OnFrame(in ClipFrame frame)
    {
        if (Card == null || clip == null)
            return;

        var motion = Sampler.Sample(clip, frame.Time);
        if (shouldDistinguishNodeFoward)
            motion.pos *= Facing(node!.torward);

        foreach (var place in places)
            if (place.Transform != null)
                place.Rest.MovedBy(node!.Spread * place.Unit).MovedBy(motion with { pos = motion.pos * place.Unit }, place.IsMirrored).ApplyTo(place.Transform);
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
                place.Rest.MovedBy(node!.Spread * place.Unit).ApplyTo(place.Transform);
    }

    private void Add(Transform transform, bool isMirrored = false)
    {
        var unit = ScaleAbove(node!.Transform) / ScaleAbove(transform); // bars stand on a canvas
        places.Add(new Place(transform, TransformSnapshot.Of(transform).MovedBy(-node.Spread * unit), isMirrored, unit)); // the screen may change meanwhile

        static float ScaleAbove(Transform transform) => transform.Object.Parent != null ? transform.Object.Parent.Transform.Scale.X : 1;
    }

    private Vector3 Facing(Vector3 torward)
    {
        return new Vector3(Sign(torward.X), Sign(shouldInvertYAxis ? -torward.Y : torward.Y), Sign(torward.Z));

        static float Sign(float value) => value < 0 ? -1 : 1;
    }

    /// <summary>Has the object that takes all these animations, one after another.</summary>
    private sealed class Sampler
    {
        private SceneObject? dummy;

        public static TransformSnapshot Sample(AnimationClip clip, float time)
        {
            var own = Statics<Sampler>.Now;
            if (own.dummy == null)
                own.dummy = Scene.Create("TransformAnimationDummy");
            (own.dummy.Transform.LocalPosition, own.dummy.Transform.LocalRotation, own.dummy.Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
            clip.Sample(own.dummy, time);
            return TransformSnapshot.Of(own.dummy.Transform);
        }
    }
}
