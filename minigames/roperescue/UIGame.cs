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

    /// <summary>Asks for the first touch.</summary>
    public SceneObject noviceTapTip = null!;

    private int shownLength = -1;

    public void InitLevelUI()
    {
        startButton.Clicked.Add(OnClickStartGame);
        levelIdText.Content = $"Level {LevelGameController.Instance.levelID}";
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

    /// <summary>Looks from near at what is before a vehicle, wherever that is.</summary>
    internal void ShowFailure(Transform vehicle)
    {
        failCamera.Transform.Position += (vehicle.Position + (vehicle.Forward * BeforeVehicle)) with { Y = 0 };
        failCamera.Show();
    }
}

/// <summary>A hand that shows which posts to tie, one pair after the other, and then the start button.</summary>
public sealed class NoviceGuide : Component
{
    /// <summary>Which pairs it shows.</summary>
    public int animId;

    public PointingHand Hand = null!;

    private readonly List<(int Start, int End)> pairs = [];

    public void InitNoviceGuide()
    {
        pairs.AddRange(animId switch
        {
            2 => [(1, 2), (3, 4)],
            3 => [(1, 4), (2, 3)],
            9 => [(5, 6), (5, 9)],
            _ => [(1, 2)],
        });
        Hand.Object.Active = true;
        Point();
    }

    /// <summary>A rope has been tied.</summary>
    public void EnterNextNoviceGuide(int startID, int endID)
    {
        pairs.RemoveAll(pair => pair == (startID, endID) || pair == (endID, startID));
        Point();
    }

    private void Point()
    {
        var level = LevelGameController.Instance;
        if (pairs.Count > 0)
            Hand.Show(level.Get(pairs[0].Start).connectPoint, level.Get(pairs[0].End).connectPoint);
        else
            Hand.Show(level.uiGame.startButton.Transform);
    }
}
