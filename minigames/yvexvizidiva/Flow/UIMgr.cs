using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

public enum EUIKey
{
    Back,
    Up,
    Down,
    Left,
    Right,
    Nothing,
}

/// <summary>A step of a level's tutorial: the button to press, and the key of the text that says why.</summary>
public sealed class EUIKeyAndTutKey
{
    public EUIKey key;
    public string tutKey = "";
}

/// <summary>The buttons that steer the worm, and the tutorial that leads from one to the next.</summary>
public sealed class UIMgr : UIMgr<BraskGame>
{
    private const float LeastPause = 0.4f;
    private static readonly string[] looks = ["Normal", "Highlighted", "Disabled"];
    private static readonly Color normalColor = new(1, 1, 1, 0.78f);
    private static readonly Vector3 besideButton = new(0.2f, -0.2f, 0);

    public Button up = null!;
    public Button down = null!;
    public Button right = null!;
    public Button left = null!;
    public Button back = null!;
    public Text levelLabal = null!;

    /// <summary>What the tutorial says, on a panel of its own.</summary>
    public Text tutText = null!;

    /// <summary>The hand that points at a button.</summary>
    public UiRect fingerImgRect = null!;

    public float highlightBtnDelay = 0.25f;

    /// <summary>The steps of the level's tutorial.</summary>
    [NotStored]
    public List<EUIKeyAndTutKey> keyList = [];

    /// <summary>The present step, or -1.</summary>
    [NotStored]
    public int keyListPointer = -1;

    /// <summary>When it began.</summary>
    [NotStored]
    public float nextTimer;

    /// <summary>The one button that the tutorial allows, or null.</summary>
    [NotStored]
    public Button? curBtnHighlighted;

    private Routine? co;
    private string? tutKey; // of what the tutorial says now

    protected override Camera? WorldView => ScreenView;

    private Button[] Buttons => field ??= [back, up, down, left, right];

    public override IEnumerator<Wait> OnGameLoaded()
    {
        ShowPlay(true);
        yield return Wait.Frame;
    }

    public override void OnGameEndRun(bool isWin)
    {
        StopCo();
        HideFinger();
        ShowPlay(false);
    }

    public void ShowLevel(int levelIndex) => levelLabal.Content = $"{Translate("levelIndex")}{levelIndex}";

    /// <summary>Goes on to the next step of the tutorial.</summary>
    public void NextKey()
    {
        nextTimer = Time.Now;
        keyListPointer++;
        if (keyListPointer >= keyList.Count)
        {
            HideFinger();
            ShowTut(null);
            return;
        }

        var step = keyList[keyListPointer];
        var button = ButtonOf(step.key);
        if (button != null)
            Highlight(button);
        else
            AllowAll();
        ShowTut(step.tutKey);
    }

    /// <summary>Lets the player press one button only, and points at it.</summary>
    public void Highlight(Button? button)
    {
        HideFinger();
        curBtnHighlighted = button;
        StopCo();
        foreach (var other in Buttons)
        {
            other.Interactable = false;
            Show(other, other == button ? "Highlighted" : "Disabled");
        }

        if (button != null)
            co = StartRoutine(PointAt(button));
    }

    public void ShowTut(string? key)
    {
        var panel = tutText.Object.Parent!;
        panel.Active = !string.IsNullOrEmpty(key);
        tutKey = key;
        if (panel.Active)
            tutText.Content = Translate(key!);
    }

    /// <summary>Ends the highlighting of a button.</summary>
    public void StopCo()
    {
        foreach (var button in Buttons)
            ForgetLooks(button);
        co?.Stop();
        co = null;
    }

    /// <summary>Whether the tutorial waits for nothing else than this button.</summary>
    public bool CheckBtnAndDir(Cell direction, bool isBack) =>
        curBtnHighlighted == null || curBtnHighlighted == (isBack ? back : ButtonOf(direction));

    /// <summary>Asked before a press does anything. The right one leads on to the next step of the tutorial.</summary>
    public bool NotHighlight(Cell direction, bool isBack)
    {
        var passed = Time.Now - nextTimer;
        if (passed < LeastPause)
            Log.Info($"{passed}");
        else if (CheckBtnAndDir(direction, isBack))
        {
            if (keyListPointer + 1 < keyList.Count)
                NextKey();
            else
                AllowAll();
            return true;
        }

        if (curBtnHighlighted != null)
            Log.Info($"{direction} : {curBtnHighlighted.Object.Name}");
        return false;
    }

    public void SetAllNormal()
    {
        Log.Info("ui : SetAllNormal");
        curBtnHighlighted = null;
        StopCo();
        foreach (var button in Buttons)
        {
            if (keyList.Count == 0)
                button.Get<Animator>().Play("Normal");
            button.Interactable = true;
            button.Get<Image>().Color = normalColor;
            button.Transform.LocalScale = Vector3.One;
            var icon = button.Object.FindChild("Image (1)");
            if (icon != null)
                icon.Get<Image>().Color = Color.White;
        }

        HideFinger();
    }

    protected override void OnStart()
    {
        base.OnStart();
        BraskGame.RegisterOnAsyncInited(() => BraskGame.GetMgr<BraskLocalizeMgr>()!.onLanguageCsvLoaded += ChangeWords);
    }

    /// <summary>Buttons move when the window changes.</summary>
    protected override void OnLateUpdate() => PlaceFinger();

    private void ChangeWords()
    {
        ShowLevel(BraskGame.Instance!.levelIndex);
        ShowTut(tutKey);
    }

    private static string Translate(string key) => BraskGame.GetMgr<BraskLocalizeMgr>()!.GetTranslate(key);

    /// <summary>The player may press whatever he likes.</summary>
    private void AllowAll()
    {
        HideFinger();
        curBtnHighlighted = null;
        StopCo();
        ShowTut(null);
        foreach (var button in Buttons)
        {
            button.Interactable = true;
            Show(button, "Normal");
        }
    }

    private static void Show(Button button, string look)
    {
        ForgetLooks(button);
        button.Get<Animator>().SetTrigger(look);
    }

    /// <summary>A look that a button has already would otherwise wait, and replace the next one.</summary>
    private static void ForgetLooks(Button button)
    {
        foreach (var look in looks)
            button.Get<Animator>().ResetTrigger(look);
    }

    private IEnumerator<Wait> PointAt(Button button)
    {
        yield return Wait.Seconds(highlightBtnDelay);
        button.Interactable = true;
        fingerImgRect.Object.Active = true;
        fingerImgRect.Get<Animation>().Play();
        PlaceFinger();
    }

    private void PlaceFinger()
    {
        if (fingerImgRect.Object.Active && curBtnHighlighted != null)
            fingerImgRect.Position = curBtnHighlighted.Transform.Position + besideButton;
    }

    private void HideFinger() => fingerImgRect.Object.Active = false;

    private void ShowPlay(bool shown)
    {
        foreach (var part in new Component[] { up, back, levelLabal })
            part.Object.Parent!.Active = shown;
    }

    private Button? ButtonOf(EUIKey key) => key switch
    {
        EUIKey.Back => back,
        EUIKey.Up => up,
        EUIKey.Down => down,
        EUIKey.Left => left,
        EUIKey.Right => right,
        _ => null,
    };

    private Button? ButtonOf(Cell direction) =>
        direction == Cell.Right ? right
        : direction == Cell.Left ? left
        : direction == Cell.Up ? up
        : direction == Cell.Down ? down
        : null;
}
