using Engine;
using Vesk;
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
    private const float Patience = 10;
    private const float NextPatience = 2.5f; // of those who are being helped, until what they tied has flown

    private readonly Rest rest = new();
    private int level;
    private ToolScript? balloon; // of the second level
    private float start;
    private int asked;
    private int helped; // steps of the level's help that were done
    private bool hasStrayed; // from it
    private bool wasHelped;
    private bool isShown;

    private HelpStep? NextStep => helped < LevelScript.Instance.Help.Count ? LevelScript.Instance.Help[helped] : null;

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
        var step = NextStep;
        if (step != null && step.Tool == tool.mToolType && ThingOf(step).Object == to)
            Advance();
        else
            hasStrayed = true;
        if (level == GuideConst.Guide_2 && tool.mToolType == ToolType.Ballon)
            (balloon, start) = (tool, to.Transform.Position.Y);
        var needsMore = NextStep is { } next && next.Tool == tool.mToolType && next.Thing != null && next.Thing.Object == to; // two balloons lift the lid
        if (!needsMore && (wasHelped || to.Find<GuideScript>() != null || Scene.Find<GuideScript>() == null))
            Hide();
        if (level == GuideConst.Guide_5 && !wasHelped) // before, nothing can burst
            Ask(TapText);
    }

    /// <summary>Something has burst.</summary>
    public void HearOfTap()
    {
        if (NextStep?.Tool == ToolType.None)
            Advance();
        if (level != GuideConst.Guide_2)
            Hide();
    }

    protected override void OnUpdate()
    {
        if (level == 0 || BalloonRocketEnter.Instance.State() != GAME_STATE.PLAYING)
            return;

        rest.Count();
        if (balloon != null)
            GuideSecondLevel(balloon);
        else if (!isShown && hasStrayed && rest.HasJustPassed(Patience))
            HelpAstray();
        else if (!isShown && !hasStrayed && NextStep != null && rest.Seconds > (wasHelped ? NextPatience : Patience))
            Help(NextStep);
    }

    private Transform ThingOf(HelpStep step)
    {
        if (step.Thing != null)
            return step.Thing;

        var tied = Scene.FindAll<ToolScript>().FindLast(tool => tool.mState == ToolState.Bind && tool.mToolType == step.Bursts);
        return tied != null ? tied.Middle : LevelScript.Instance.Men[step.Man].Transform;
    }

    private void Help(HelpStep step)
    {
        (wasHelped, isShown) = (true, true);
        mGuideHand.Object.Active = true;
        var button = step.Tool switch
        {
            ToolType.LeftRocket => Panel.mButton1,
            ToolType.Ballon => Panel.mButton2,
            _ => Panel.mButton3,
        };
        if (step.Tool == ToolType.None)
            mGuideHand.Show(ThingOf(step));
        else
            mGuideHand.Show(button.Transform, ThingOf(step));
    }

    /// <summary>The first levels teach once more what they are about; in the others, it may be too late for that.</summary>
    private void HelpAstray()
    {
        if (level <= GuideConst.Guide_2)
            Begin(level);
        else
            GameHeader.SwellAgain();
    }

    private void Advance()
    {
        helped++;
        rest.Restart();
    }

    /// <summary>First up, then aside, and then the balloon must go.</summary>
    private void GuideSecondLevel(ToolScript balloon)
    {
        var man = LevelScript.Instance.Men[0].Transform;
        if (balloon.mState != ToolState.Bind)
        {
            (this.balloon, asked) = (null, 0);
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

    /// <summary>Once for each thing; for the next balloon, anew.</summary>
    private void Ask(int text, params ReadOnlySpan<Transform> way)
    {
        if (asked == text)
            return;

        asked = text;
        Show(text, way);
    }

    private void Show(int text, params ReadOnlySpan<Transform> way)
    {
        isShown = way.Length > 0;
        mGuideText.Get<TinyLocalizationText>().id = text;
        mGuideText.Object.Parent!.Active = true;
        mGuideHand.Object.Active = true;
        mGuideHand.Show(way);
    }

    private void Hide()
    {
        isShown = false;
        mGuideText.Object.Parent!.Active = false;
        mGuideHand.Done();
    }
}

/// <summary>Marks what the hand points at.</summary>
public sealed class GuideScript : Component;
