using Engine;

namespace BalloonRocket;

/// <summary>The drawer with the tools; the first levels have fewer of them.</summary>
public sealed class BottomPanel : Component
{
    public ButtonListener mButton1 = null!;
    public ButtonListener mButton2 = null!;
    public ButtonListener mButton3 = null!;

    // Places for two.
    public UiRect mButton5 = null!;
    public UiRect mButton6 = null!;

    protected override void OnStart()
    {
        var level = BalloonRocketEnter.Instance.levelId;
        if (level == GuideConst.Guide_1)
        {
            mButton1.Object.Active = mButton2.Object.Active = false;
            Move(mButton3, (UiRect)mButton2.Transform);
        }
        else if (level == GuideConst.Guide_2)
        {
            mButton1.Object.Active = false;
            Move(mButton2, mButton5);
            Move(mButton3, mButton6);
        }
    }

    private static void Move(ButtonListener button, UiRect place) => ((UiRect)button.Transform).AnchorOffset = place.AnchorOffset;
}

/// <summary>A tool is dragged from its button.</summary>
public sealed class ButtonListener : Component, IPointerDown, IDrag, IPointerUp
{
    private const float Pressed = 0.9f;

    public ToolType toolType;

    public void OnPointerDown(PointerEvent pointer)
    {
        Transform.ScaleTo(Pressed, 0.08f);
        GameManager.Instance.AddOneTool(toolType, pointer.Position);
    }

    public void OnDrag(PointerEvent pointer) => GameManager.Instance.Move(pointer.Position);

    public void OnPointerUp(PointerEvent pointer)
    {
        Transform.ScaleTo(1, 0.15f);
        GameManager.Instance.Release();
    }
}
