using System.Numerics;
using Engine;

namespace HookDemolition;

/// <summary>The tow truck: it pulls as long as the screen is held.</summary>
public sealed class CarController : Component
{
    private const float Pulling = -4;
    private const float Standing = -3.79f;
    private const float ReelSpeed = 200;
    private const float StepBack = 0.5f; // of the camera, while it pulls
    private const float Drift = 0.1f; // the share of its way that the camera goes in a second, in the first levels

    /// <summary>Its body, which shakes.</summary>
    public Transform car = null!;

    /// <summary>The drum, on which the rope winds.</summary>
    public Transform carReel = null!;

    public List<Transform> carriageWheel = [];
    public float carriageWheelRotaSpeed = 360;
    public List<ParticleSystem> smoke = [];

    private GameManager game = null!;
    private LevelEnter enter = null!;

    /// <summary>The engine runs at full speed.</summary>
    public bool carIsOpen { get; private set; }

    public void StartTheCar()
    {
        carIsOpen = true;
        Move(Pulling, 1, Ease.OutBack);
        MoveCamera(StepBack);
        foreach (var system in smoke)
            system.Play();
        car.MoveLocalYTo(0.05f, 0.06f).Loops(-1, Loop.BackAndForth);
        UIManager.Instance.HideHold();
        enter.CarMoveAudio.Play();
    }

    public void StopTheCar()
    {
        carIsOpen = false;
        foreach (var system in smoke)
            system.Stop();
        Tweens.Kill(car);
        Idle();
        enter.CarMoveAudio.Stop();
        Move(Standing, 0.2f, Ease.OutQuad).OnStep(TurnWheels);
        MoveCamera(0);
    }

    internal void TurnReel(int way) => Turn(carReel, way * ReelSpeed);

    protected override void OnStart()
    {
        game = GameManager.Instance;
        enter = Scene.Get<LevelEnter>();
        game.onGameOver += End;
        Idle();
    }

    protected override void OnUpdate()
    {
        var pulls = game.currentGameState == GameState.MoveCar && game.IsHeld;
        if (pulls != carIsOpen)
        {
            if (pulls)
                StartTheCar();
            else
                StopTheCar();
            if (!pulls && game.currentGameState == GameState.MoveCar && !game.hadStartGoSuccess)
                UIManager.Instance.ShowHold(); // it has to be held on
        }

        if (!pulls)
            return;

        Turn(carReel, ReelSpeed);
        TurnWheels();
        if (game.isTutorial)
            DriftBack();
    }

    private static void Turn(Transform part, float speed) =>
        part.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, speed * Time.Step * MathF.PI / 180);

    private void TurnWheels()
    {
        foreach (var wheel in carriageWheel)
            Turn(wheel, carriageWheelRotaSpeed);
    }

    private void Idle()
    {
        car.LocalPosition = Vector3.Zero;
        car.MoveLocalXTo(0.052f, 1).Ease(Ease.Linear).Loops(-1, Loop.BackAndForth);
    }

    /// <summary>It stands nearer than in other levels, and shows more and more.</summary>
    private void DriftBack()
    {
        var (camera, goal, part) = (enter.gameCamera.Transform, enter.dragCamera, 1 - MathF.Exp(-Drift * Time.Step));
        camera.Position = Vector3.Lerp(camera.Position, goal.Position, part);
        camera.Rotation = Quaternion.Slerp(camera.Rotation, goal.Rotation, part);
    }

    private void MoveCamera(float back)
    {
        if (game.isTutorial)
            return;

        Tweens.Kill(enter.gameCamera.Transform);
        enter.gameCamera.Transform.MoveTo(enter.dragCamera.Position - (enter.dragCamera.Forward * back), 0.3f);
    }

    private Tween Move(float z, float seconds, Ease ease)
    {
        Tweens.Kill(Transform);
        return Transform.MoveZTo(z, seconds).Ease(ease);
    }

    private void End(bool success)
    {
        if (carIsOpen)
            StopTheCar();
        if (!success)
            enter.HornAudio.Play();
    }
}
