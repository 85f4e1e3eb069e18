using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Where fingers are on a canvas.</summary>
internal static class Fingers
{
    /// <summary>A point of the screen, as an object's parent sees it: where the object would have to be.</summary>
    public static Vector2 PlaceFor(Transform member, Vector2 screenPoint) =>
        member.Object.Parent != null && member.Object.Parent.Transform is UiRect above ? above.LocalPoint(screenPoint) ?? screenPoint : screenPoint;

    /// <summary>The point of a canvas, in the world, that is seen at a point of the screen.</summary>
    public static Vector3? PointOn(Canvas canvas, Vector2 screenPoint) =>
        canvas.Transform is UiRect rect && rect.LocalPoint(screenPoint) is { } point ? rect.PointToWorld(new Vector3(point, 0)) : null;
}
