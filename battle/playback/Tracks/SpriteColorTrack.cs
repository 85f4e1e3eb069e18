using Engine;

namespace War.Battle;

/// <summary>Tints an actor's card, which stays as the clip's end leaves it.</summary>
public sealed class SpriteColorTrack : NodeTrack
{
    public TrackBindingStamp bindingStamp;

    /// <summary>The layers of the card that change.</summary>
    public LayerSet mask = LayerSet.All;

    /// <summary>The hit whose first target is tinted, if the stamp says so.</summary>
    public int segment;

    private protected override void HandOver(Director director)
    {
        base.HandOver(director);
        foreach (var clip in ClipsOf<SpriteColorClip>())
            clip.mask = mask;
    }
}

public sealed class SpriteColorClip : NodeClip<SpriteColorBehaviour>
{
    public LayerSet mask { get; set; } = LayerSet.All;

    private protected override void HandOver(SpriteColorBehaviour behaviour, Director director)
    {
        base.HandOver(behaviour, director);
        behaviour.mask = mask;
    }
}

/// <summary>Goes from one colour to another.</summary>
public abstract class ColorBehaviour : NodeBehaviour
{
    public Color sourceColor = Color.White;
    public Color destColor = Color.White with { A = 0 };

    /// <summary>How far the colour has come, over the clip.</summary>
    public Curve curve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private protected void Show(Card? card, float part, LayerSet mask)
    {
        if (card != null)
            card.SetSpriteColor(Color.Lerp(sourceColor, destColor, Math.Clamp(curve.At(part), 0, 1)), mask);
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
