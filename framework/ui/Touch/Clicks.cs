using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Tells of presses where there is no UI.</summary>
public class ClickedOnScreen : Component
{
    public OnClickHandler onClick = new();

    protected override void OnUpdate()
    {
        if (Input.AllTouches.Count > 0 && Input.AllTouches[0].Phase == TouchPhase.Began && !Pointers.IsOverUi(Input.AllTouches[0].Finger))
            onClick.Raise(Input.AllTouches[0].Position);
    }

    public sealed class OnClickHandler : Event<Vector2>;
}

/// <summary>Catches clicks without being seen, and tells where on its rectangle they were.</summary>
public class ClickedOnUI : Graphic, IRaycastFilter, IPointerClick
{
    [NotStored]
    public OnMouseClickEventHandler? onMouseClick;

    public delegate void OnMouseClickEventHandler(Vector2 mousePos);

    public bool Accepts(Vector2 screenPoint) => UiRect.LocalPoint(screenPoint) != null;

    public void OnPointerClick(PointerEvent eventData)
    {
        if (UiRect.LocalPoint(eventData.Position) is { } point)
            onMouseClick?.Invoke(point);
    }

    protected override void Fill(Shape shape)
    {
    }

    protected override void OnDestroy() => onMouseClick = null;
}

/// <summary>Hides its object at the first touch.</summary>
public class AnyTouch : Component
{
    protected override void OnUpdate()
    {
        if (Input.AllTouches.Count > 0)
            Object.Active = false;
    }
}

/// <summary>Keeps a function for scripts.</summary>
public class InputHandler : Component
{
    [NotStored]
    public OnHandler? onHandler;

    public delegate void OnHandler();

    protected override void OnDestroy() => onHandler = null;
}

/// <summary>Passes a click on to all that lies below it.</summary>
public class UIEventPass : Component, IPointerClick
{
    private readonly List<RaycastHit> below = [];

    /// <summary>Set while it does so, since others may pass the same click back.</summary>
    [NotStored]
    public bool hasPassedEvent;

    public void OnPointerClick(PointerEvent eventData) =>
        PassEvent<IPointerClick>(eventData, static (handler, pointer) => handler.OnPointerClick(pointer));

    public void PassEvent<T>(PointerEvent data, Action<T, PointerEvent> function) where T : class
    {
        if (hasPassedEvent)
            return;

        hasPassedEvent = true;
        try
        {
            Pointers.RaycastAll(data, below);
            foreach (var hit in below)
                if (hit.Object != data.Hit.Object)
                    Pointers.Send(hit.Object, data, function);
        }
        finally
        {
            below.Clear();
            hasPassedEvent = false;
        }
    }
}
