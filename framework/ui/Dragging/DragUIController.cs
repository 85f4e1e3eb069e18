using System.Numerics;
using Engine;

/// <summary>The handle of a panel: a press brings the panel to the front, a drag moves it.</summary>
[Needs(typeof(UiRect))]
public class DragUIController : Component, IPointerDown, IDrag, IPointerUp
{
    private Vector2 pressPoint; // as the panel's parent sees it
    private Vector3 pressPosition; // of the panel

    /// <summary>The panel; the handle itself, if it isn't named.</summary>
    public UiRect? targetObject;

    [NotStored]
    public UiRect? parentUiRect;

    [NotStored]
    public UiRect? targetUiRect;

    /// <summary>Whether the panel is being moved.</summary>
    [NotStored]
    public bool isEnter;

    public void OnPointerDown(PointerEvent eventData)
    {
        if (targetUiRect == null)
            return;

        if (eventData.Hit.Object == Object && parentUiRect != null && parentUiRect.LocalPoint(eventData.Position) is { } point)
            (pressPoint, pressPosition, isEnter) = (point, targetUiRect.LocalPosition, true);
        targetUiRect.Object.MoveToFront();
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (isEnter && targetUiRect != null && parentUiRect != null && parentUiRect.LocalPoint(eventData.Position) is { } point)
            targetUiRect.LocalPosition = pressPosition + new Vector3(point - pressPoint, 0);
    }

    public void OnPointerUp(PointerEvent eventData) => isEnter = false;

    protected override void OnStart()
    {
        if (targetObject == null)
            targetObject = (UiRect)Transform;
        targetUiRect = targetObject;
        parentUiRect = targetObject.Object.Parent != null ? targetObject.Object.Parent.Transform as UiRect : null;
    }
}
