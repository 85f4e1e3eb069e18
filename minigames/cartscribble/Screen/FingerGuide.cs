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
    private const float DotsRadius = 0.75f; // of the ring in its template
    private const float Patience = 3;
    private const float TimeToThink = 12; // about a wheel, while the window shows the whole course
    private const float LongEnough = 1; // to hold, until the player has understood

    private readonly List<Transform> places = [];
    private readonly Rest rest = new();
    private int step; // 1 draw, 2 press the button, 3 hold, 4 understood; 0 if it hasn't come yet
    private float held;
    private Axis? shown;
    private SceneObject? ring;

    /// <summary>Of a wheel that wins this level.</summary>
    public float Radius = 0.75f;

    public PointingHand finger = null!;

    /// <summary>A ring round an axle, to draw along.</summary>
    public SceneObject lineGuid = null!;
    public Transform PedalPlace = null!;

    /// <summary>Tells the first levels' players what to draw.</summary>
    public SceneObject text = null!;

    /// <summary>Tells them how to drive. It stays for a moment when they do.</summary>
    public TweenActive text1 = null!;

    private static GameManager Game => GameManager.instance;

    private static bool IsFirstLevel => CartScribbleEnter.Instance.levelId <= LastLevel;

    protected override void OnStart()
    {
        for (var i = 0; i <= Corners; i++)
            places.Add(Scene.Create("Place", Game.charactor.chair.Object).Transform);
        UIGame.instance.areaDrawLine.Changed += Change;
        EventManager.instance.Listen(Events.GAME_STATE_CHANGED, ShowNext);
        text.Active = IsFirstLevel;
        if (!IsFirstLevel)
            return;

        UIGame.instance.btnRace.Object.Active = false;
        ShowNext();
    }

    protected override void OnUpdate()
    {
        if (Game.isDrawing && step == 0 && rest.Count() > TimeToThink)
            ShowNext();

        var isHeld = Game.isRunning && UIGame.instance.Pedal.IsHeld;
        held = isHeld ? held + Time.Step : 0;
        if (Game.isRunning && step < 3 && !isHeld && (step > 0 || Game.Cameras.Stood > Patience))
            Step_3();
        else if (step == 3 && (held > LongEnough || Game.gameOver))
            FinishGuiding();
        else if (step == 4 && Game.isRunning && !isHeld && Game.Cameras.Stood > Patience)
            Step_3();
    }

    /// <summary>One wheel is enough to go.</summary>
    private void Change()
    {
        if (IsFirstLevel)
            UIGame.instance.btnRace.Object.Active = Game.charactor.IsConnected;
        if (step > 0)
            ShowNext();
    }

    /// <summary>Shows the next bare axle, or else the button; nothing when the race has begun.</summary>
    private void ShowNext()
    {
        if (!Game.isDrawing)
        {
            ShowRing(null);
            text.Active = false;
            finger.Done();
            return;
        }

        var cart = Game.charactor;
        var bare = Game.CarCount == 0 ? null : cart.axises.Find(static axis => !axis.IsConnected);
        if (bare == null)
            Step_2();
        else if (bare != shown)
            Step_1(bare);
        shown = bare;
    }

    private void Step_1(Axis bare)
    {
        step = 1;
        var axle = bare.Transform.Position - Game.charactor.chair.Transform.Position + new Vector3(UIGame.instance.areaDrawLine.Side, 0, 0);
        for (var i = 0; i < places.Count; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * (i - 1) / (Corners - 1));
            places[i].LocalPosition = axle + (i == 0 ? Vector3.Zero : new Vector3(0, -cosine, sine) * Radius);
        }

        ShowRing(axle);
        Show([.. places]);
    }

    /// <summary>The button, or "again" for those who have no ink left for a wheel.</summary>
    private void Step_2()
    {
        step = 2;
        ShowRing(null);
        text.Active = false;
        Show(Game.charactor.IsConnected ? UIGame.instance.btnRace.Object.GetChild("Finger").Transform : UIGame.instance.btnsRestart[0].Transform);
    }

    private void Step_3()
    {
        step = 3;
        text1.Object.Active = true;
        finger.Object.Active = true;
        finger.ShowHold(PedalPlace);
    }

    private void FinishGuiding()
    {
        step = 4;
        text1.Out();
        finger.Done();
    }

    private void ShowRing(Vector3? axle)
    {
        if (ring != null)
            ring.Destroy();
        ring = null;
        if (axle is not { } place)
            return;

        ring = Scene.Create("Ring", Game.charactor.chair.Object);
        ring.Transform.LocalPosition = place;
        ring.Transform.LocalScale = new Vector3(Radius / DotsRadius);
        Scene.Create(lineGuid, ring);
    }

    private void Show(params ReadOnlySpan<Transform> way)
    {
        finger.Object.Active = true;
        finger.Show(way);
    }
}
