using System.Numerics;

namespace Engine;

/// <summary>Tweens of colour and opacity.</summary>
public static partial class Tweens
{
    public static Tween ColorTo(this SpriteRenderer sprite, Color color, float duration) =>
        new Motion(sprite, () => Parts(sprite.Color), value => sprite.Color = ToColor(value), Parts(color), duration);

    public static Tween ColorTo(this Graphic graphic, Color color, float duration) =>
        new Motion(graphic, () => Parts(graphic.Color), value => graphic.Color = ToColor(value), Parts(color), duration);

    /// <summary>Changes the opacity only.</summary>
    public static Tween FadeTo(this SpriteRenderer sprite, float alpha, float duration) =>
        To(sprite, () => sprite.Color.A, value => sprite.Color = sprite.Color with { A = value }, alpha, duration);

    /// <inheritdoc cref="FadeTo(SpriteRenderer, float, float)"/>
    public static Tween FadeTo(this Graphic graphic, float alpha, float duration) =>
        To(graphic, () => graphic.Color.A, value => graphic.Color = graphic.Color with { A = value }, alpha, duration);

    /// <summary>Changes the opacity of everything in the group.</summary>
    public static Tween FadeTo(this CanvasGroup group, float alpha, float duration) =>
        To(group, () => group.Alpha, value => group.Alpha = value, alpha, duration);

    private static Vector4 Parts(Color color) => new(color.R, color.G, color.B, color.A);

    private static Color ToColor(Vector4 parts) => new(parts.X, parts.Y, parts.Z, parts.W);
}
