using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace BalloonRocket;

/// <summary>The hand and the words of the levels that bring something new.</summary>
public sealed class GuideManager : OneInLevel<GuideManager>
{
    private const int PushText = 13110001;
    private const int LiftText = 13110002;
    private const int LidText = 13110003;
    private const int TapText = 13110004;

    public PointingHand mGuideHand = null!;
    public Text mGuideText = null!;
    public BottomPanel Panel = null!;

    private int level;

    /// <summary>The men are there.</summary>
    public void Begin(int levelId)
    {
        level = levelId;
        var man = LevelScript.Instance.Men[0].Transform;
        switch (level)
        {
            case GuideConst.Guide_1:
                Show(PushText, Panel.mButton3.Transform, man);
                break;
            case GuideConst.Guide_2:
                Show(LiftText, Panel.mButton2.Transform, man);
                break;
            case GuideConst.Guide_3:
                Show(LidText, Panel.mButton2.Transform, Scene.Get<GuideScript>().Transform);
                break;
            case GuideConst.Guide_5:
                Show(TapText);
                break;
            default:
                var bomb = Scene.Find<BmobScript>();
                if (bomb != null)
                    Show(TapText, bomb.Transform);
                break;
        }
    }

    /// <summary>A tool has been tied.</summary>
    public void HearOf(ToolScript tool, SceneObject to)
    {
        if (level == GuideConst.Guide_2 && tool.mToolType == ToolType.Ballon)
            Show(TapText, tool.Transform);
        else if (level is GuideConst.Guide_1 or GuideConst.Guide_2 or GuideConst.Guide_5 || to.Find<GuideScript>() != null)
            Hide();
    }

    public void HearOfBomb() => Hide();

    private void Show(int text, params ReadOnlySpan<Transform> way)
    {
        mGuideText.Content = TinyLang.Get(text);
        mGuideText.Object.Parent!.Active = true;
        mGuideHand.Object.Active = true;
        mGuideHand.Show(way);
    }

    private void Hide()
    {
        mGuideText.Object.Parent!.Active = false;
        mGuideHand.Done();
    }
}

/// <summary>Marks what the hand points at.</summary>
public sealed class GuideScript : Component;
