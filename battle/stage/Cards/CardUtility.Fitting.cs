using System.Numerics;
using Engine;

namespace War.Battle;

public static partial class CardUtility
{
    /// <summary>The offset that brings the card's upper right corner to that of the box.</summary>
    public static Vector2 GetOffsetUpperRight(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Max, space) - ((card.center + (card.size / 2)) * scale);

    public static Vector2 GetOffsetLowerLeft(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Min, space) - ((card.center - (card.size / 2)) * scale);

    public static Vector2 GetOffsetMiddleCenter(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Center, space) - (card.center * scale);

    public static Vector2 GetOffsetHeadCenter(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Center, space) - (card.anchor * scale);

    /// <summary>Brings the head as near to the middle as it can while the card still covers the box.</summary>
    public static Vector2 GetOffsetHeadCenterFixed(Box bound, CardConfig card, float scale, Transform space)
    {
        var head = GetOffsetHeadCenter(bound, card, scale, space);
        var low = GetOffsetUpperRight(bound, card, scale, space);
        var high = GetOffsetLowerLeft(bound, card, scale, space);
        return new Vector2(Limit(head.X, low.X, high.X), Limit(head.Y, low.Y, high.Y));

        // Of a card smaller than the box, the limits are the wrong way round.
        static float Limit(float value, float low, float high) => value < low ? low : value > high ? high : value;
    }

    /// <summary>Where a card stands in a space, and how large, to fit into a box of the world.</summary>
    internal static (Vector2 Place, float Scale) Fit(Box bounds, CardConfig card, Transform space)
    {
        var alignment = card.aligment;
        if (alignment is <= CardConfig.Alignment.Auto or > CardConfig.Alignment.FitHead)
            alignment = bounds.Size.X / bounds.Size.Y > card.size.X / card.size.Y ? CardConfig.Alignment.HeadFit : CardConfig.Alignment.FitHead;

        var byWidth = alignment is <= CardConfig.Alignment.LowerFit or CardConfig.Alignment.HeadFit;
        var scale = byWidth ? bounds.Size.X / space.Scale.X / card.size.X : bounds.Size.Y / space.Scale.Y / card.size.Y;
        var corner = GetOffsetUpperRight(bounds, card, scale, space);
        var head = GetOffsetHeadCenterFixed(bounds, card, scale, space);
        var place = alignment switch
        {
            CardConfig.Alignment.UpperFit or CardConfig.Alignment.FitRight => corner,
            CardConfig.Alignment.MiddleFit or CardConfig.Alignment.FitCenter => GetOffsetMiddleCenter(bounds, card, scale, space),
            CardConfig.Alignment.LowerFit or CardConfig.Alignment.FitLeft => GetOffsetLowerLeft(bounds, card, scale, space),
            CardConfig.Alignment.HeadFit => new Vector2(corner.X, head.Y),
            _ => new Vector2(head.X, corner.Y),
        };
        return (place, scale);
    }

    private static Vector2 ToLocal(Vector3 point, Transform space)
    {
        var local = space.PointToLocal(point);
        return new Vector2(local.X, local.Y);
    }
}
