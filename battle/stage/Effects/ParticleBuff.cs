using Engine;

namespace War.Battle;

/// <summary>An effect that stays on an actor as long as a buff does. Disabled, it only tells how important it is.</summary>
public sealed class ParticleBuff : Component
{
    public Effect effects;
    public Style style;

    /// <summary>Of several buffs, the one with the highest is seen.</summary>
    public int priority;

    private readonly List<Material> materials = [];

    [Flags]
    public enum Effect
    {
        Frozen = 1,
    }

    public enum Style
    {
        /// <summary>Is seen only within the actor's mask.</summary>
        Stencil = 0,

        /// <summary>Takes the shape of the actor's place.</summary>
        ReplaceMesh = 1,
        StencilAlways = 2,
    }

    public void Apply(BattleActorNode node)
    {
        if (!Enabled)
            return;

        if (style == Style.ReplaceMesh)
        {
            ParticleUtility.ReplaceMeshForNode(Object, node);
        }
        else
        {
            if (materials.Count == 0)
                materials.AddRange(FindAll<Renderer>(In.AllChildren).Where(static renderer => renderer.Material != null).Select(static renderer => renderer.OwnMaterial));
            CardUtility.SetupStencil(materials, style == Style.Stencil ? 1 << (node.MaskID & 31) : 255, (int)(style == Style.Stencil ? Compare.Equal : Compare.Always));
        }

        Freeze(node, true);
    }

    public void Play()
    {
        var particles = Find<ParticleSystem>();
        if (particles != null && Enabled)
            particles.Play();
    }

    public void Revert(BattleActorNode node) => Freeze(node, false);

    private void Freeze(BattleActorNode node, bool on)
    {
        if (effects.HasFlag(Effect.Frozen) && node.card != null)
            node.card.Freeze(on);
    }
}
