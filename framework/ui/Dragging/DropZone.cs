using Engine;

namespace War.UI;

/// <summary>Takes in a <see cref="Draggable"/> that is dropped on it, if scripts agree.</summary>
public class DropZone : Component, IPointerEnter, IPointerExit, IDrop
{
    /// <summary>Whether it takes one, by that one's data.</summary>
    [NotStored]
    public OnAcceptEventHandler? onAccept;

    public delegate bool OnAcceptEventHandler(object? userData);

    public void OnPointerEnter(PointerEvent eventData)
    {
    }

    public void OnPointerExit(PointerEvent eventData)
    {
    }

    public void OnDrop(PointerEvent eventData)
    {
        var dropped = eventData.Dragged != null ? eventData.Dragged.Find<Draggable>() : null;
        if (dropped != null && dropped.IsDragEnable() && onAccept?.Invoke(dropped.getUserData?.Invoke()) == true)
            (dropped.parentToReturnTo, dropped.siblingIndex) = (Transform, 0);
    }

    protected override void OnDestroy() => onAccept = null;
}
