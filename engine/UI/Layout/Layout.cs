namespace Engine;

/// <summary>
/// Works out the layouts in which something has changed, before each picture or when asked. Whoever is asked for a wish may
/// add components and objects meanwhile.
/// </summary>
internal static class Layout
{
    private static readonly List<UiRect> dirty = [];

    /// <summary>Counts the passes over a tree: what a group has measured in one of them holds until the next.</summary>
    public static int Round { get; private set; }

    /// <summary>What layouts change themselves makes no further work.</summary>
    public static bool IsRunning { get; private set; }

    public static void SetDirty(UiRect rect)
    {
        if (IsRunning || rect.IsLayoutDirty)
            return;

        rect.IsLayoutDirty = true;
        dirty.Add(rect);
    }

    public static void Update()
    {
        if (IsRunning)
            return; // who is asked for a wish may want to know where something stands

        for (var i = 0; i < dirty.Count; i++)
        {
            // One that was worked out along with another isn't dirty any more.
            if (dirty[i].IsLayoutDirty && dirty[i].IsRunning)
                Rebuild(FindTop(dirty[i]));
            dirty[i].IsLayoutDirty = false;
        }

        dirty.Clear();
    }

    /// <summary>Gives everything from here down its place and size: first all widths, then all heights.</summary>
    public static void Rebuild(UiRect top)
    {
        if (IsRunning)
            return;

        IsRunning = true;
        try
        {
            Rebuild(top, Axis.Horizontal);
            Rebuild(top, Axis.Vertical);
        }
        finally
        {
            IsRunning = false;
        }
    }

    /// <summary>What the components of an object together wish.</summary>
    public static Wish WishOf(UiRect rect, Axis axis)
    {
        var (least, preferred, share) = (new Strongest(), new Strongest(), new Strongest());
        for (var i = 0; i < rect.Object.Components.Count; i++)
        {
            var component = rect.Object.Components[i];
            if (component is not ILayoutElement element || !component.IsRunning)
                continue;

            var wish = element.WishFor(axis);
            least.Take(wish.Least, element.LayoutPriority);
            preferred.Take(wish.Preferred, element.LayoutPriority);
            share.Take(wish.Share, element.LayoutPriority);
        }

        return new Wish(least.Value, Math.Max(least.Value, preferred.Value), share.Value);
    }

    public static void Reset() => dirty.Clear();

    /// <summary>The outermost of the layouts that hang together here.</summary>
    private static UiRect FindTop(UiRect rect)
    {
        while (rect.Object.Parent != null && rect.Object.Parent.Transform is UiRect parent && HasLayout(parent))
            rect = parent;
        return rect;
    }

    private static bool HasLayout(UiRect rect)
    {
        foreach (var component in rect.Object.Components)
            if (component is LayoutGroup && component.IsRunning)
                return true;
        return false;
    }

    private static void Rebuild(UiRect top, Axis axis)
    {
        Round++;
        FitToContent(top, axis);
        Arrange(top, axis);
    }

    /// <summary>From the leaves to the top, since the size of one depends on what is in it.</summary>
    private static void FitToContent(UiRect rect, Axis axis)
    {
        for (var i = 0; i < rect.Object.Children.Count; i++)
        {
            var child = rect.Object.Children[i];
            if (child.Active && child.Transform is UiRect inner)
                FitToContent(inner, axis);
        }

        Run<ContentSize>(rect, axis, static (content, axis) => ((ContentSize)content).Fit(axis));
    }

    /// <summary>From the top to the leaves, since groups divide what they have among their members.</summary>
    private static void Arrange(UiRect rect, Axis axis)
    {
        rect.IsLayoutDirty = false;
        Run<AspectRatio>(rect, axis, static (aspect, axis) => ((AspectRatio)aspect).Fit(axis));
        Run<LayoutGroup>(rect, axis, static (group, axis) => ((LayoutGroup)group).Arrange(axis));
        for (var i = 0; i < rect.Object.Children.Count; i++)
        {
            var child = rect.Object.Children[i];
            if (child.Active && child.Transform is UiRect inner)
                Arrange(inner, axis);
        }
    }

    private static void Run<T>(UiRect rect, Axis axis, Action<Component, Axis> step) where T : Component
    {
        for (var i = 0; i < rect.Object.Components.Count; i++)
            if (rect.Object.Components[i] is T { IsRunning: true } component)
                component.Run(step, axis);
    }

    private struct Strongest()
    {
        private int priority = int.MinValue;

        public float Value { get; private set; }

        public void Take(float value, int of)
        {
            if (value < 0 || of < priority)
                return;

            Value = of > priority ? value : Math.Max(Value, value);
            priority = of;
        }
    }
}
