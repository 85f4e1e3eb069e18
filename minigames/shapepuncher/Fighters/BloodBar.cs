using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ShapePuncher;

/// <summary>Shows a fighter's health above him for a while after each blow.</summary>
public sealed class BloodBar : FloatingBar
{
    private const float ShowBloodTime = 1.5f;

    public RagdollController Owner = null!;
    public Vector3 Above = new(0, 2.6f, 0);

    private float left;

    /// <param name="part">Of the full health.</param>
    public void Show(float part)
    {
        if (!Object.Active)
        {
            Object.Active = true;
            Transform.LocalScale = new Vector3(0.01f);
            Transform.ScaleTo(1, 0.2f).For(this);
        }

        left = ShowBloodTime;
        Fill(part);
        if (part <= 0)
            left = 0.3f;
    }

    protected override void OnLateUpdate()
    {
        left -= Time.Step;
        if (left <= 0)
        {
            Object.Active = false;
            return;
        }

        Transform.Position = Owner.Body + Above;
        base.OnLateUpdate();
    }
}
