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

    private const float HighEnough = 3; // to be pushed over the wall of the second level
    private const float NearEnough = 0.8f; // to fall into the tube

    private int level;
    private ToolScript? balloon; // of the second level
    private float start;
    private int asked;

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
            (balloon, start) = (tool, to.Transform.Position.Y);
        if (level is GuideConst.Guide_1 or GuideConst.Guide_2 or GuideConst.Guide_5 || to.Find<GuideScript>() != null)
            Hide();
    }

    public void HearOfBomb() => Hide();

    /// <summary>In the second level: first up, then aside, and then the balloon must go.</summary>
    protected override void OnUpdate()
    {
        if (balloon == null)
            return;

        var man = LevelScript.Instance.Men[0].Transform;
        if (balloon.mState != ToolState.Bind)
        {
            balloon = null;
            Hide();
        }
        else if (man.Position.X > LevelEnd.Instance.Transform.Position.X - NearEnough)
        {
            Ask(TapText, balloon.Middle);
        }
        else if (man.Position.Y > start + HighEnough)
        {
            Ask(PushText, Panel.mButton3.Transform, man);
        }
    }

    /// <summary>Once for each thing.</summary>
    private void Ask(int text, params ReadOnlySpan<Transform> way)
    {
        if (asked == text)
            return;

        asked = text;
        Show(text, way);
    }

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
