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

public sealed class SpriteColorBehaviour : NodeBehaviour
{
    public Color sourceColor = Color.White;
    public Color destColor = Color.White with { A = 0 };

    /// <summary>How far the colour has come from the first to the second, over the clip.</summary>
    public Curve curve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    public LayerSet mask { get; set; } = LayerSet.All;

    public override void OnFrame(in ClipFrame frame) => Show(PartOf(frame));

    public override void OnPause(in ClipFrame frame)
    {
        if (IsEnd(frame))
            Show(1);
    }

    public override void OnGraphStop() => Show(1);

    private void Show(float part)
    {
        if (Card != null)
            Card.SetSpriteColor(Color.Lerp(sourceColor, destColor, Math.Clamp(curve.At(part), 0, 1)), mask);
    }
}
