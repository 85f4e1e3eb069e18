using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>A knob that follows the finger within a radius, and tells how the finger moves. Distances are in widths of the screen.</summary>
[Needs(typeof(UiRect))]
public class DragOnScreen : Component, IBeginDrag, IDrag, IEndDrag, IPointerUp, IPointerExit
{
    private Vector3 startPosition;

    /// <summary>Tells each movement of the finger.</summary>
    public DragEvent m_OnDrag = new();
    public BeginDragEvent m_OnBeginDrag = new();
    public EndDragEvent m_OnEndDrag = new();

    [NotStored]
    public Transform? parentToReturnTo;

    /// <summary>Whether the parent's image is seen only while the knob is dragged.</summary>
    public bool hideParentImage;

    [NotStored]
    public Image? parentImage;

    public float radius = 0.5f;

    /// <summary>A factor for what it tells.</summary>
    public float sensitive = 1;

    [NotStored]
    public CanvasGroup? m_CanvasGroup;

    /// <summary>The finger that drags, or -1.</summary>
    [NotStored]
    public int m_PointerID = -1;

    [NotStored]
    public UiRect uiRect = null!;

    public DragEvent onDrag { get => m_OnDrag; set => m_OnDrag = value; }

    public BeginDragEvent onBeginDrag { get => m_OnBeginDrag; set => m_OnBeginDrag = value; }

    public EndDragEvent onEndDrag { get => m_OnEndDrag; set => m_OnEndDrag = value; }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (parentImage != null)
            parentImage.Enabled = true;
        m_PointerID = eventData.Id;
        startPosition = uiRect.LocalPosition;
        m_OnBeginDrag.Raise();
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (parentToReturnTo == null || eventData.Id != m_PointerID)
            return;

        var width = Vector2.Distance(Fingers.PlaceFor(uiRect, Vector2.Zero), Fingers.PlaceFor(uiRect, new Vector2(Screen.Width, 0)));
        var way = Fingers.PlaceFor(uiRect, eventData.Position) - new Vector2(startPosition.X, startPosition.Y);
        if (way.Length() > radius * width)
            way = Vector2.Normalize(way) * radius * width;
        uiRect.LocalPosition = new Vector3(way, 0);
        m_OnDrag.Raise(sensitive * eventData.Delta / Screen.Width);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Id == m_PointerID)
            End();
    }

    public void OnPointerUp(PointerEvent eventData)
    {
    }

    public void OnPointerExit(PointerEvent eventData)
    {
    }

    public void ReturnOrignalPos()
    {
        uiRect.LocalPosition = Vector3.Zero;
        m_PointerID = -1;
        HideParentImage();
    }

    protected override void OnCreate()
    {
        uiRect = (UiRect)Transform;
        m_CanvasGroup = Find<CanvasGroup>();
        parentToReturnTo = Object.Parent != null ? Object.Parent.Transform : null;
        parentImage = parentToReturnTo != null ? parentToReturnTo.Find<Image>() : null;
        HideParentImage();
    }

    protected override void OnDisable() => End();

    private void End()
    {
        ReturnOrignalPos();
        m_OnEndDrag.Raise();
    }

    private void HideParentImage()
    {
        if (hideParentImage && parentImage != null)
            parentImage.Enabled = false;
    }

    public sealed class DragEvent : Event<Vector2>;

    public sealed class BeginDragEvent : Event;

    public sealed class EndDragEvent : Event;
}
