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

    public void TurnNut() => turn = true;

    internal void SetColor(Color color)
    {
        this.color = color;
        ShowLocked(false);
    }

    internal void ShowLocked(bool locked) => Get<MeshRenderer>().Values.Set("_Color", locked ? materialLocked : color);

    protected override void OnUpdate()
    {
        if (turn)
            Transform.LocalAngles += new System.Numerics.Vector3(0, 360 * moveSpeed * Time.Step, 0);
    }
}
