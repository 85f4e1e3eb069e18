using Engine;

namespace War.UI;

/// <summary>Tells of a press at once, without looking pressed. Scripts can have it show that it is selected.</summary>
public class ClickButton : Control
{
    public Sprite? selectedSprite;
    public Sprite? unSelectedSprite;
    public ClickEvent m_OnClick = new();

    public ClickEvent onClick { get => m_OnClick; set => m_OnClick = value; }

    public void Select() => ShowSprite(this, selectedSprite);

    public void UnSelect() => ShowSprite(this, unSelectedSprite);

    public override void OnPointerDown(PointerEvent eventData)
    {
        if (IsInteractable)
            m_OnClick.Raise();
    }

    internal static void ShowSprite(Control button, Sprite? sprite)
    {
        if (ImageOf(button) is var image && image != null)
            image.OverrideSprite = sprite;
    }

    internal static Image? ImageOf(Control button) => button.Target != null ? button.Target as Image : button.Find<Image>();

    public sealed class ClickEvent : Event;
}

/// <summary>Is on or off, and changes with each press.</summary>
public class SelectButton : Control
{
    public Sprite? selectedSprite;
    public Sprite? unSelectedSprite;
    public SelectEvent m_OnSelect = new();
    public UnSelectEvent m_UnSelect = new();
    public bool m_Selected;

    public SelectEvent onSelect { get => m_OnSelect; set => m_OnSelect = value; }

    public UnSelectEvent onUnSelect { get => m_UnSelect; set => m_UnSelect = value; }

    public override void OnPointerDown(PointerEvent eventData)
    {
        if (!IsInteractable)
            return;

        if (m_Selected)
            UnSelect();
        else
            Select();
    }

    public void Select()
    {
        m_Selected = true;
        ClickButton.ShowSprite(this, selectedSprite);
        m_OnSelect.Raise();
    }

    public void UnSelect()
    {
        m_Selected = false;
        ClickButton.ShowSprite(this, unSelectedSprite);
        m_UnSelect.Raise();
    }

    public sealed class SelectEvent : Event;

    public sealed class UnSelectEvent : Event;
}
