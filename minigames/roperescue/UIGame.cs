using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RopeRescue;

/// <summary>What the player sees above the level: how much rope is left, and the button that starts the run.</summary>
public sealed class UIGame : Component
{
    public UiRect restRopeLengthTip = null!;
    public Text restRopeLengthTipText = null!;
    public Slider ropeLengthSlider = null!;
    public Text restRopeLengthText = null!;
    public Button startButton = null!;

    /// <summary>Shown in the header.</summary>
    public Text levelIdText = null!;

    public Text TipsText = null!;

    /// <summary>Asks for the first touch.</summary>
    public SceneObject noviceTapTip = null!;

    private int shownLength = -1;

    public void InitLevelUI()
    {
        startButton.Clicked.Add(OnClickStartGame);
        levelIdText.Content = $"Level {LevelGameController.Instance.levelID}";
        TipsText.Content = RopeRescueEnter.Tips;
        ropeLengthSlider.MaxValue = LevelGameController.Instance.totalRopeLength;
        ShowLength(LevelGameController.Instance.restRopeLength, null);
        startButton.Transform.ScaleTo(1.08f, 0.5f).Ease(Ease.InOutSine).Loops(-1, Loop.BackAndForth);
    }

    public void OnClickStartGame()
    {
        startButton.Object.Active = ropeLengthSlider.Object.Active = false;
        LevelGameController.Instance.Game_Start();
    }

    /// <param name="end">Where the rope that is drawn ends, if there is one.</param>
    internal void ShowLength(int length, Vector3? end)
    {
        restRopeLengthTip.Object.Active = end != null;
        if (end != null && LevelGameController.Instance.cameraManager.mainCamera.WorldToCanvas(end.Value, (UiRect)Transform) is { } point)
            restRopeLengthTip.LocalPosition = new Vector3(point + new Vector2(0, 90), 0);
        if (length == shownLength)
            return;

        shownLength = length;
        ropeLengthSlider.Value = length;
        restRopeLengthText.Content = restRopeLengthTipText.Content = length.ToString(CultureInfo.InvariantCulture) + "m";
    }
}

/// <summary>The places from which the level is seen.</summary>
public sealed class CameraManager : Component
{
    private const float BeforeVehicle = 1.5f;

    public Camera mainCamera = null!;
    public CameraView startCamera = null!;
    public CameraView gameCamera = null!;

    /// <summary>It stands as it should stand to a vehicle.</summary>
    public CameraView failCamera = null!;

    /// <summary>Looks from near at what is before a vehicle, wherever that is. The game's view has it in the middle from then on.</summary>
    internal void ShowFailure(Transform vehicle)
    {
        var place = (vehicle.Position + (vehicle.Forward * BeforeVehicle)) with { Y = 0 };
        failCamera.Transform.Position += place;
        failCamera.Show();
        var view = gameCamera.Transform;
        view.Position = place + (view.Forward * view.Position.Y / view.Forward.Y);
    }
}

/// <summary>
/// A hand that asks for the first touch, and shows which posts to tie, one pair after the other, and then the start button: in
/// the first levels at once, later to those who are stuck.
/// </summary>
public sealed class NoviceGuide : Component
{
    private const float Patience = 15;

    /// <summary>Which pairs it shows at once.</summary>
    public int animId;

    /// <summary>The posts whose ropes hold, as in "1-4 2-3".</summary>
    public string Solution = "";

    public PointingHand Hand = null!;

    /// <summary>Where the first touch may be.</summary>
    public Transform Here = null!;

    private readonly List<(int Start, int End)> pairs = [];
    private readonly Rest rest = new();
    private bool isShown;

    public void InitNoviceGuide()
    {
        Hand.Done();
        isShown = false;
        rest.Restart();
        if (animId == 0)
            return;

        pairs.AddRange(animId switch
        {
            2 => [(1, 2), (3, 4)],
            3 => [(1, 4), (2, 3)],
            9 => [(5, 6), (5, 9)],
            _ => [(1, 2)],
        });
        Point();
    }

    /// <summary>A rope has been tied.</summary>
    public void EnterNextNoviceGuide(int startID, int endID)
    {
        pairs.RemoveAll(pair => pair == (startID, endID) || pair == (endID, startID));
        if (isShown)
            Point();
    }

    protected override void OnUpdate()
    {
        var level = LevelGameController.Instance;
        rest.Count();
        if (isShown || level.isStartMove)
            return;

        if (!level.isStartGame && rest.Seconds > (animId > 0 ? 1 : Patience / 2))
            Show(Here);
        else if (level.IsDrawing && rest.Seconds > Patience)
            Help();
    }

    /// <summary>Shows what is missing of the solution, if nothing else has been tied.</summary>
    private void Help()
    {
        pairs.Clear();
        foreach (var rope in Solution.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            pairs.Add((rope[0] - '0', rope[2] - '0'));
        var level = LevelGameController.Instance;
        var tied = pairs.RemoveAll(pair => level.Get(pair.Start).IsTiedTo(level.Get(pair.End)));
        if (tied == level.ropeCount)
            Point();
        else
            GameHeader.SwellAgain();
        rest.Restart();
    }

    private void Point()
    {
        var level = LevelGameController.Instance;
        if (pairs.Count > 0)
            Show(level.Get(pairs[0].Start).connectPoint, level.Get(pairs[0].End).connectPoint);
        else
            Show(level.uiGame.startButton.Transform);
    }

    private void Show(params ReadOnlySpan<Transform> way)
    {
        isShown = true;
        Hand.Object.Active = true;
        Hand.Show(way);
    }
}
