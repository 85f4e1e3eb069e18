using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>Shows screens and dialogs, each found by its class, and the hand that shows where to swipe.</summary>
public sealed class UIManager : Component
{
    private const float PatienceWithPlayer = 10;
    private const float HintLength = 1.1f;

    private static readonly Vector3 besideRunner = new(2.2f, 0, 0.3f);
    private static readonly Vector3 leftOfRunner = new(-3f, 0, 0.3f); // where the other side leaves no room for the hand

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
    private PlayerControl player = null!;
    private float moveTipsTime;
    private bool moveTipsBool;

    public static UIManager Instance => Scene.Get<UIManager>();

    /// <summary>How much a notch takes of the screen's upper edge.</summary>
    public float top => ((UiRect)Transform).Size.X / Screen.Width * (Screen.Height - Device.SafeArea.Height);

    public BaseLayer? showLayer { get; private set; }

    /// <summary>Until the first run begins.</summary>
    public bool firstBool { get; internal set; } = true;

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

    public void HideDlg<T>() where T : BaseDlg
    {
        if (showDlgs.Find(static dialog => dialog is T) is var dialog && dialog != null)
            HideDlg(dialog);
    }

    public void HideDlg(BaseDlg dialog)
    {
        if (showDlgs.Remove(dialog))
            dialog.OnHide();
    }

    public T? GetDlg<T>() where T : BaseDlg => dlgs.GetValueOrDefault(typeof(T)) as T;

    /// <summary>The hand shows now where to swipe.</summary>
    public void ShowMoveTips()
    {
        moveTipsBool = false;
        var way = PlayerControl.direction[new WayFinder(player).FindDirection()] * HintLength;
        var runner = player.moveObj.Position;
        var isAtRightEdge = Camera.Main!.WorldToScreen(runner).X > Engine.Screen.Width * 0.56f;
        var middle = runner + (isAtRightEdge ? leftOfRunner : besideRunner);
        (moveTipsFrom.Position, moveTipsTo.Position) = (middle - way, middle + way);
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
        var short1 = step == 0 ? Math.Truncate(number) : Math.Truncate(Math.Round(number * 10, 10)) / 10;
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

        player = PlayerControl.instance;
        player.Init();
        ShowLayer<MainLayer>();
    }

    protected override void OnUpdate()
    {
        if (!moveTipsBool || !player.gameStart || player.gameOver || player.moveBoolIng)
            return;

        moveTipsTime += Time.Step;
        if (moveTipsTime > PatienceWithPlayer)
            ShowMoveTips();
    }
}
