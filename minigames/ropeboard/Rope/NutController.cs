using Engine;

namespace RopeBoard;

/// <summary>Holds the upper end of a rope, and turns when it reels that up.</summary>
public sealed class NutController : Component
{
    /// <summary>Turns a second.</summary>
    public float moveSpeed = 2;

    /// <summary>Shown while the rope is locked.</summary>
    public Color materialLocked = Color.White;

    private Color color;
    private bool turn;
    private Transform? holder;

    public void TurnNut() => turn = true;

    /// <summary>From here on, a hand holds the rope, and the nut isn't seen; or, with null, the nut does.</summary>
    public void Follow(Transform? hand)
    {
        holder = hand;
        Get<MeshRenderer>().Enabled = hand == null;
    }

    internal void SetColor(Color color)
    {
        this.color = color;
        ShowLocked(false);
    }

    internal void ShowLocked(bool locked) => Get<MeshRenderer>().Values.Set("_Color", locked ? materialLocked : color);

    /// <summary>A rope keeps its depth, whatever the hand does, until it is free.</summary>
    protected override void OnLateUpdate()
    {
        if (holder != null)
            Transform.Position = turn ? holder.Position : holder.Position with { Z = Transform.Position.Z };
    }

    protected override void OnUpdate()
    {
        if (turn && holder == null)
            Transform.LocalAngles += new System.Numerics.Vector3(0, 360 * moveSpeed * Time.Step, 0);
    }
}
