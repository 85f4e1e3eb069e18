using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>A screen. One shows at a time.</summary>
public abstract class BaseLayer : Component
{
    protected object? param { get; private set; }

    public virtual void OnShow(object? param)
    {
        this.param = param;
        Object.Active = true;
    }

    public virtual void OnHide() => Object.Active = false;
}

/// <summary>What lies over a screen.</summary>
public abstract class BaseDlg : Component
{
    protected object? param { get; private set; }

    public virtual void OnShow(object? param)
    {
        this.param = param;
        Object.Active = true;
    }

    public virtual void OnHide() => Object.Active = false;

    /// <summary>For the buttons of the template, which are told apart by their names.</summary>
    public void OnBtnListener(SceneObject button)
    {
        SoundManager.Instance.Play(SoundId.UIBtn);
        OnClick(button.Name);
    }

    protected virtual void OnClick(string button)
    {
    }
}

/// <summary>Holds the runner as long as it shows.</summary>
public abstract class HoldingDlg : BaseDlg
{
    private bool isResetGameStart;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        var player = PlayerControl.instance;
        isResetGameStart |= player.gameStart;
        player.gameStart = false;
    }

    public override void OnHide()
    {
        base.OnHide();
        if (isResetGameStart)
            PlayerControl.instance.gameStart = true;
        isResetGameStart = false;
    }
}

/// <summary>Shows screens and dialogs, each found by its class, and the hand that shows where to swipe.</summary>
public sealed class UIManager : Component
{
    private const float PatienceWithPlayer = 10;

    // Shortened to one digit behind the point.
    private static readonly string[] suffixes = ["", "K", "M", "B", "T", "P", "E", "Z", "Y", "S"];

    public SceneObject layerRoot = null!;
    public SceneObject dlgRoot = null!;
    public TopMoney topMoney = null!;

    /// <summary>The hand, and where it begins and ends to swipe.</summary>
    public PointingHand moveTips = null!;

    public Transform moveTipsFrom = null!;
    public Transform moveTipsTo = null!;

    private readonly Dictionary<Type, BaseLayer> layers = [];
    private readonly Dictionary<Type, BaseDlg> dlgs = [];
    private readonly List<BaseDlg> showDlgs = [];
    private float moveTipsTime;
    private bool moveTipsBool;

    public static UIManager Instance => Scene.Get<UIManager>();

    public BaseLayer? showLayer { get; private set; }

    public bool IsShowDlg => showDlgs.Exists(static dialog => dialog.Object.Active);

    public void ShowLayer<T>(object? param = null) where T : BaseLayer
    {
        HideLayer();
        if (!layers.TryGetValue(typeof(T), out var layer))
        {
            Log.Error("Not Find Layer:" + typeof(T).Name);
            return;
        }

        showLayer = layer;
        layer.OnShow(param);
    }

    public void HideLayer()
    {
        var old = showLayer;
        showLayer = null;
        if (old != null)
            old.OnHide();
    }

    public T? GetLayer<T>() where T : BaseLayer => layers.GetValueOrDefault(typeof(T)) as T;

    public void ShowDlg<T>(object? param = null) where T : BaseDlg
    {
        if (!dlgs.TryGetValue(typeof(T), out var dialog))
        {
            Log.Error("Not Find dlg:" + typeof(T).Name);
            return;
        }

        showDlgs.Remove(dialog);
        showDlgs.Add(dialog);
        dialog.Object.MoveToFront();
        dialog.OnShow(param);
    }

    public void HideDlg<T>() where T : BaseDlg => Hide(showDlgs.Find(static dialog => dialog is T));

    /// <summary>Hides the uppermost.</summary>
    public void HideDlg() => Hide(showDlgs.FindLast(static dialog => dialog.Object.Active));

    public T? GetDlg<T>() where T : BaseDlg => dlgs.GetValueOrDefault(typeof(T)) as T;

    /// <summary>The hand shows now where to swipe.</summary>
    public void ShowMoveTips()
    {
        moveTipsBool = false;
        var player = PlayerControl.instance;
        var way = PlayerControl.direction[player.FindGoodDirection()];
        moveTipsFrom.Position = player.moveObj.Position + (way * 0.9f);
        moveTipsTo.Position = player.moveObj.Position + (way * 3.4f);
        moveTips.Show(moveTipsFrom, moveTipsTo);
    }

    /// <summary>The player has understood; should he stand about later, the hand returns.</summary>
    public void HideMoveTips()
    {
        (moveTipsTime, moveTipsBool) = (0, true);
        moveTips.Done();
    }

    /// <summary>A number as short as may be: 1234 becomes 1.2K.</summary>
    public static string SetNumGUI(double number)
    {
        var step = 0;
        for (; number >= 1000 && step < suffixes.Length; step++)
            number /= 1000;
        if (step == suffixes.Length)
            return "";
        var short1 = step == 0 ? Math.Truncate(number) : Math.Truncate(Math.Round(number * 10, 6)) / 10;
        return short1.ToString("0.#", CultureInfo.InvariantCulture) + suffixes[step];
    }

    protected override void OnStart()
    {
        foreach (var layer in layerRoot.FindAll<BaseLayer>(In.AllChildren))
            if (layers.TryAdd(layer.GetType(), layer))
                layer.Object.Active = false;
        foreach (var dialog in dlgRoot.FindAll<BaseDlg>(In.AllChildren))
            if (dlgs.TryAdd(dialog.GetType(), dialog))
                dialog.Object.Active = false;

        PlayerControl.instance.Init();
        ShowLayer<MainLayer>();
    }

    protected override void OnUpdate()
    {
        var player = PlayerControl.instance;
        if (!moveTipsBool || !player.gameStart || player.gameOver || player.moveBoolIng)
            return;

        moveTipsTime += Time.Step;
        if (moveTipsTime > PatienceWithPlayer)
            ShowMoveTips();
    }

    private void Hide(BaseDlg? dialog)
    {
        if (dialog == null)
            return;

        showDlgs.Remove(dialog);
        dialog.OnHide();
    }
}
