using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

public enum BubbleState
{
    STATE_UNKNOWN = 0,
    STATE_INTRADUCTION = 1,
    STATE_TALKING = 2,
    STATE_TIPS_CLICK = 3,
}

/// <summary>Where a bubble stands on the stage.</summary>
[Flags]
public enum BubbleStyle
{
    TopLeft = 1,
    TopRight = 2,
    BottomLeft = 4,
    BottomRight = 8,
}

/// <summary>Tells who an actor is; tapped, what he says; tapped again, it closes. It grows with its texts.</summary>
[Needs(typeof(UiRect))]
public sealed class BattleIntroductionBubble : Component
{
    private const BubbleStyle Bottom = BubbleStyle.BottomLeft | BubbleStyle.BottomRight;
    private const BubbleStyle Right = BubbleStyle.TopRight | BubbleStyle.BottomRight;

    // The number of the word for each grade, and its colour.
    private static readonly (int LangKey, string Color)[] starDesc =
    [
        (60110, "green"), (60042, "blue"), (60043, "blue"), (60044, "purple"), (60112, "purple"), (60045, "yellow"), (60046, "yellow"), (60047, "red"),
        (60048, "red"), (60049, "white"), (60055, "white"), (60056, "white"), (60057, "white"), (60058, "white"), (60059, "white"),
    ];

    private static readonly IReadOnlyDictionary<string, Color> bubbleColor = new Dictionary<string, Color>
    {
        ["white"] = new(225 / 255f, 223 / 255f, 246 / 255f),
        ["red"] = new(1, 100 / 255f, 100 / 255f),
        ["yellow"] = new(1, 220 / 255f, 44 / 255f),
        ["purple"] = new(243 / 255f, 141 / 255f, 1),
        ["blue"] = new(91 / 255f, 180 / 255f, 1),
        ["green"] = new(111 / 255f, 238 / 255f, 101 / 255f),
    };

    public BubbleStyle style;

    /// <summary>The height of one line, for which the frames are made.</summary>
    public float defaultHeight = 30.667f;

    [NotStored]
    public BattleTalkingBubbleManager? manager;

    private readonly Dictionary<UiRect, (Vector2 Size, Vector3 Place)> frames = [];
    private SceneObject[] introduction = [];

    public BubbleState curState { get; private set; }

    private UiRect BubbleFrame => (UiRect)Part("").Transform;

    private UiRect TextFrame1 => (UiRect)Part("/TextFrame1").Transform;

    private UiRect TextFrame2 => (UiRect)Part("/TextFrame2").Transform;

    public void SetData(BattleBubbleData data, BubbleState state, string? tipStr)
    {
        SetName(data.heroName);
        SetStar(data.starLv);
        SetCamp(manager != null && manager.collection != null ? manager.collection.GetSpriteByCampID(data.campID) : null);
        SetIntroduction1(data.info1);
        SetIntroduction2(data.info2);
        SetWords(data.words);
        SetTipWords(tipStr);
        SwitchState(state);
    }

    public void SetName(string? name) => Write("/Name", name);

    public void SetWords(string? words) => Write("/Words", words);

    public void SetTipWords(string? words) => Write("/TipsWord", words);

    public void SetCamp(Sprite? sprite) => Part("/Camp").Get<Image>().Sprite = sprite;

    public void SetIntroduction1(string? text) => Introduce("/TextFrame1/Text", text);

    public void SetIntroduction2(string? text) => Introduce("/TextFrame2/Text", text);

    public void SetStar(int starLv)
    {
        if (UtilityTool.GetLanguage == null)
            return;

        var text = Part("/Star").Get<Text>(In.AllChildren);
        if (starLv < 1 || starLv > starDesc.Length)
        {
            Log.Error($"There is no word for grade {starLv}.");
            text.Content = "";
            return;
        }

        var (key, color) = starDesc[starLv - 1];
        (text.Content, text.Color) = (UtilityTool.GetLanguage(key), bubbleColor[color]);
    }

    /// <summary>What a tap on it does.</summary>
    public void onClick()
    {
        if (manager != null)
            manager.NoteTap();
        SwitchState();
    }

    /// <summary>Goes on to the next.</summary>
    public void SwitchState()
    {
        if (curState == BubbleState.STATE_INTRADUCTION)
            SwitchState(BubbleState.STATE_TALKING);
        else if (curState == BubbleState.STATE_TIPS_CLICK)
            SwitchState(BubbleState.STATE_INTRADUCTION);
        else if (curState == BubbleState.STATE_TALKING && manager != null)
            manager.DestroyBattleIntroductionBubble();
    }

    public void SwitchState(BubbleState state)
    {
        if (state == curState)
            return;

        curState = state;
        var isIntroduction = state == BubbleState.STATE_INTRADUCTION;
        foreach (var part in introduction)
            part.Active = isIntroduction;
        Part("/Words").Active = state == BubbleState.STATE_TALKING;
        Part("/TipsWord").Active = state == BubbleState.STATE_TIPS_CLICK;
        FitTip(state == BubbleState.STATE_TIPS_CLICK);
        if (!isIntroduction)
            Part("/superStar").Active = false;
        else
            StartRoutine(DetermineFrameSize(0));
    }

    /// <summary>Makes room for texts of several lines, once they are laid out.</summary>
    public IEnumerator<Wait> DetermineFrameSize(float wait)
    {
        yield return Wait.Frame;

        var more1 = Math.Max(Part("/TextFrame1/Text").Get<Text>().PreferredHeight - defaultHeight, 0);
        var more2 = Math.Max(Part("/TextFrame2/Text").Get<Text>().PreferredHeight - defaultHeight, 0);
        if (more1 == 0 && more2 == 0)
            yield break;

        Grow(BubbleFrame, more1 + more2);
        Grow(TextFrame1, more1);
        Grow(TextFrame2, more2);
        TextFrame2.LocalPosition = frames[TextFrame2].Place + new Vector3(0, (style & Bottom) != 0 ? more1 : -more1, 0);
    }

    /// <summary>Puts it back as the template has it.</summary>
    public void Reset()
    {
        StopRoutines();
        foreach (var (frame, (size, place)) in frames)
            (frame.SizeDelta, frame.LocalPosition) = (size, place);
        (manager, curState) = (null, BubbleState.STATE_UNKNOWN);
    }

    protected override void OnCreate()
    {
        introduction = [Part("/TextFrame1"), Part("/TextFrame2"), Part("/Camp"), Part("/Star"), Part("/Name")];
        foreach (var frame in new[] { BubbleFrame, TextFrame1, TextFrame2 })
            frames[frame] = (frame.SizeDelta, frame.LocalPosition);
    }

    /// <summary>A tip needs less room than all else. The side with the tip of the bubble stays.</summary>
    private void FitTip(bool isTip)
    {
        var (size, place) = frames[BubbleFrame];
        var text = Part("/TipsWord").Get<Text>();
        var needed = isTip ? new Vector2(text.PreferredWidth, text.PreferredHeight) - ((UiRect)text.Transform).SizeDelta : size;
        var shift = (size.X - needed.X) / 2 * ((style & Right) != 0 ? 1 : -1);
        (BubbleFrame.SizeDelta, BubbleFrame.LocalPosition) = (needed, place + new Vector3(shift, 0, 0));
    }

    private SceneObject Part(string path) => Object.GetChild("BubbleFrame" + path);

    private void Write(string path, string? text) => Part(path).Get<Text>().Content = text ?? "";

    /// <summary>These stand twice, one upon the other.</summary>
    private void Introduce(string path, string? content)
    {
        foreach (var text in Part(path).FindAll<Text>(In.AllChildren))
        {
            text.Content = content ?? "";
            if (manager != null && manager.hub != null && manager.hub.player != null)
                text.FontSize = manager.hub.player.fontSize;
        }
    }

    private void Grow(UiRect frame, float by) => frame.SizeDelta = frame.SizeDelta with { Y = frames[frame].Size.Y + by };
}
