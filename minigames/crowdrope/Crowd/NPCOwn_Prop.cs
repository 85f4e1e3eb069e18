using Engine;

namespace CrowdRope;

/// <summary>Somebody who waits on the way, and joins the first queue that comes by.</summary>
public sealed class NPCOwn_Prop : Component, ITouchedByRope
{
    public Color normalColor = Color.White;

    /// <summary>With the rope at hand.</summary>
    public Color collColor = Color.White;

    public Dyed model = null!;

    private bool isHasHide;

    public void RopeEnter() => model.Set("paint", collColor);

    public void RopeExit() => model.Set("paint", normalColor);

    protected override void OnStart() => RopeExit();

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var npc = other.Object.Tag == "tag2" ? other.Find<NPCOwn>() : null;
        if (npc == null || isHasHide)
            return;

        isHasHide = true;
        model.Object.Active = false;
        npc.AddNPC(1);
    }
}
