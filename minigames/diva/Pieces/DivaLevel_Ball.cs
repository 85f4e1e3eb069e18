using System.Numerics;
using BraskG;
using Engine;

namespace Diva;

/// <summary>
/// The ball: the player pulls back anywhere and lets go. It has some hearts for each part, and loses one when it comes to rest
/// without a hole, leaves the walls or hits a red one.
/// </summary>
public sealed class DivaLevel_Ball : BraskNode<BraskGame>
{
    public const float Radius = 0.33f;

    /// <summary>The square of the speed below which it rests.</summary>
    public const float Slow = 0.5f;

    private const float LeastPull = 0.02f;
    private const float RestTime = 1;
    private const float FlightTime = 0.3f; // a shorter one is a hop
    private const int Rays = 90;
    private const int PullSteps = 8; // heard on the way to the longest pull
    private const float HeartWidth = 0.46f;
    private const float LossTime = 0.4f;
    private const float HeartsNearer = 1.7f; // to the camera, so that no wall hides them
    private const float HeartsBelow = 0.72f;
    private const float HideTime = 0.12f;
    private const float FallenFlag = 86;
    private const float FlagTime = 0.9f;

    // Away from the hole, a slow ball seems to go on at this speed: time runs faster, up to so many times.
    private const float LeastSeenSpeed = 4;
    private const float MostHurry = 3;
    private const float NearHole = 1.9f; // a bit more than it pulls
    private const float HurryChange = 6;

    public SceneObject[] hearts = [];

    /// <summary>Holds the hearts, which the player sees below the ball, and not while it is at the hole.</summary>
    public Transform heartDisplay = null!;

    /// <summary>Show where the shot would go.</summary>
    public Transform[] dots = [];

    /// <summary>What rolls.</summary>
    public Transform meshRenderer = null!;

    public TrailRenderer trail = null!;

    private DivaBraskLevelPart part = null!;
    private LayerSet groundLayer;
    private LayerSet wallLayer;
    private int state;
    private float v;
    private float bounceTimer;
    private float outTimer;
    private float firedTimer;
    private bool grounded;
    private bool canUp; // a ramp has thrown it
    private float flyTimer;
    private bool isInside = true;
    private bool isLost; // rolls on the ground, away from the hole
    private Vector3 lastFrameVelocity;
    private Vector2? donwPos;
    private Vector2 pull;
    private int pullStep;
    private float heartSize;
    private Transform view = null!;

    public Body3D Body { get; private set; } = null!;

    public int lifeCount { get; private set; }

    /// <summary>It has been shot.</summary>
    public bool fired { get; private set; }

    /// <summary>It has lost its heart for this shot.</summary>
    public bool failed { get; private set; }

    /// <summary>It is so near the hole that it can't fail.</summary>
    public bool passed { get; private set; }

    /// <summary>Of the ball and of walls: nothing slows it down along them.</summary>
    internal static SurfaceMaterial Surface => Statics<Materials>.Now.Lively;

    internal static SurfaceMaterial Smooth => Statics<Materials>.Now.Smooth;

    private static ConfigMgr Config => BraskGame.GetMgr<ConfigMgr>()!;

    private static DivaBraskLevel Level => BraskGame.GetMgr<DivaLevelMgr>()!.curLevel!;

    /// <summary>The finger's place, in parts of the screen.</summary>
    private static Vector2 Finger => Input.Pointer / MathF.Sqrt((float)Screen.Width * Screen.Height);

    /// <param name="pull">Away from where it shall go.</param>
    public void Fire(Vector2 pull)
    {
        fired = true;
        var push = new Vector3(-pull.X, 0, -pull.Y) * Config.ballFireForce;
        Body.Wake();
        Body.AddImpulse(push);
        if (state == 2) // a wall has touched it already
            v = push.Length() / Body.Mass;
    }

    /// <summary>0 on the ground, 1 beside the hole, 2 after a wall that keeps its speed, 3 on a ramp.</summary>
    public void SetState(int state)
    {
        this.state = state;
        Body.LinearDrag = state == 1 ? Config.ballDrag2 : Config.ballDrag1;
        Get<Collider3D>().Material = state == 3 ? Smooth : Surface;
        v = state == 2 ? MathF.Max(v, Flat(lastFrameVelocity).Length()) : 0;
    }

    /// <summary>A green wall throws it where it goes.</summary>
    public void Bounce()
    {
        if (bounceTimer > 0 || Body.Velocity.LengthSquared() < 0.01f)
            return;

        bounceTimer = 0.1f;
        if (state == 2)
            v += Config.ballBounceForce / Body.Mass;
        else
            Body.AddImpulse(Vector3.Normalize(Body.Velocity) * Config.ballBounceForce);
    }

    /// <summary>On a ramp and behind it, it may leave the ground until it lands.</summary>
    public void Lift(bool isOnRamp)
    {
        if (!fired)
            return;

        canUp = true;
        SetState(isOnRamp ? 3 : 0);
    }

    /// <summary>Leaves a wall as light does, even if the collision has turned it another way.</summary>
    public void Mirror(Vector3 normal)
    {
        var mirrored = Flat(Vector3.Reflect(lastFrameVelocity, normal));
        if (mirrored.LengthSquared() < 0.01f)
            return;

        if (state == 2)
            Body.Velocity = Vector3.Normalize(mirrored) * v;
        else if (Vector3.Dot(mirrored, Body.Velocity) < 0)
            Body.Velocity = Vector3.Normalize(mirrored) * Body.Velocity.Length();
    }

    /// <summary>Costs a heart, and puts it back to the start. Without a heart, the level is lost.</summary>
    public void FailOnce()
    {
        if (passed || failed)
            return;

        failed = true;
        var flow = BraskGame.GetMgr<ProgressMgr>()!;
        if (!flow.isTesting)
            lifeCount--;
        Log.Info($"failed : {lifeCount}");
        SyncHeartUI();
        BraskGame.GetMgr<DivaVfxMgr>()!.PlayVfxForAWhile("MINI_xiaoqiu_xiaoshi", 1, Transform.Position);
        if (lifeCount > 0)
        {
            ResetBall(part);
            return;
        }

        StopBall();
        Scene.Get<Surroundings>().React("sad");
        part.Object.GetChild("Flag").Transform.TurnLocalTo(new Vector3(0, 0, FallenFlag), FlagTime).Ease(Ease.OutBounce);
        flow.FireFailRun();
    }

    /// <summary>Puts it on the start of a part, ready for a shot.</summary>
    public void ResetBall(DivaBraskLevelPart part)
    {
        this.part = part;
        trail.Enabled = false;
        ShowHearts(true);
        (outTimer, firedTimer, flyTimer) = (0, 0, 0);
        (passed, failed, fired, canUp) = (false, false, false, false);
        Transform.Position = part.Transform.PointToWorld(part.posStart + new Vector3(0, 0.2f, 0));
        Body.Velocity = lastFrameVelocity = Vector3.Zero;
        Body.AngularVelocity = Vector3.Zero;
        SetState(0);
        Tweens.Kill(meshRenderer);
        meshRenderer.LocalScale = Vector3.Zero;
        meshRenderer.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
        Tweens.Kill(this);
        Tweens.CallLater(0.25f, () =>
        {
            VibrationMgr.Vibrate(HapticType.LightImpact);
            trail.Enabled = true;
        }).Id(this).For(this);
    }

    public void ResetLife()
    {
        lifeCount = Config.heartSize;
        SyncHeartUI();
    }

    public void OpenUI() => heartDisplay.Object.Active = true;

    public void CloseUI() => heartDisplay.Object.Active = false;

    internal void SetPassed(bool isNearHole)
    {
        passed = isNearHole;
        (outTimer, firedTimer) = (0, 0);
        SetState(isNearHole ? 1 : 0);
        ShowHearts(!isNearHole);
    }

    protected override void OnCreate()
    {
        Body = Get<Body3D>();
        (groundLayer, wallLayer) = (LayerSet.Of("L12"), LayerSet.Of("L13"));
        Get<Collider3D>().Material = Surface;
        heartSize = hearts[0].Transform.LocalScale.X;
        view = BraskGame.Instance!.mainCam!.Transform;
    }

    protected override void OnStart()
    {
        var input = BraskGame.GetMgr<DivaInputMgr>()!;
        input.onPointerDown += OnPointerDown;
        input.onPointerUp += OnPointerUp;
        ResetBall(Level.curPart!);
        ResetLife();
        ShowLine(Vector2.Zero);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        var input = BraskGame.Instance != null ? BraskGame.GetMgr<DivaInputMgr>() : null;
        if (input == null)
            return;

        input.onPointerDown -= OnPointerDown;
        input.onPointerUp -= OnPointerUp;
    }

    protected override void OnUpdate()
    {
        bounceTimer -= Time.Step;
        if (donwPos is { } from && !Level.IsChanging) // a pull may begin before the part is there
            Aim(from);
        if (Time.Scale > 0) // else it is paused
            Hurry();
    }

    protected override void OnLateUpdate()
    {
        heartDisplay.Rotation = Quaternion.Identity;
        heartDisplay.Position = Transform.Position + (Vector3.Normalize(view.Position - Transform.Position) * HeartsNearer) - (view.Up * HeartsBelow);
        var way = Flat(Body.Velocity) * Time.Step;
        if (way.LengthSquared() > 1e-8f)
            meshRenderer.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)), way.Length() / Radius) * meshRenderer.Rotation);
    }

    protected override void OnFixedUpdate()
    {
        if (!fired)
            Body.Velocity = new Vector3(0, Body.Velocity.Y, 0); // without friction, it would creep away
        if (!canUp && Body.Velocity.Y > 0)
            Body.Velocity = Body.Velocity with { Y = 0 };
        Body.AddForce(new Vector3(0, -Config.ballGravity, 0));
        var wasGrounded = grounded;
        grounded = Physics3D.Sweep(Area3D.Sphere(Transform.Position + new Vector3(0, 0.3f, 0), 0.2f), -Vector3.UnitY, 0.45f, groundLayer, triggers: false) != null;
        Fly(wasGrounded);
        isInside = JudgeInsideOrOutside();
        Rest();
        KeepSpeed();
        lastFrameVelocity = Body.Velocity;
    }

    private static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };

    /// <summary>A shot that has come to its end, and a ball that has got out, cost a heart.</summary>
    private void Rest()
    {
        if (failed || passed || Level.IsChanging)
            return;

        if (fired && Body.Velocity.LengthSquared() < Slow)
            firedTimer = grounded ? firedTimer + Time.Step : 0;
        outTimer = !isInside && grounded ? outTimer + Time.Step : 0;
        if (firedTimer <= RestTime && outTimer <= RestTime)
            return;

        if (lifeCount > 1)
            Sounds.Play("ball_Rest");
        FailOnce();
    }

    /// <summary>Nobody waits for a ball that has missed and hardly rolls any more.</summary>
    private void Hurry()
    {
        var wasLost = isLost;
        isLost = fired && grounded && !failed && !passed && !Level.IsChanging && Flat(Transform.Position - part.Transform.PointToWorld(part.posEnd)).Length() > NearHole;
        if (isLost)
            Time.Scale += (Math.Clamp(LeastSeenSpeed / MathF.Max(Body.Velocity.Length(), 0.01f), 1, MostHurry) - Time.Scale) * MathF.Min(HurryChange * Time.RealStep, 1);
        else if (wasLost)
            Time.Scale = 1;
    }

    private void Fly(bool wasGrounded)
    {
        if (!grounded)
        {
            flyTimer += Time.Step;
            return;
        }

        if (!wasGrounded && canUp && flyTimer > FlightTime)
        {
            Log.Info("Land");
            canUp = false;
            SetState(0);
        }

        flyTimer = 0;
    }

    private void KeepSpeed()
    {
        if (state != 2 || !fired)
            return;

        v /= 1 + (Body.LinearDrag * Time.Step);
        var way = Flat(Body.Velocity);
        if (way.LengthSquared() > 1e-4f)
            Body.Velocity = (Vector3.Normalize(way) * v) with { Y = Body.Velocity.Y };
    }

    /// <summary>Whether there are walls all around.</summary>
    private bool JudgeInsideOrOutside()
    {
        var first = Chance.Range(-4, 4);
        for (var i = 0; i < Rays; i++)
        {
            var (sin, cos) = MathF.SinCos((first + (i * 4)) * MathF.PI / 180);
            if (Physics3D.CastRay(Transform.Position, new Vector3(cos, 0, sin), 100, wallLayer, triggers: false) == null)
                return false;
        }

        return true;
    }

    private void OnPointerDown()
    {
        if (!fired && BraskGame.Running)
            (donwPos, pullStep) = (Finger, 0);
    }

    private void OnPointerUp()
    {
        if (donwPos is not { } from)
            return;

        donwPos = null;
        if (Level.IsChanging)
            return;

        Aim(from);
        ShowLine(Vector2.Zero);
        if (Input.IsCanceled || pull.Length() <= LeastPull)
            return;

        Sounds.Play("ball_shoot");
        BraskGame.GetMgr<UIMgr>()!.hand.Done();
        Log.Info($"fire!  {pull}");
        Fire(pull);
    }

    private void Aim(Vector2 from)
    {
        pull = Finger - from;
        var longest = Config.balMaxFire;
        if (pull.Length() > longest)
            pull = Vector2.Normalize(pull) * longest;
        ShowLine(pull);

        var step = (int)(pull.Length() / longest * PullSteps);
        if (step > pullStep)
            Sounds.Play("ball_aim", 0.7f + (0.8f * step / PullSteps));
        pullStep = step;
    }

    /// <summary>The further the pull, the further they reach.</summary>
    private void ShowLine(Vector2 pull)
    {
        var strength = pull.Length() / Config.balMaxFire;
        var way = strength > 0 ? new Vector3(-pull.X, 0, -pull.Y) / pull.Length() : Vector3.Zero;
        for (var i = 0; i < dots.Length; i++)
        {
            dots[i].Object.Active = pull.Length() > LeastPull;
            dots[i].LocalPosition = (way * (0.3f + ((i + 1) * 0.55f * strength))) + new Vector3(0, 0.12f - Radius, 0);
        }
    }

    private void StopBall()
    {
        Body.Velocity = Vector3.Zero;
        Body.Frozen = Frozen.All;
        meshRenderer.Object.Active = false;
    }

    private void ShowHearts(bool areShown)
    {
        Tweens.Kill(heartDisplay);
        heartDisplay.ScaleTo(areShown ? 1 : 0, HideTime);
    }

    /// <summary>What is left stands in the middle; a lost heart shrinks away.</summary>
    private void SyncHeartUI()
    {
        for (var i = 0; i < hearts.Length; i++)
        {
            var heart = hearts[i];
            Tweens.Kill(heart.Transform);
            if (i < lifeCount)
            {
                heart.Active = true;
                heart.Transform.LocalScale = new Vector3(heartSize);
                heart.Transform.LocalPosition = new Vector3((i - ((lifeCount - 1) / 2f)) * HeartWidth, 0, 0);
            }
            else if (heart.Active)
            {
                heart.Transform.ScaleTo(0, LossTime).Ease(Ease.InBack).OnComplete(() => heart.Active = false);
            }
        }
    }

    private sealed class Materials
    {
        public readonly SurfaceMaterial Lively = new() { Friction = 0, Bounciness = 0.8f };
        public readonly SurfaceMaterial Smooth = new() { Friction = 0 };
    }
}
