using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CartScribble;

/// <summary>
/// Shows the first steps: draw through an axle, press the button, hold to drive. Later it only comes to those who stand still.
/// </summary>
public sealed class FingerGuide : Component
{
    private const int LastLevel = 2;
    private const int Corners = 14;
    private const float Radius = 0.75f;
    private const float Patience = 3;

    private readonly List<Transform> places = [];
    private int step;
    private float waited; // for a stroke
    private Axis? shown;
    private SceneObject? ring;

    public PointingHand finger = null!;
    public SceneObject Dots = null!;
    public Transform PedalPlace = null!;

    private static GameManager Game => GameManager.instance;

    protected override void OnStart()
    {
        for (var i = 0; i <= Corners; i++)
            places.Add(Scene.Create("Place", Game.charactor.Car.Object).Transform);
        UIGame.instance.areaDrawLine.Changed += Change;
        if (CartScribbleEnter.Instance.levelId > LastLevel)
            return;

        UIGame.instance.btnRace.Object.Active = false;
        ShowNext();
    }

    protected override void OnUpdate()
    {
        if (Game.isDrawing && step == 0)
        {
            waited = Input.AllTouches.Count > 0 ? 0 : waited + Time.Step;
            if (waited > Patience)
                ShowNext();
        }

        var isHeld = Game.isRunning && UIGame.instance.Pedal.IsHeld;
        if (Game.isRunning && step < 3 && !isHeld && (CartScribbleEnter.Instance.levelId <= LastLevel || Game.Cameras.Stood > Patience))
        {
            step = 3;
            Show(PedalPlace);
        }
        else if (step == 3 && isHeld)
        {
            step = 4;
            finger.Done();
        }
    }

    /// <summary>One wheel is enough to go.</summary>
    private void Change()
    {
        if (Game.charactor.IsConnected)
            UIGame.instance.btnRace.Object.Active = true;
        if (step > 0)
            ShowNext();
    }

    public void StartRace()
    {
        ShowRing(null);
        finger.Done();
    }

    /// <summary>Shows the next bare axle, or else the button.</summary>
    public void ShowNext()
    {
        if (!Game.isDrawing)
            return;

        var cart = Game.charactor;
        var bare = !cart.Front.IsConnected ? cart.Front : !cart.Back.IsConnected ? cart.Back : null;
        if (Game.CarCount == 0)
            bare = null; // nothing can be drawn any more
        if (bare != null && bare == shown)
            return;

        shown = bare;
        if (bare == null)
        {
            step = 2;
            ShowRing(null);
            Show(cart.IsConnected ? UIGame.instance.btnRace.Transform : UIGame.instance.btnsRestart.Transform);
            return;
        }

        step = 1;
        var axle = bare.Transform.Position - cart.Car.Transform.Position + new Vector3(UIGame.instance.areaDrawLine.Side, 0, 0);
        for (var i = 0; i < places.Count; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * (i - 1) / (Corners - 1));
            places[i].LocalPosition = axle + (i == 0 ? Vector3.Zero : new Vector3(0, -cosine, sine) * Radius);
        }

        ShowRing(axle);
        Show([.. places]);
    }

    /// <summary>A dotted ring round the axle that is next.</summary>
    private void ShowRing(Vector3? axle)
    {
        if (ring != null)
            ring.Destroy();
        ring = null;
        if (axle is not { } place)
            return;

        ring = Scene.Create(Dots, Game.charactor.Car.Object);
        ring.Transform.LocalPosition = place;
    }

    private void Show(params ReadOnlySpan<Transform> way)
    {
        finger.Object.Active = true;
        finger.Show(way);
    }
}
