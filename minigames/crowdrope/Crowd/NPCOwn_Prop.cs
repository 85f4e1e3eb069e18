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

    public void OnRope(bool isTouched) => model.Set("paint", isTouched ? collColor : normalColor);

    protected override void OnStart() => OnRope(isTouched: false);

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var npc = other.Object.Tag == "tag2" ? other.Find<NPCOwn>() : null;
        if (npc == null || isHasHide)
            return;

        isHasHide = true;
        model.Object.Active = false;
        npc.Queue.Add(npc, 1);
    }
}
