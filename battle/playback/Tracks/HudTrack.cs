using Engine;

namespace War.Battle;

/// <summary>Fades the caster's bars while a clip plays, without his buffs. At the timeline's end they are there again.</summary>
public sealed class HudTrack : NodeTrack;

public sealed class HudClip : SkillClip<HudBehaviour>;

public sealed class HudBehaviour : NodeBehaviour
{
    /// <summary>How much of the bars is seen, over the clip.</summary>
    public Curve alpha = new(new CurveKey(0, 1), new CurveKey(1, 0));

    public override void OnStart(in ClipFrame frame)
    {
        if (node != null && node.Hud != null)
            node.Hud.Clear();
    }

    public override void OnFrame(in ClipFrame frame) => Show(alpha.At(PartOf(frame)));

    public override void OnGraphStop() => Show(1);

    private void Show(float part)
    {
        if (node != null && node.Hud != null)
            node.Hud.SetAlpha(part);
    }
}
