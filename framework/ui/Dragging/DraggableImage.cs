using Engine;

namespace War.UI;

/// <summary>A <see cref="Draggable"/> that stays where it is: a copy of its image follows the finger.</summary>
public class DraggableImage : Draggable
{
    /// <summary>The copy.</summary>
    [NotStored]
    public SceneObject? m_goReplace;

    protected override void AfterBeginDrag(PointerEvent eventData)
    {
        var canvas = Find<Canvas>(In.Parents);
        if (m_goReplace != null || canvas == null)
            return;

        m_goReplace = Scene.Create(Object.Name + "_drag_replace", canvas.Object);
        m_goReplace.Add<CanvasGroup>().BlocksRaycasts = false;
        var (copy, image) = (m_goReplace.Add<Image>(), Find<Image>());
        if (image != null)
            (copy.Sprite, copy.PreserveAspect) = (image.Sprite, true);
        AfterDrag(eventData);
    }

    protected override void AfterDrag(PointerEvent eventData)
    {
        var canvas = Find<Canvas>(In.Parents);
        if (m_goReplace != null && canvas != null && Fingers.PointOn(canvas, eventData.Position) is { } point)
            m_goReplace.Transform.Position = point;
    }

    protected override void AfterEndDrag(PointerEvent eventData)
    {
        _CancelDragging();
        Object.Active = true; // scripts may have hidden it
        curDraggable = null;
    }

    protected override void AfterDrop(Draggable dropObj, PointerEvent eventData)
    {
    }

    protected override void OnDestroy()
    {
        RemoveCopy();
        base.OnDestroy();
    }

    protected override void _CancelDragging()
    {
        RemoveCopy();
        parentToReturnTo = null;
    }

    private void RemoveCopy()
    {
        if (m_goReplace != null)
            m_goReplace.Destroy();
        m_goReplace = null;
    }
}
