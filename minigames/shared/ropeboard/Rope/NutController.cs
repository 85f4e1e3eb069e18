using System.Numerics;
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

    /// <summary>Until it is free, a rope keeps its depth, whatever the hand does. It ends where the hand is seen.</summary>
    protected override void OnLateUpdate()
    {
        if (holder == null)
            return;

        var (eye, hand, depth) = (Camera.Main!.Transform.Position, holder.Position, Transform.Position.Z);
        Transform.Position = turn ? hand : Vector3.Lerp(eye, hand, (depth - eye.Z) / (hand.Z - eye.Z));
    }

    protected override void OnUpdate()
    {
        if (turn && holder == null)
            Transform.LocalAngles += new Vector3(0, 360 * moveSpeed * Time.Step, 0);
    }
}
