using System.Numerics;
using Engine;
using War.Base;
using War.Battle;

namespace Showcase.Fighting;

/// <summary>
/// A hero on a screen of his own: he sways before a background, a timeline knows him by name, and bars show what can't be healed.
/// </summary>
public sealed class HeroScreen : Component
{
    public SceneObject? Hero;
    public SceneObject? Ground;
    public SceneObject? Effect;

    private Director director = null!;

    protected override void OnStart()
    {
        SceneObjectPool.Initialize(); // lends the effects
        var node = Find<UIActorNode>(In.AllChildren)!;
        Places.CutOut(node, new Color(0.55f, 0.39f, 0.93f));
        (node.Mask!.Transform.LocalScale, node.Mask.Get<MeshRenderer>().SortingOrder) = (new Vector3(2.7f), -20); // before the background, which it cuts
        node.AttachActor(Scene.Create(Hero!));
        node.SetBackground(Scene.Create(Ground!));

        director = Object.Add<Director>();
        director.References["Hero"] = node.card!.Object;
        director.Timeline = MakeTimeline();

        var bars = Find<BattleHudManager>(In.AllChildren)!;
        bars.huds[0].SetData(new BattleHudData { hp = 1000, hp_max = 1000, mp = 60, mp_max = 100, sp_max = 1000, level = 12 });
        bars.Reset();
        bars.SetAlpha(0);
        bars.FadeInBar();
        StartRoutine(Suffer(bars.huds[0]));
    }

    /// <summary>Each blow takes life; half of it can't be healed.</summary>
    private IEnumerator<Wait> Suffer(BattleHud bars)
    {
        yield return Wait.Seconds(2.5f);
        for (var blow = 0; ; blow++)
        {
            director.Play();
            if (blow % 4 == 3)
            {
                bars.ResetNegativeHp();
                bars.ResetHud();
            }
            else
            {
                bars.AnimateHp(-240, 0, 0, 0);
                bars.AnimateNegativeHp(120);
            }

            yield return Wait.Seconds(2);
        }
    }

    private Timeline MakeTimeline()
    {
        var timeline = new Timeline();
        var track = timeline.AddTrack<GenericTrack>("By name");
        var tint = (CardColorClip)track.AddClip<CardColorClip>().Asset!;
        (tint.card, tint.template.sourceColor, tint.template.destColor) = ("Hero", new Color(1, 0.4f, 0.4f), Color.White);
        var effect = (PooledObjectClip)track.AddClip<PooledObjectClip>().Asset!;
        (effect.source, effect.template.effectTemplate) = ("Hero", Effect);
        return timeline;
    }
}
