using System.Numerics;
using Engine;

namespace Races;

/// <summary>Shows how far the racers have come: their heads wander along a bar, which fills up to the player's.</summary>
public sealed class RaceBar : Component
{
    public UiRect Fill = null!;
    public UiRect Own = null!;

    /// <summary>Hidden in races without a rival.</summary>
    public UiRect Rival = null!;

    /// <summary>From 0 at the start to 1 at the finish.</summary>
    public void Show(float own, float? rival)
    {
        Place(Own, own);
        Fill.AnchorMax = Fill.AnchorMax with { X = Math.Clamp(own, 0, 1) };
        if (Rival.Object.Active != rival.HasValue)
            Rival.Object.Active = rival.HasValue;
        if (rival is { } place)
            Place(Rival, place);
    }

    private static void Place(UiRect head, float part)
    {
        var x = Math.Clamp(part, 0, 1);
        head.AnchorMin = new Vector2(x, head.AnchorMin.Y);
        head.AnchorMax = new Vector2(x, head.AnchorMax.Y);
    }
}
