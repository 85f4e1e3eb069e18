using Engine;

namespace War.Battle;

/// <summary>Tints an actor's card, which stays as the clip's end leaves it.</summary>
public sealed class SpriteColorTrack : HitTrack
{
    public TrackBindingStamp bindingStamp;

    /// <summary>The layers of the card that change.</summary>
    public LayerSet mask = LayerSet.All;

    public override Type? BindingType => typeof(BattleActorNode);

    /// <summary>The caster or, if the stamp says so, the first whom the hit meets.</summary>
    internal BattleActorNode? NodeIn(SkillPlay play) =>
        bindingStamp == TrackBindingStamp.Binding_Dest && play.TargetsOf(segment) is [var first, ..] ? first : play.source;

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is SpriteColorBehaviour tint)
            (tint.node, tint.mask) = (bound as BattleActorNode, mask);
    }
}

public sealed class SpriteColorClip : SkillClip<SpriteColorBehaviour>;

/// <summary>Goes from one colour to another.</summary>
public abstract class ColorBehaviour : NodeBehaviour
{
    public Color sourceColor = Color.White;
    public Color destColor = Color.White with { A = 0 };

    /// <summary>How far the colour has come, over the clip.</summary>
    public Curve curve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private protected void Show(Card? card, float part, LayerSet mask)
    {
        if (card == null)
            return;

        card.SetSpriteColor(Color.Lerp(sourceColor, destColor, Math.Clamp(curve.At(part), 0, 1)), mask);
        card.resetFlag |= CardResetting.CardColor;
    }
}

public sealed class SpriteColorBehaviour : ColorBehaviour
{
    public LayerSet mask { get; set; } = LayerSet.All;

    public override void OnFrame(in ClipFrame frame) => Show(Card, PartOf(frame), mask);

    public override void OnPause(in ClipFrame frame)
    {
        if (IsEnd(frame))
            OnGraphStop();
    }

    public override void OnGraphStop() => Show(Card, 1, mask);
}

/// <summary>Tints a card that the director has under a name; for generic tracks.</summary>
public sealed class CardColorClip : SkillClip<CardColorClipBehaviour>
{
    public string card = "";

    private protected override void HandOver(CardColorClipBehaviour behaviour, Director director) =>
        behaviour.go = director.Resolve(card) as SceneObject;
}

public sealed class CardColorClipBehaviour : ColorBehaviour
{
    private Card? card;

    public SceneObject? go { get; set; }

    public override void OnGraphStart() => card = go != null ? go.Find<Card>() : null;

    public override void OnFrame(in ClipFrame frame) => Show(card, PartOf(frame), LayerSet.All);
}
