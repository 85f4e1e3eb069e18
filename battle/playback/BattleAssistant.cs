using Engine;

namespace War.Battle;

/// <summary>Binds the timelines of skills to those who take part, in all battles. Stands beside the <see cref="BattlePlayer"/>.</summary>
public sealed class BattleAssistant : Component
{
    public void OnActionBind(Director director, Timeline timeline, EpisodeAction e)
    {
        if (e.role == null)
            return;

        BattleTracksBinding.Bind(director, timeline, new SkillPlay
        {
            source = e.role.node,
            place = e.role.roleGO != null ? e.role.roleGO.Transform : e.role.GetRoleTransform(),
            root = e.role.GetRoleTransform(),
            audio = e.role.audio,
            stage = e.player.hub != null ? e.player.hub.Find<Animator>() : null,
            episode = e,
            targets = e.targets.ConvertAll(targets => targets.ConvertAll(id => e.player.GetRole(id, true)?.node).FindAll(static node => node != null).ConvertAll(static node => node!)),
            hits = e.onHitAction.Count,
        });
    }

    protected override void OnEnable()
    {
        BattleEvent.OnRoundActionBind -= OnActionBind;
        BattleEvent.OnRoundActionBind += OnActionBind;
    }

    protected override void OnDestroy() => BattleEvent.OnRoundActionBind -= OnActionBind;
}
