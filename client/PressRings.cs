using System.Numerics;
using Engine;

namespace Client;

/// <summary>Draws a ring that spreads wherever a finger comes down, so that each press is seen to have arrived.</summary>
public sealed class PressRings : Component
{
    private const float Duration = 0.35f;
    private const float Size = 112;

    /// <summary>Shown once for each press.</summary>
    public Image Ring = null!;

    private readonly List<Image> resting = [];

    protected override void OnCreate() => Scene.Keep(Object);

    protected override void OnUpdate()
    {
        foreach (var touch in Input.AllTouches)
            if (touch.Phase == TouchPhase.Began && ((UiRect)Transform).LocalPoint(touch.Position) is { } place)
                Show(place);
    }

    private void Show(Vector2 place)
    {
        var ring = resting.Count > 0 ? resting[^1] : Scene.Create(Ring, Object);
        resting.Remove(ring);
        ring.Object.Active = true;
        ring.Transform.LocalPosition = new Vector3(place, 0);
        Tweens.Number(0, 1, Duration, part => Draw(ring, part)).InRealTime().OnComplete(() => Rest(ring));
    }

    private static void Draw(Image ring, float part)
    {
        var spread = Easing.At(Ease.OutCubic, part);
        ((UiRect)ring.Transform).SizeDelta = new Vector2(Size * (0.35f + (0.65f * spread)));
        ring.Color = ring.Color with { A = 0.8f * (1 - part) };
    }

    private void Rest(Image ring)
    {
        ring.Object.Active = false;
        resting.Add(ring);
    }
}
