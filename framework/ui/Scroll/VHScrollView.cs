using Engine;

/// <summary>A scroll view in one of the other direction. How the finger begins decides which of them a drag moves.</summary>
public class VHScrollView : ScrollView
{
    /// <summary>The one around it.</summary>
    public ScrollView? parentScroll;

    /// <summary>Whether this one goes up and down.</summary>
    public bool isVertical;

    /// <summary>Whether the present drag moves this one.</summary>
    [NotStored]
    public bool isSelf;

    public override void OnBeginDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        isSelf = parentScroll == null || (isVertical ? Math.Abs(way.X) < Math.Abs(way.Y) : Math.Abs(way.X) > Math.Abs(way.Y));
        if (isSelf)
            base.OnBeginDrag(pointer);
        else
            parentScroll!.OnBeginDrag(pointer);
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (isSelf)
            base.OnDrag(pointer);
        else if (parentScroll != null)
            parentScroll.OnDrag(pointer);
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        if (isSelf)
            base.OnEndDrag(pointer);
        else if (parentScroll != null)
            parentScroll.OnEndDrag(pointer);
    }
}
