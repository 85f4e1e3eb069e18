using Engine;

namespace War.Battle;

/// <summary>Takes the colour out of an actor's card, which stays as the clip's end leaves it until the next battle.</summary>
public sealed class GraynessTrack : NodeTrack;

public sealed class GraynessClip : SkillClip<GraynessBehaviour>;

public sealed class GraynessBehaviour : NodeBehaviour
{
    /// <summary>How grey the card is, over the clip.</summary>
    public Curve curve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    public override void OnFrame(in ClipFrame frame) => Show(PartOf(frame));

    public override void OnPause(in ClipFrame frame)
    {
        if (IsEnd(frame))
            Show(1);
    }

    public override void OnGraphStop() => Show(1);

    private void Show(float part)
    {
        if (Card == null)
            return;

        Card.SetGrayness(curve.At(part));
        Card.resetFlag |= CardResetting.Grayness;
    }
}
