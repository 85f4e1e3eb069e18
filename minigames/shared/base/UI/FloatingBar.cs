using Engine;

namespace Vesk.MiniGameBase;

/// <summary>A bar in the world, above whom it belongs to, that always faces the player.</summary>
public class FloatingBar : Component
{
    private const float Duration = 0.15f;

    public SpriteRenderer imgFill = null!;

    /// <param name="part">Of the whole, which the bar reaches after a moment.</param>
    public void Fill(float part)
    {
        Tweens.Kill(imgFill);
        Tweens.To(imgFill, () => imgFill.FillAmount, value => imgFill.FillAmount = value, part, Duration);
    }

    protected override void OnLateUpdate() => Transform.Rotation = Camera.Main!.Transform.Rotation;
}
