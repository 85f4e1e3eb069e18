using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace HoleGame;

/// <summary>What is shown over the game: its first hints, the end of the time, the curtain before the fight, and the fight's buttons.</summary>
public sealed class Canvasmanager : HolePart
{
    private const float GrowthPause = 0.3f; // or one word would cover the next

    /// <summary>Holds the buttons of the fight, which are copies of its only child.</summary>
    public SceneObject AttackBtn = null!;

    public SceneObject Progressbar = null!;

    /// <summary>How near the hole is to its next size.</summary>
    public SceneObject SizeBar = null!;

    /// <summary>Shows in the first level how to steer.</summary>
    public SceneObject Guide = null!;

    public SceneObject ScalingBtn = null!;
    public SceneObject TransRocker = null!;

    public UiRect PanelUp = null!;
    public UiRect PanelDown = null!;
    public UiRect TextUp = null!;
    public UiRect TextDown = null!;
    public UiRect TimeUp = null!;

    public PointingHand finger = null!;

    /// <summary>Says that buttons are to be held.</summary>
    public SceneObject btnTips = null!;

    /// <summary>Says that nothing is left to throw, and how to have more.</summary>
    public SceneObject LossTips = null!;

    /// <summary>Copies of its only child rise when the hole grows.</summary>
    public SceneObject sizeUp = null!;

    public SceneObject LevelUpText = null!;

    /// <summary>Copies of its only child show what can be swallowed from now on.</summary>
    public SceneObject unlockTipsShow = null!;

    /// <summary>The kinds of things, as on the buttons.</summary>
    public Sprite[] icons = [];

    /// <summary>Where the fight takes place; it comes to the hole.</summary>
    public SceneObject Arena = null!;

    private readonly List<WeaponAtk> buttons = [];
    private readonly Cooldown growthPauses = new();
    private int growths; // that aren't told yet

    public ListView<WeaponAtk> Buttons => new(buttons);

    private Vector2 vecscreen => ((UiRect)Transform).Rect.Size;

    public bool GuideActive() => Guide.Active;

    public void HideGuide()
    {
        if (!GuideActive())
            return;

        Guide.Active = false;
        finger.Done();
    }

    public void TimeUpStage() => StartRoutine(TellTimeUp());

    /// <summary>A curtain falls; behind it, the fight is made ready.</summary>
    public void StageChange()
    {
        unlockTipsShow.Active = false;
        StartRoutine(DrawCurtain(PanelUp, 1));
        StartRoutine(DrawCurtain(PanelDown, -1));
        StartRoutine(PassBy(TextUp, 1));
        StartRoutine(PassBy(TextDown, -1));
        Tweens.CallLater(0.8f, BeginFight).For(this);
    }

    /// <summary>Makes a button for each kind of thing in the level.</summary>
    public void AttackButton()
    {
        var template = AttackBtn.Children[0];
        var count = LevelData.GetData().nWeaponCount;
        for (var i = 0; i < count; i++)
        {
            var button = Scene.Create(template, AttackBtn);
            var kind = Manager.weapons.Checkweapon(i);
            (button.Name, button.Tag) = (((weaponlevel)kind).ToString(), $"tag{kind + 1}");
            ((UiRect)button.Transform).AnchorMin = ((UiRect)button.Transform).AnchorMax = ButtonLayOut(i, count);
            buttons.Add(button.Get<WeaponAtk>());
            buttons[^1].Init(kind, icons[kind]);
        }
    }

    public void HideWeapon() => AttackBtn.Active = LossTips.Active = false;

    internal void HideTips()
    {
        finger.Done();
        btnTips.Active = false;
    }

    /// <summary>In place of the buttons.</summary>
    internal void TellOfLoss()
    {
        HideWeapon();
        LossTips.Active = true;
    }

    internal void TellOfGrowth()
    {
        if (Manager.isFirstLevelUp && Manager.levelNum == 1)
        {
            LevelUpText.Active = true;
            LevelUpText.Transform.MoveLocalXTo(0, 5).Ease(Ease.OutExpo).OnComplete(() => LevelUpText.Active = false);
        }

        Manager.isFirstLevelUp = false;
        growths++;
    }

    /// <summary>Something new can be swallowed.</summary>
    internal void ShowUnlocked(int size)
    {
        if (Manager.weapons.UnlockedAt(size) is not { } kind)
            return;

        var tip = Scene.Create(unlockTipsShow.Children[0], unlockTipsShow);
        tip.GetChild("Icon").Get<Image>().Sprite = icons[(int)kind];
        tip.Transform.LocalScale = Vector3.Zero;
        tip.Active = true;
        Tweens.Sequence().Append(tip.Transform.ScaleTo(1, 0.25f)).Wait(2.5f).Append(tip.Transform.ScaleTo(0, 0.25f)).OnComplete(() => tip.Destroy());
    }

    protected override void OnCreate() => Manager.canvasmanager = this;

    protected override void OnStart()
    {
        Guide.Active = finger.Object.Active = Manager.levelNum == 1;
        if (Guide.Active)
            finger.Show(Guide.GetChild("From").Transform, Guide.GetChild("To").Transform);
    }

    protected override void OnUpdate()
    {
        if (Rocker.bfinish)
            ScalingBtn.Active = Progressbar.Active = AttackBtn.Active = false;
        if (growths > 0 && growthPauses.TryStart(GrowthPause))
            ShowGrowth();
    }

    /// <summary>Where a button stands, in fractions of the screen: up to four in one row, more in two.</summary>
    private static Vector2 ButtonLayOut(int i, int count)
    {
        var first = count <= 4 ? count : (count + 1) / 2;
        var (row, place, inRow) = i < first ? (1, i, first) : (2, i - first, count - first);
        var x = inRow == 2 ? (place + 2) / 5f : (place + 1) / (inRow + 1f);
        return new Vector2(x, (10 - (3 * row)) / 32f);
    }

    private void ShowGrowth()
    {
        growths--;
        var text = Scene.Create(sizeUp.Children[0], sizeUp);
        text.Active = true;
        text.Transform.MoveLocalYTo(250, 1).Ease(Ease.Linear).OnComplete(() => text.Destroy());
    }

    private IEnumerator<Wait> TellTimeUp()
    {
        var width = vecscreen.X;
        TimeUp.Object.Active = true;
        TransRocker.Active = false;
        TimeUp.AnchorOffset = TimeUp.AnchorOffset with { X = 1.2f * width };
        yield return Wait.For(TimeUp.MoveLocalXTo(0, 0.5f));

        ScalingBtn.Active = false;
        yield return Wait.For(TimeUp.Object.Children[0].Transform.PunchPosition(new Vector3(0, 50, 0), 0.5f));

        Manager.levelProgress.CloseView();
        SizeBar.Active = false;
        yield return Wait.For(TimeUp.MoveLocalXTo(-1.2f * width, 0.5f));

        StageChange();
        TimeUp.Object.Active = false;
    }

    private IEnumerator<Wait> DrawCurtain(UiRect panel, int side)
    {
        var height = vecscreen.Y;
        panel.Object.Active = true;
        panel.AnchorOffset = new Vector2(0, side * 1.5f * height);
        yield return Wait.For(panel.MoveLocalYTo(side * 0.5f * height, 0.5f));
        yield return Wait.Seconds(0.5f);
        yield return Wait.For(panel.MoveLocalYTo(side * 1.5f * height, 0.5f));
        panel.Object.Active = false;
    }

    private IEnumerator<Wait> PassBy(UiRect text, int side)
    {
        var width = side * vecscreen.X;
        text.Object.Active = true;
        text.AnchorOffset = text.AnchorOffset with { X = 1.5f * width };
        yield return Wait.For(text.MoveLocalXTo(0, 0.5f));
        yield return Wait.For(text.MoveLocalXTo(-0.2f * width, 0.2f));
        yield return Wait.Seconds(0.1f);
        yield return Wait.For(text.MoveLocalXTo(0.2f * width, 0.2f));
        yield return Wait.For(text.MoveLocalXTo(-1.5f * width, 0.5f));
        text.Object.Active = false;
    }

    private void BeginFight()
    {
        Manager.levelManager.ClearWeapon();
        Arena.Transform.Position = Manager.playerMove.Transform.Position;
        Arena.Active = true;
        Manager.cameraChange.Get<Camera>().FieldOfView = 60;
        Manager.playerMove.StageChange();
        Manager.getScore.GetBtn();
        foreach (var button in buttons)
            AtkBtnMove(button);
        if (Manager.noBullet)
            return;

        btnTips.Active = true;
        finger.Object.Active = true;
        finger.ShowHold(buttons.FindLast(static button => button.Left > 0)!.Object.GetChild("Press").Transform); // the hand is below it, where no other button is
    }

    private void AtkBtnMove(WeaponAtk button)
    {
        var rect = (UiRect)button.Transform;
        button.Object.Active = true;
        rect.AnchorOffset = new Vector2(0, -vecscreen.Y / 2);
        rect.MoveAnchorTo(Vector2.Zero, 1).Ease(Ease.InOutBack);
    }
}
