using Engine;

namespace War.Battle;

/// <summary>Lets an actor pulse in size.</summary>
public sealed class ShrinkTrack : NodeTrack;

public enum ShrinkType
{
    custom = 0,
    attack = 1,
    suffer = 2,
}

public sealed class ShrinkClip : SkillClip<ShrinkBehaviour>;

public sealed class ShrinkBehaviour : NodeBehaviour
{
    public static readonly Curve attackCurve = new(
        new CurveKey(0, 1),
        new CurveKey(0.078125f, 0.8925696f),
        new CurveKey(0.15625f, 1),
        new CurveKey(0.234375f, 0.8925696f),
        new CurveKey(0.3125f, 1),
        new CurveKey(0.6875f, 1),
        new CurveKey(0.734375f, 0.862918f),
        new CurveKey(1, 1));

    public static readonly Curve sufferCurve = new(
        new CurveKey(0, 1),
        new CurveKey(0.12820514f, 0.77472f),
        new CurveKey(0.33333334f, 1.08878f),
        new CurveKey(0.5641026f, 0.85357f),
        new CurveKey(1, 1));

    public ShrinkType shrink;

    /// <summary>The size over the clip, for the custom type.</summary>
    public Curve animation = new(new CurveKey(0, 1));

    public override void OnGraphStart()
    {
        if (Duration < 1e-5f)
            throw new InvalidOperationException("A shrink clip cannot have a duration of zero.");

        animation = shrink switch
        {
            ShrinkType.attack => attackCurve,
            ShrinkType.suffer => sufferCurve,
            _ => animation,
        };
    }

    public override void OnFrame(in ClipFrame frame)
    {
        if (node != null)
            node.SetScale(animation.At(PartOf(frame)));
    }

    public override void OnPause(in ClipFrame frame)
    {
        if (IsEnd(frame))
            OnGraphStop();
    }

    public override void OnGraphStop()
    {
        if (node != null)
            node.SetScale(1);
    }
}
