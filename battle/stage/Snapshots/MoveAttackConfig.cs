using Engine;

namespace War.Battle;

/// <summary>How an actor flies at its target: curves over the time of the flight, from 0 to 1.</summary>
public sealed class MoveAttackConfig
{
    /// <summary>From 0 at the actor's place to 1 at the target's.</summary>
    public Curve moveCurve = Curve.Straight(0, 0, 1, 1);

    /// <summary>The opacity of the actor that stays behind.</summary>
    public Curve innerAlphaCurve = Always(0);
    public Curve scaleCurve = Always(1);
    public Curve lightFrameIntensityCurve = Always(1);

    /// <summary>How far it turns towards the target.</summary>
    public Curve rotateTargetCurve = Always(0);

    /// <summary>Its shape, compared to the actor's own.</summary>
    public Curve topWidthCurve = Always(1);
    public Curve bottomWidthCurve = Always(1);
    public Curve heightCurve = Always(1);
    public Curve blurCurve = Always(0);

    /// <summary>The layers of the card to which the opacity applies.</summary>
    public LayerSet cardAlphaLayer = LayerSet.All;
    public float MaxTime = 1;
    public float MinTime;

    private static Curve Always(float value) => new(new CurveKey(0, value));
}

/// <summary>How an actor flies at the target in one place.</summary>
public sealed class BattleActorMoveAttackCfg
{
    public int targetLayoutPos;
    public MoveAttackConfig moveAttackConfig = new();
}
