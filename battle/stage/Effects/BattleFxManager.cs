using Engine;
using War.Base;

namespace War.Battle;

/// <summary>The lasting effects of buffs. Of all that an actor has, only the most important one is seen.</summary>
public sealed class BattleFxManager : BattleComponent
{
    private readonly Dictionary<BattleActorNode, BuffFxController> buffFx = [];

    /// <param name="level">From 1.</param>
    public void AddBuffFx(BattleActorNode node, int id, int level, SceneObject? template)
    {
        if (!buffFx.TryGetValue(node, out var controller))
            buffFx[node] = controller = new BuffFxController(node);
        controller.AddBuff(id, level, template);
    }

    public void RemoveBuffFx(BattleActorNode node, int id, int level)
    {
        if (buffFx.TryGetValue(node, out var controller))
            controller.RemoveBuff(id, level);
    }

    public void ClearBuffFx(BattleActorNode node)
    {
        if (buffFx.TryGetValue(node, out var controller))
            controller.Clear();
    }

    public override void Clear()
    {
        foreach (var controller in buffFx.Values)
            controller.Clear();
    }

    public override void Reset() => Clear();

    public override void NotifyDead(Role role)
    {
        if (role.node != null)
            ClearBuffFx(role.node);
    }
}

/// <summary>The buffs of one actor.</summary>
internal sealed class BuffFxController(BattleActorNode node)
{
    private readonly List<Buff> buffs = []; // those that came first win among equals, also when they come back
    private Buff? shown;
    private SceneObject? instance;

    private DimPlaneRenderer? DimPlane =>
        node.manager != null && node.manager.hub != null && node.manager.hub.player != null ? node.manager.hub.player.dimPlaneRenderer : null;

    public void AddBuff(int id, int level, SceneObject? template)
    {
        if (level < 1)
            return;

        var known = buffs.FindIndex(buff => buff.Id == id && buff.Level == level);
        if (known < 0)
            buffs.Add(new Buff(id, level, template));
        else if (buffs[known].Count > 0)
            buffs[known].Count++;
        else
            buffs[known] = new Buff(id, level, template);
        Refresh();
    }

    public void RemoveBuff(int id, int level)
    {
        var known = buffs.Find(buff => buff.Id == id && buff.Level == level);
        if (known == null || known.Count == 0)
            return;

        known.Count--;
        Refresh();
    }

    public void Clear()
    {
        buffs.Clear();
        Refresh();
    }

    /// <summary>Shows the highest level of the most important buff.</summary>
    private void Refresh()
    {
        var next = buffs.GroupBy(static buff => buff.Id).Select(static levels => levels.Where(static buff => buff.Count > 0).MaxBy(static buff => buff.Level)).OfType<Buff>().MaxBy(static buff => buff.Priority);
        if (next?.Template != shown?.Template)
        {
            Stop();
            Play(next);
        }

        shown = next;
    }

    private void Play(Buff? buff)
    {
        if (buff?.Template == null)
            return;

        instance = SceneObjectPool.GetTemplatePoolSceneObject(buff.Template, PoolType.BuffFx, node.Transform, instantiateInWorldSpace: false);
        if (instance == null)
            return;

        instance.Transform.LocalPosition = default;
        var effect = instance.GetOrAdd<ParticleBuff>();
        effect.Apply(node);
        effect.Play();
        if (node.role != null && DimPlane != null)
            DimPlane.AddDimObject(new DimPlaneRenderer.DimRendererInfo { roleId = node.role.id, rootObj = instance, dimSortingLayerName = "HeroLayer1", dimPlaneRenderer = DimPlane });
    }

    private void Stop()
    {
        if (instance == null)
            return;

        instance.Find<ParticleBuff>()!.Revert(node);
        if (DimPlane != null)
            DimPlane.RemoveDimObject(instance);
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffFx, instance);
        instance = null;
    }

    private sealed class Buff(int id, int level, SceneObject? template)
    {
        public int Count = 1;

        public int Id => id;

        public int Level => level;

        public SceneObject? Template => template;

        public int Priority { get; } = template != null && template.FindAll<ParticleBuff>() is [var settings, ..] ? settings.priority : 0;
    }
}
