using Engine;

namespace War.UI;

/// <summary>
/// A scroll view in another one. What it can't scroll itself, since it is at its end, it hands over. It also tells on which
/// page of a row a drag comes to rest.
/// </summary>
public class CScrollView : ScrollView
{
    private CScrollView? m_Parent;
    private bool isParentDragged;

    /// <summary>Where the content was when the last drag began.</summary>
    [NotStored]
    public float m_nBeginXPos;

    /// <summary>The width of a page.</summary>
    public int m_itemWidth = 103;

    [NotStored]
    public OnEndDragCall? onEndDrag;

    [NotStored]
    public OnDragCall? onDrag;

    [NotStored]
    public OnBeginDragCall? onBeginDrag;

    /// <param name="nDereaction">How far the drag has moved the content.</param>
    /// <param name="fCurContentPos">Where the content is now.</param>
    /// <param name="fEndContentPos">Where the page begins that the drag led to.</param>
    public delegate void OnEndDragCall(int nDereaction, float fCurContentPos, float fEndContentPos);

    public delegate void OnDragCall();

    public delegate void OnBeginDragCall();

    public int ItemWidth
    {
        get => m_itemWidth;
        set => m_itemWidth = value;
    }

    private float ContentX => Content != null ? Content.AnchorOffset.X : 0;

    public void SetContentAnchoredPosition(float xOffset)
    {
        if (Content != null)
            SetContentOffset(Content.AnchorOffset with { X = xOffset });
    }

    public override void OnBeginDrag(PointerEvent pointer)
    {
        isParentDragged = false;
        if (IsForParent(pointer))
            BeginWithParent(pointer);
        base.OnBeginDrag(pointer);
        m_nBeginXPos = ContentX;
        onBeginDrag?.Invoke();
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (IsForParent(pointer))
        {
            if (!isParentDragged)
                BeginWithParent(pointer);
            Pointers.Send<IDrag>(m_Parent!.Object, pointer, static (handler, pointer) => handler.OnDrag(pointer));
            return;
        }

        base.OnDrag(pointer);
        onDrag?.Invoke();
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        if (isParentDragged && m_Parent != null)
            Pointers.Send<IEndDrag>(m_Parent.Object, pointer, static (handler, pointer) => handler.OnEndDrag(pointer));
        isParentDragged = false;
        base.OnEndDrag(pointer);

        var (x, moved) = (ContentX, ContentX - m_nBeginXPos);
        var page = moved == 0 || m_itemWidth == 0 ? 0 : moved > 0 ? x - (x % m_itemWidth) : x - (m_itemWidth - (Math.Abs(x) % m_itemWidth));
        onEndDrag?.Invoke((int)moved, x, page);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_Parent = Object.Parent != null ? Object.Parent.Find<CScrollView>(In.Parents) : null;
    }

    protected override void OnDestroy() => (onEndDrag, onDrag, onBeginDrag) = (null, null, null);

    /// <summary>Whether the finger pushes the content beyond the end at which it is.</summary>
    private bool IsForParent(PointerEvent pointer)
    {
        if (m_Parent == null)
            return false;

        var (way, position) = (pointer.Delta.Y, NormalizedPosition.Y);
        return (way >= 0 && position <= 0) || (way <= 0 && position >= 1);
    }

    private void BeginWithParent(PointerEvent pointer)
    {
        isParentDragged = true;
        Pointers.Send<IBeginDrag>(m_Parent!.Object, pointer, static (handler, pointer) => handler.OnBeginDrag(pointer));
    }
}
