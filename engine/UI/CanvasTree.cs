namespace Engine;

/// <summary>What a graphic stands on and in.</summary>
/// <param name="Canvas">The one that draws it.</param>
/// <param name="PointerCanvas">The one whose raycaster finds it.</param>
/// <param name="Masks">How many shapes it is cut by.</param>
internal readonly record struct Surroundings(Canvas Canvas, Canvas PointerCanvas, CanvasGroup? Group = null, RectMask? Clip = null, int Masks = 0);

/// <summary>Finds out which graphics stand on each canvas, and in what. Only done when a tree of UI has changed.</summary>
internal static class CanvasTree
{
    private static bool isDirty = true;

    /// <summary>To be called whenever something on a canvas comes, goes, changes its place in the tree or is switched.</summary>
    public static void SetDirty() => isDirty = true;

    public static void Update(List<Canvas> canvases)
    {
        if (!isDirty)
            return;

        isDirty = false;
        foreach (var canvas in canvases)
            canvas.Clear();
        foreach (var canvas in canvases)
            if (canvas.IsRunning && !canvas.IsInner)
                Add(canvas.Object, new Surroundings(canvas, canvas));
    }

    private static void Add(SceneObject top, Surroundings around)
    {
        var canvas = top.Find<Canvas>();
        if (canvas != null && !canvas.IsRunning)
            return;
        if (canvas != null && canvas.IsDrawnApart)
            around = new Surroundings(canvas, canvas, around.Group); // masks end here
        else if (canvas != null && canvas.Find<Raycaster>() != null)
            around = around with { PointerCanvas = canvas };

        var group = FindRunning<CanvasGroup>(top);
        if (group != null)
        {
            group.Outer = group.IgnoreParents ? null : around.Group;
            around = around with { Group = group };
        }

        var graphic = FindRunning<Graphic>(top);
        var mask = graphic != null && around.Masks < Mask.Most ? FindRunning<Mask>(top) : null;
        if (graphic != null)
            around.Canvas.Add(graphic, mask, around);

        var inside = mask != null ? around with { Masks = around.Masks + 1 } : around;
        var clip = FindRunning<RectMask>(top);
        if (clip != null)
        {
            around.Canvas.Add(clip, around.Clip);
            inside = inside with { Clip = clip };
        }

        foreach (var child in top.Children)
            if (child.Active)
                Add(child, inside);

        if (mask != null)
            around.Canvas.AddEndOf(graphic!);
    }

    private static T? FindRunning<T>(SceneObject owner) where T : Component
    {
        foreach (var component in owner.Components)
            if (component is T found && found.IsRunning)
                return found;
        return null;
    }
}
