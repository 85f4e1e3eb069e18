using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>The screen: ink and the button first, then the way of both, and who is out of sight.</summary>
public sealed class UIGame : Component
{
    private const float Patience = 2.5f;

    private float start;

    public DrawLine areaDrawLine = null!;
    public FingerGuide areaFingerGuide = null!;

    /// <summary>All that is seen until the race is decided.</summary>
    public UIPage pageGame = null!;
    public Slider areaInk = null!;

    /// <summary>How many drops are left.</summary>
    public UICounter Drops = null!;
    public RaceBar Way = null!;
    public Text runTimer = null!;

    /// <summary>Shown while the rival is far ahead.</summary>
    public SceneObject enmeyIMG = null!;
    public UIButton btnRace = null!;
    public InputManager Pedal = null!;

    /// <summary>They come, and swell, when the player is stuck.</summary>
    public List<UIButton> btnsRestart = [];

    public static UIGame instance => GameManager.instance.Screen;

    /// <returns>Where a place in the world is seen, from the middle of the screen.</returns>
    public Vector2 WorldToCanvas(Vector3 worldPos)
    {
        var seen = Camera.Main!.WorldToViewport(worldPos);
        return (new Vector2(seen.X, seen.Y) - new Vector2(0.5f)) * ((UiRect)Transform).Size;
    }

    public void ShowInk(int left, int most)
    {
        areaInk.Value = (float)left / most;
        Drops.Count = left;
    }

    public void StartRace()
    {
        areaDrawLine.StartRace();
        areaInk.Object.Active = false;
        btnRace.Object.Active = false;
        Pedal.Object.Active = true;
        Way.Get<TweenSize>().In();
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
        btnRace.PointerClick.Add(GameManager.instance.Race);
        foreach (var button in btnsRestart)
        {
            button.PointerClick.Add(GameManager.instance.GameRestart);
            button.Transform.PunchScale(new Vector3(0.25f), 1.2f, 2, 0).Loops(-1);
        }
    }

    protected override void OnUpdate()
    {
        var game = GameManager.instance;
        var isStuck = game.isDrawing ? game.CarCount == 0 && !game.charactor.IsConnected : game.Cameras.Stood > Patience;
        foreach (var button in btnsRestart)
            button.Object.Active = isStuck;

        if (game.isDrawing)
            return;

        var distance = game.Course.End - start;
        Way.Show((game.charactor.Z - start) / distance, (game.enemy.Z - start) / distance);
    }
}
