using Engine;

namespace War.Battle;

/// <summary>Dissolves an actor's card.</summary>
public sealed class CardDissolveTrack : NodeTrack;

public sealed class CardDissolveClip : SkillClip<CardDissolveBehaviour>;

public sealed class CardDissolveBehaviour : NodeBehaviour
{
    /// <summary>How much of the card is gone, over the clip.</summary>
    public Curve dissolve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    /// <summary>Whether the card is whole again when the timeline ends.</summary>
    public bool autoReset = true;

    public override void OnStart(in ClipFrame frame)
    {
        if (Card != null)
            Card.MarkResetting(CardResetting.CardDisslove);
    }

    public override void OnFrame(in ClipFrame frame)
    {
        if (Card != null)
            Card.SetDissolve(dissolve.At(PartOf(frame)));
    }

    public override void OnGraphStop()
    {
        if (autoReset && Card != null)
            Card.SetDissolve(0);
    }
}
