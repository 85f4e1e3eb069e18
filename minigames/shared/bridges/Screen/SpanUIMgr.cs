using System.Globalization;
using System.Numerics;
using BraskG;
using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace Bridges;

/// <summary>The controls: what the player builds with and what it costs, and during runs how much the bridge bears.</summary>
public class SpanUIMgr : BraskSceneSingleton<BraskGame, SpanUIMgr>, ITranslated
{
    // The numbers of the texts.
    private const int TextStart = 1;
    private const int TextOverBudget = 2;
    private const int TextAutoConnect = 3;
    private const int TextGrid = 4;
    private const int TextOn = 5;
    private const int TextOff = 6;

    /// <summary>Up to these levels, there are neither ropes nor steel.</summary>
    private const int LastWithoutRopes = 5;
    private const int LastWithoutSteel = 8;

    private const float QuitDelay = 1.5f;

    private static readonly Color green = new(0.17f, 0.6f, 0.28f);
    private static readonly Color red = new(0.92f, 0.26f, 0.38f);
    private static readonly Color dark = new(0.149f, 0.18f, 0.369f);

    /// <summary>The texts in all languages.</summary>
    public TextAsset? lang;

    // The faces of buttons that are chosen or on, and of the others.
    public Sprite? buttonFg1;
    public Sprite? buttonFg2;
    public Sprite? toggleImg1;
    public Sprite? toggleImg2;

    /// <summary>Where the points and the bars to come are shown.</summary>
    public Canvas? worldCanvasOverlay;

    /// <summary>Where tutorials are shown.</summary>
    public Canvas? overlayCanvas;

    public SpanUIBtn? roadBtn;
    public SpanUIBtn? woodBtn;
    public SpanUIBtn? steelBtn;
    public SpanUIBtn? ropeBtn;
    public SpanUIBtn? prestepBtn;
    public SpanUIBtn? clearAllBtn;
    public SpanUIBtn? descriptionBtn;
    public SpanUIBtn StartBtn = null!;
    public SpanUIBtn inGameQuitBtn = null!;
    public SpanUIToggle? autoConnectToggle;
    public SpanUIToggle? gridToggle;

    public Text? budgetText;
    public Text? consumptionText;
    public Text startText = null!;

    /// <summary>The load of the road and its peak, as parts of their bar.</summary>
    public Image? inGameMaxLoadBar;
    public Image? inGameMaxLoadBarMax;
    public Text? inGameMaxLoadText;

    /// <summary>The same for the colours of no load, of half and of all that it bears.</summary>
    public Color[] loadColors = [];

    /// <summary>What stands on the screen while the player builds, and during runs.</summary>
    public SceneObject drawControls = null!;
    public SceneObject runControls = null!;

    public Button? popBg;
    public PopUIView? tutorialPop;
    public PopUIView? deletePop;

    [NotStored]
    public NFsm<string, string>? fsm;

    private (UiRect Button, Vector2 Place)[]? row; // the kinds, from left to right
    private Routine? quitCo;
    private SpanUIBtn? lastBtn;
    private float targetMax;
    private float peak;
    private int shownPercent = -1;

    public string curState => fsm?.State ?? "";

    protected static PlayerData Player => BraskGame.Config.playerData!;

    /// <summary>Whether the player would lose something; what the level came with isn't his.</summary>
    private static bool HasBuilt =>
        BraskGame.Snapshots.saveMapStack.Count > 0 || (BraskGame.Levels.curLevel!.mapJson == "" && !(BraskGame.Grid.isDefault && BraskGame.Bridge.isDefault));

    private static float Budget => BraskGame.Levels.curLevel!.config.money;

    private (SpanUIBtn? Button, BraskReferObject Kind)[] Kinds =>
        field ??= [(roadBtn, BraskGame.Bridge.roadTemplate), (woodBtn, BraskGame.Bridge.woodTemplate), (steelBtn, BraskGame.Bridge.steelTemplate), (ropeBtn, BraskGame.Bridge.ropeTemplate)];

    public void InitFsm()
    {
        if (fsm != null)
            return;

        fsm = new NFsm<string, string>("default");
        fsm.Configure("default").Permit("tNext", "Draw");
        fsm.Configure("Draw").Permit("tRun", "Run");
        fsm.Configure("Run").Permit("tEndRun", "Draw");
        fsm.Transitioned += OnTran;
        fsm.Activate();
        SetUp();
    }

    /// <summary>Shows the level's money, and what the player has chosen, as far as the level lets him.</summary>
    public virtual void Init()
    {
        fsm!.TryFire("tNext");
        ShowMoney(BraskGame.Bridge.curMoney);
        if (autoConnectToggle != null)
            autoConnectToggle.toggle.SetSilently(Player.isAutoConnectOn);
        BraskGame.Creator.isAutoConnect = Player.isAutoConnectOn && autoConnectToggle != null;
        if (gridToggle != null)
            gridToggle.toggle.SetSilently(Player.isGridOn);
        var tutorial = BraskGame.Levels.curLevel!.Find<LevelTutorial>();
        if (tutorial != null)
            tutorial.OnBack();
        LineUp();
        ShowToggles();
        peak = targetMax = 0;
    }

    /// <summary>Marks a kind of bar as chosen; null for none.</summary>
    public void SetBtnStyle(SpanUIBtn? button)
    {
        lastBtn = button != null ? button : lastBtn;
        foreach (var (other, _) in Kinds)
        {
            if (other == null)
                continue;

            other.bg1!.Sprite = other == button ? buttonFg1 : buttonFg2;
            other.extraInfoText!.Color = other == button ? Color.White : dark;
        }
    }

    /// <summary>Starts the level over, as the header's "again" asks. Who has built something is asked first; a run only ends.</summary>
    public void StartAgain()
    {
        var flow = BraskGame.Flow;
        if (flow.curState is "running" or "transition")
            flow.EndRun();
        else if (flow.curState == "drawing" && HasBuilt)
            deletePop!.Show(flow.ResetLua);
        else
            flow.ResetLua();
    }

    public void OnClickSetCurTemplate(BraskReferObject referObject) => BraskGame.Creator.curTemplate = referObject;

    public void Translate()
    {
        if (fsm == null)
            return;

        ShowMoney(BraskGame.Bridge.curMoney);
        ShowToggles();
    }

    /// <summary>Which kinds the level has.</summary>
    internal void ShowKinds()
    {
        var level = BraskGame.Levels.curLevel!.levelIndex;
        var unlocks = BraskGame.Edition.UnlocksKinds;
        Show(ropeBtn, !unlocks || level > LastWithoutRopes);
        Show(steelBtn, !unlocks || level > LastWithoutSteel);
    }

    /// <summary>A kind that the level lacks leaves no hole among the others.</summary>
    private void LineUp()
    {
        row ??= [.. Kinds.Where(static kind => kind.Button != null).Select(static kind => (UiRect)kind.Button!.Transform)
            .Select(static button => (button, button.AnchorOffset)).OrderBy(static kind => kind.AnchorOffset.X)];
        var shown = 0;
        foreach (var (button, _) in row)
            if (button.Object.Active)
                button.AnchorOffset = row[shown++].Place;
    }

    /// <summary>Shows what is on.</summary>
    internal void ShowToggles()
    {
        Show(autoConnectToggle, TextAutoConnect);
        Show(gridToggle, TextGrid);
    }

    internal static void Show(Component? part, bool isShown)
    {
        if (part != null)
            part.Object.Active = isShown;
    }

    protected virtual void StartRun()
    {
        BraskGame.Bridge.RecacMoney(0);
        if (BraskGame.Bridge.curMoney <= Budget)
            BraskGame.Flow.BeginRun();
        else
            Refusal.Show(StartBtn.Object);
    }

    protected virtual void SetUp()
    {
        if (lang != null)
        {
            TinyLang.Init();
            TinyLang.ParserLangText(lang.Text);
        }

        BraskGame.Bridge.onRecacMoney += ShowMoney;
        foreach (var (button, kind) in Kinds)
        {
            if (button == null)
                continue;

            button.extraInfoText!.Content = $"${kind.GetRefer<Supports>()!.config.moneyCostPerMeter}/m";
            button.onClick.Add(() => Choose(button, kind));
        }

        Listen(prestepBtn, TakeBack);
        Listen(clearAllBtn, ClearAll);
        Listen(StartBtn, StartRun);
        Listen(inGameQuitBtn, BraskGame.Flow.EndRun);
        Listen(descriptionBtn, () => tutorialPop!.Show());
        foreach (var pop in new[] { tutorialPop, deletePop })
            if (pop != null)
                pop.SetBg(popBg!);
        if (autoConnectToggle != null)
            autoConnectToggle.onValueChanged.Add(SetAutoConnect);
        if (gridToggle != null)
            gridToggle.onValueChanged.Add(SetGrid);
        BraskGame.Creator.SetGridOnOff(Player.isGridOn);
    }

    protected override void OnLateUpdate()
    {
        if (BraskGame.Flow.curState != "running" || inGameMaxLoadBar == null)
            return;

        var load = BraskGame.Bridge.HasLostRoad ? 1f : 0;
        foreach (var support in BraskGame.Bridge.connections.Values)
            if (support is Bar { isRoad: true })
                load = MathF.Max(load, support.isBroken ? 1 : support.maxLoadPercent);
        targetMax = float.Lerp(targetMax, load, MathF.Min(Time.Step * 25, 1));
        peak = MathF.Max(peak, targetMax);
        ShowLoad();
    }

    private void ShowLoad()
    {
        if (inGameMaxLoadBar == null)
            return;

        inGameMaxLoadBar.UiRect.AnchorMax = new Vector2(targetMax, 1);
        inGameMaxLoadBarMax!.Enabled = peak > 0.01f;
        inGameMaxLoadBarMax.UiRect.AnchorMin = inGameMaxLoadBarMax.UiRect.AnchorMax = new Vector2(peak, 0.5f);
        inGameMaxLoadBar.Color = targetMax < 0.5f ? Color.Lerp(loadColors[0], loadColors[1], targetMax * 2) : Color.Lerp(loadColors[1], loadColors[2], (targetMax * 2) - 1);
        var percent = (int)MathF.Round(targetMax * 100);
        if (percent == shownPercent)
            return;

        shownPercent = percent;
        inGameMaxLoadText!.Content = $"{percent}%";
    }

    private void OnTran(StateChange<string, string> change)
    {
        var isDrawing = change.Destination == "Draw";
        drawControls.Active = isDrawing;
        runControls.Active = !isDrawing;
        inGameQuitBtn.Object.Active = false;
        quitCo?.Stop();
        quitCo = null;
        if (!isDrawing)
        {
            targetMax = 0;
            ShowLoad();
            quitCo = StartRoutine(ShowQuit());
            return;
        }

        ShowKinds();
        if (roadBtn != null)
            (lastBtn != null && BraskGame.Edition.KeepsKind ? lastBtn : roadBtn).onClick.Raise();
    }

    private static void Listen(SpanUIBtn? button, Action action)
    {
        if (button != null)
            button.onClick.Add(action);
    }

    private IEnumerator<Wait> ShowQuit()
    {
        yield return Wait.Seconds(QuitDelay);
        inGameQuitBtn.Object.Active = true;
    }

    private void Choose(SpanUIBtn button, BraskReferObject kind)
    {
        SetBtnStyle(button);
        OnClickSetCurTemplate(kind);
    }

    private void ShowMoney(float used)
    {
        if (BraskGame.Levels.curLevel == null || BraskGame.Flow.curState != "drawing")
            return; // what breaks in a run will be there again

        var isEnough = used <= Budget;
        startText.Content = TinyLang.Get(isEnough ? TextStart : TextOverBudget);
        if (consumptionText == null || budgetText == null)
            return;

        consumptionText.Content = used.ToString("N0", CultureInfo.InvariantCulture);
        consumptionText.Color = isEnough ? green : red;
        budgetText.Content = $"/ {Budget.ToString("N0", CultureInfo.InvariantCulture)}";
    }

    private void SetAutoConnect(bool isOn)
    {
        BraskGame.Creator.isAutoConnect = Player.isAutoConnectOn = isOn;
        ShowToggles();
        BraskGame.Config.SavePlayerConfig();
    }

    private void SetGrid(bool isOn)
    {
        BraskGame.Creator.SetGridOnOff(isOn);
        Player.isGridOn = isOn;
        ShowToggles();
        BraskGame.Config.SavePlayerConfig();
    }

    private void Show(SpanUIToggle? toggle, int text)
    {
        if (toggle == null)
            return;

        toggle.bg1!.Sprite = toggle.isOn ? toggleImg1 : toggleImg2;
        if (toggle.showText != null)
            toggle.showText.Content = $"{TinyLang.Get(text)}:\n{TinyLang.Get(toggle.isOn ? TextOn : TextOff)}";
    }

    private void TakeBack()
    {
        if (BraskGame.Snapshots.saveMapStack.Count > 0)
            BraskGame.Snapshots.PreStop();
        else
            Refusal.Show(prestepBtn!.Object);
    }

    private void ClearAll()
    {
        if (BraskGame.Grid.isDefault && BraskGame.Bridge.isDefault)
            Refusal.Show(clearAllBtn!.Object);
        else
            deletePop!.Show(Clear);
    }

    /// <summary>Leaves what the level came with.</summary>
    private static void Clear()
    {
        var snapshots = BraskGame.Snapshots;
        snapshots.ClearCurMap();
        var preset = BraskGame.Levels.curLevel!.mapJson;
        if (preset == "" || BraskGame.Edition.KeepsBridges)
            return;

        snapshots.LoadMapFroLevelMap(preset);
        snapshots.SyncCurrentMap();
    }
}
