/*
 * Scales and centres a thing in its room, each kind in its own way. Fit tells controls, solids
 * with a mesh and other figures apart. All three take their scale from ScaleFor, which goes by the
 * tighter of width and height, so the whole thing stays inside; figures and solids are measured by
 * their renderers first.
 */
using System.Numerics;
using Engine;

namespace Showcase.Kit;

/// <summary>Makes things of all sizes fill the room that they have on a canvas.</summary>
internal static class Fitting
{
    private const float LargestFigure = 300; // pixels for a unit of the world
    private const float Tilt = 25; // from which solids are seen from above

    public static void Fit(SceneObject thing, UiRect room)
    {
        if (thing.Transform is UiRect control)
            FitControl(control, room);
        else if (thing.Find<MeshRenderer>(In.Children) != null)
            FitSolid(thing, room);
        else
            FitFigure(thing, room);
    }

    /// <param name="most">However small it is.</param>
    public static float ScaleFor(Vector2 size, UiRect room, float most = float.MaxValue) => MathF.Min(most, MathF.Min(room.Size.X / size.X, room.Size.Y / size.Y));

    private static void FitControl(UiRect control, UiRect room)
    {
        // With anchors and pivot in the middle, a zero offset centres it. The cap of 1 keeps small
        // controls at their own size.
        control.AnchorMin = control.AnchorMax = control.Pivot = new Vector2(0.5f);
        control.AnchorOffset = default;
        control.LocalScale = new Vector3(ScaleFor(control.Size, room, 1));
        foreach (var text in control.FindAll<Text>(In.Children))
            if (text.Content == "")
                text.Content = "Text";
        if (control.Object.FindChild("Icon") is var icon && icon != null)
            icon.Get<Image>().Sprite = Assets.Get<Sprite>("common/icons/star.sprite");
    }

    private static void FitFigure(SceneObject figure, UiRect room)
    {
        var bounds = BoundsOf(figure);
        var scale = ScaleFor(new Vector2(bounds.Size.X, bounds.Size.Y), room, LargestFigure);
        figure.Transform.LocalScale = new Vector3(scale);
        // Brings the middle to the origin of the room: a centre of (0, 1.5) at scale 100 moves the
        // figure to (0, -150).
        figure.Transform.LocalPosition = -bounds.Center * scale;
    }

    /// <summary>It turns about its middle, seen a little from above.</summary>
    private static void FitSolid(SceneObject solid, UiRect room)
    {
        var bounds = BoundsOf(solid);
        // The diagonal of the base is the widest it gets while turning: 3 by 4 gives 5.
        var width = new Vector2(bounds.Size.X, bounds.Size.Z).Length();
        var (sin, cos) = MathF.SinCos(Tilt * MathF.PI / 180);
        // Seen from above, the height shortens and the base adds to it: height 2 and width 5 need
        // 2 * 0.91 + 5 * 0.42, about 3.9.
        var scale = ScaleFor(new Vector2(width, (bounds.Size.Y * cos) + (width * sin)), room);

        var stand = Scene.Create("Stand", room.Object);
        stand.Transform.LocalAngles = new Vector3(-Tilt, 0, 0);
        stand.Transform.LocalScale = new Vector3(scale);
        stand.Transform.LocalPosition = new Vector3(0, 0, -width * scale);
        var table = Scene.Create("Turntable", stand);
        table.Add<Turntable>();
        solid.SetParent(table, keepWorldPose: false);
        // Not scaled here, unlike in FitFigure, as the stand above carries the scale.
        solid.Transform.LocalPosition = -bounds.Center;
    }

    /// <summary>The room that an object takes, in its own units.</summary>
    private static Box BoundsOf(SceneObject shown)
    {
        var bounds = Box.Empty;
        foreach (var renderer in shown.FindAll<Renderer>(In.Children))
            bounds = bounds.With(renderer.Bounds);
        // If no renderer gave any bounds, a unit box is used, so that the scale has a size to
        // divide by.
        return bounds.IsEmpty ? Box.Around(default, Vector3.One) : new Box(shown.Transform.PointToLocal(bounds.Min), shown.Transform.PointToLocal(bounds.Max));
    }
}
