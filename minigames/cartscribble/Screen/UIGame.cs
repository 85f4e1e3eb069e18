using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>The screen: ink and the button first, then the way of both, and who is out of sight.</summary>
public sealed class UIGame : Component
{
    private const float Patience = 4;

    private float start;

    public DrawLine areaDrawLine = null!;
    public FingerGuide areaFingerGuide = null!;

    /// <summary>All that is seen until the race is decided.</summary>
    public SceneObject pageGame = null!;
    public UiRect areaInk = null!;
    public UiRect Ink = null!;
    public RaceBar Way = null!;
    public Text runTimer = null!;

    /// <summary>Shown while the rival is far ahead.</summary>
    public SceneObject enmeyIMG = null!;
    public Button btnRace = null!;
    public InputManager Pedal = null!;

    /// <summary>Comes, and swells, when the player is stuck.</summary>
    public Button btnsRestart = null!;

    public static UIGame instance => GameManager.instance.Screen;

    public void ShowInk(float part) => Ink.AnchorMax = new Vector2(part, 1);

    public void StartRace()
    {
        areaDrawLine.StartRace();
        areaFingerGuide.StartRace();
        areaInk.Object.Active = false;
        btnRace.Object.Active = false;
        Pedal.Object.Active = true;
        Way.Object.Active = true;
        start = GameManager.instance.charactor.Z;
    }

    /// <param name="text">3, 2, 1, or nothing.</param>
    public void Count(string text)
    {
        runTimer.Object.Active = text != "";
        runTimer.Content = text;
        runTimer.Transform.LocalScale = new Vector3(1.6f);
        runTimer.Transform.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
    }

    protected override void OnStart()
    {
        btnRace.Clicked.Add(GameManager.instance.Race);
        btnsRestart.Clicked.Add(CartScribbleEnter.Instance.Reset);
    }

    protected override void OnUpdate()
    {
        var game = GameManager.instance;
        var isStuck = game.isDrawing ? game.CarCount == 0 && !game.charactor.IsConnected : game.Cameras.Stood > Patience;
        if (btnsRestart.Object.Active != isStuck)
        {
            btnsRestart.Object.Active = isStuck;
            btnsRestart.Transform.PunchScale(new Vector3(0.25f), 1.2f, 2, 0).Loops(-1).For(btnsRestart);
        }

        if (game.isDrawing)
            return;

        var distance = game.Course.End - start;
        Way.Show((game.charactor.Z - start) / distance, (game.enemy.Z - start) / distance);
    }
}
