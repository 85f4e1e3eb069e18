using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace HookDemolition;

/// <summary>The hook: held, it flies ahead, and the finger steers it. Where it hits the building, it holds on, and tears at what is around it.</summary>
public sealed class HookController : Component
{
    private const float Spin = 45;
    private const float Steepest = 89;
    private const float SlowTime = 0.5f; // after a press
    private const float SlowShare = 0.2f;
    private const float Spent = 2; // of the rope's budget, in a second
    private const float Slack = 1.05f; // the rope is longer than its way by this factor
    private const float Tip = 0.2f;
    private const float Reach = 1; // of what it tears at
    private const float GripReach = 0.6f;
    private const float Taut = 1.18f;
    private const float Tearing = 1.15f; // from this stretch on, it tears
    private const float WindSpeed = 2;
    private const float VibrationPause = 0.2f;
    private const float Lost = -2; // what it holds has fallen through the ground
    private const float Shortest = 3; // then the catch lies before the truck
    private const float UsualHeight = 1280; // of a window, for which the speeds are meant

    /// <summary>What spins.</summary>
    public Transform hook = null!;

    /// <summary>Sixtieths of a degree for each pixel.</summary>
    public float horizontalRotateSpeed = 10;

    public float verticalRotateSpeed = 20;
    public float moveSpeed = 5;

    /// <summary>Shown where it lands.</summary>
    public SceneObject inGroundEffect = null!;

    private readonly List<Collider3D> near = [];
    private GameManager game = null!;
    private LevelEnter enter = null!;
    private BuilderBroken? building;
    private Vector2 direction; // pitch and yaw, in degrees
    private Vector2 drag; // of the finger, since the hook followed it last
    private float downTime;
    private bool isDown;
    private float fallSpeed;
    private bool hasShownEffect;
    private float vibrateInterTime;
    private Debris? buildDebris; // what it holds

    /// <summary>How far it may fly, and how much of that is left.</summary>
    public float ropeLength { get; internal set; }

    public float overLength { get; internal set; }

    /// <summary>It holds on to the building.</summary>
    public bool OnBuild { get; private set; }

    internal ParticleRope rope { get; set; } = null!;

    /// <summary>1 is when nothing pulls.</summary>
    public float GetTheStretchOfTheRope() => rope.PresentLength / rope.Length;

    public void ChangeRopeLength(float length)
    {
        rope.Length = MathF.Max(rope.Length + length, 1);
        enter.levelBehaviour._carController.TurnReel(-MathF.Sign(length));
    }

    /// <summary>Holds on to the piece that it has hit, if there is one.</summary>
    internal void Grip(BuilderBroken breakable)
    {
        building = breakable;
        buildDebris = breakable.FindNearest(Transform.Position, GripReach);
        OnBuild = buildDebris != null;
        if (buildDebris != null)
            Object.SetParent(buildDebris.Object);
    }

    protected override void OnStart()
    {
        game = GameManager.Instance;
        enter = Scene.Get<LevelEnter>();
    }

    protected override void OnUpdate()
    {
        var wasDown = isDown;
        isDown = game.IsHeld;
        if (isDown && !wasDown)
            (downTime, drag) = (Time.Now, default);
        else if (isDown)
            drag += Input.PointerDelta; // before the flight, too
        if (game.currentGameState is GameState.Ready or GameState.MoveHooking or GameState.MoveCamera && building == null)
            hook.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Spin * Time.Step * MathF.PI / 180);
        if (game.currentGameState != GameState.MoveHooking)
            return;

        if (isDown)
            Fly();
        else
            enter.RopeMoveAudio.Stop();
        if (overLength <= 0 && game.currentGameState == GameState.MoveHooking) // it may have landed
            Fall();
    }

    protected override void OnFixedUpdate()
    {
        if (buildDebris != null && buildDebris.Transform.Position.Y < Lost)
            buildDebris.PutBack();
        if (game.currentGameState != GameState.MoveCar || !isDown)
            return;

        var stretch = GetTheStretchOfTheRope();
        if (stretch < Taut && rope.Length > Shortest)
            ChangeRopeLength(-WindSpeed * Time.Step);
        vibrateInterTime += Time.Step;
        if (vibrateInterTime > VibrationPause)
        {
            vibrateInterTime = 0;
            MiniVibration.PlayPreset(MiniVibration.PresetType.SoftImpact);
        }

        if (stretch > Tearing && OnBuild)
            Tear();
        game.Pull(Time.Step);
    }

    private void Fly()
    {
        if (!enter.RopeMoveAudio.IsPlaying)
            enter.RopeMoveAudio.Play();
        var turn = drag * UsualHeight / Screen.Height / 60;
        direction.X = Math.Clamp(direction.X - (turn.Y * verticalRotateSpeed), -Steepest, Steepest);
        direction.Y += turn.X * horizontalRotateSpeed;
        drag = default;
        Transform.Angles = new Vector3(direction, 0);

        overLength = Math.Clamp(overLength - (Spent * Time.Step), 0, ropeLength);
        var speed = Time.Now - downTime < SlowTime ? moveSpeed * SlowShare : moveSpeed;
        Move(Transform.Forward * speed * Time.Step);
    }

    /// <summary>The rope's end is reached.</summary>
    private void Fall()
    {
        fallSpeed += 9.81f * Time.Step;
        Move(new Vector3(0, -fallSpeed * Time.Step, 0));
    }

    private void Move(Vector3 way)
    {
        var hit = Physics3D.Sweep(Area3D.Sphere(Transform.Position, Tip), way, way.Length(), triggers: false);
        Transform.Position += hit is { } wall ? Vector3.Normalize(way) * wall.Distance : way;
        var needed = Vector3.Distance(Transform.Position, enter.levelBehaviour._carController.carReel.Position) * Slack;
        if (needed > rope.Length)
            ChangeRopeLength(needed - rope.Length);
        if (hit != null)
            Land(hit.Value.Point);
    }

    private void Land(Vector3 point)
    {
        enter.RopeMoveAudio.Stop();
        enter.HookDownAudio.Play();
        enter.gameCamera.Shake(0.12f);
        MiniVibration.PlayPreset(MiniVibration.PresetType.Success);
        Scene.Create(inGroundEffect, enter.Object).Transform.Position = point;
        Transform.Position = point;
        game.ChangeGameState(GameState.MoveCar);
    }

    private void Tear()
    {
        if (game.dragTime > game.startBreakTime / 2 && !hasShownEffect)
        {
            hasShownEffect = true;
            game.CreatBreakEffect(Transform.Position, buildDebris!.Paint, 0.3f);
        }

        if (game.dragTime <= game.startBreakTime)
            return;

        Physics3D.FindIn(Area3D.Sphere(Transform.Position, Reach), near);
        foreach (var collider in near)
        {
            var piece = collider.Find<Debris>();
            if (piece != null && !piece.hadRegisterBreak)
                piece.Break(new Vector3(0, -Math.Clamp(1 - Vector3.Distance(Transform.Position, piece.Transform.Position), 0, 1), 0));
        }
    }
}
