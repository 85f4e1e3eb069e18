using System.Numerics;
using Engine;

namespace FendrJuJiJuRen.FendrJuJiJuRen;

/// <summary>A cork rifle. As long as the finger is down, it shoots at what is in the middle of the picture.</summary>
public sealed class GunController : Component
{
    internal const float UsualView = 80;

    private const float Farthest = 1000;
    private const float Zoom = 0.3f; // seconds
    private const float Reload = 0.2f;
    private const float Shake = 0.02f;

    // Guns are made for this view: what is seen at a distance of 1, from the middle to the corner.
    private const float Depth = 1.25f;
    private static readonly Vector2 madeFor = new(0.1937f, 0.3443f);

    /// <summary>The number of its crosshair.</summary>
    public int AimType;

    /// <summary>Whether the player sees the last cork fly.</summary>
    public bool OpenBulletTime;

    /// <summary>The field of view through the scope.</summary>
    public float beijinValue = 38;
    public Camera camera = null!;

    /// <summary>The flash at the muzzle.</summary>
    public ParticleSystem huoyan = null!;
    public SceneObject zidan = null!;
    public float zidanHarm;
    public Transform qiangkou = null!;

    /// <summary>The least time between two shots.</summary>
    public float speed = 0.05f;
    public int ziDanNumber = 30;
    public SoundSource audio = null!;
    public SoundClip zoomSound = null!;
    public SoundClip reloadSound = null!;
    public SceneObject zidanTimeObject = null!;

    /// <summary>Kicks at "sheji", reloads at "huandan".</summary>
    public Animation animation = null!;

    private float nextShot;
    private int danJia;

    /// <summary>The last cork of all is on its way.</summary>
    internal bool killAll { get; private set; }

    internal bool HasBeenUsed { get; private set; }

    /// <summary>Whether a shot would hit a giant.</summary>
    internal bool IsOnGiant { get; private set; }

    private static LevelEnter Level => LevelEnter.Instance;

    private static PlayingUIManage Ui => Level.UIManage;

    /// <summary>The strength of a shot.</summary>
    internal float Harm => zidanHarm * Level.HarmAddNumber * Level.LevelId;

    public void JJAirShow()
    {
        if (Object.ActiveInScene && !killAll)
            OnOpenAim(beijinValue);
    }

    public void OnOpenAim(float view)
    {
        HasBeenUsed = true;
        Level.Play(zoomSound);
        Ui.Aim.Active = true;
        TurnLens(view);
    }

    public void OnCloseAim()
    {
        Ui.Aim.Active = false;
        IsOnGiant = false;
        TurnLens(UsualView);
    }

    public void OnFire()
    {
        if (!Object.ActiveInScene || killAll || danJia == 0 || Time.Now < nextShot)
            return;

        // However long frames are, the shots keep their pace.
        nextShot = MathF.Max(nextShot + speed, Time.Now + speed - Time.Step);
        Shoot();
    }

    internal void TurnLens(float view, float seconds = Zoom)
    {
        Tweens.Kill(camera);
        Tweens.To(camera, () => camera.FieldOfView, value => camera.FieldOfView = value, view, seconds).Ease(Ease.InOutSine);
    }

    protected override void OnStart()
    {
        Ui.OnSelectAim(AimType);
        Ui.ShowHarm(Harm);
        StartRoutine(Fill());
    }

    /// <summary>Through every lens, and in every window, the gun is held in the lower right corner.</summary>
    protected override void OnLateUpdate()
    {
        var eye = camera.Transform;
        var seen = Vector3.Transform(camera.ViewportToWorld(Vector2.One, 1) - eye.Position, Quaternion.Conjugate(eye.Rotation));
        var corner = new Vector2(seen.X, seen.Y);
        var size = MathF.Min(corner.X / madeFor.X, corner.Y / madeFor.Y);
        var hands = Level.WuQi.Transform;
        hands.LocalScale = new Vector3(size, size, 1);
        hands.LocalPosition = new Vector3((corner - (madeFor * size)) * new Vector2(Depth, -Depth), 0);
    }

    private IEnumerator<Wait> Fill()
    {
        animation.Play("huandan");
        yield return Wait.Seconds(Reload);
        danJia = ziDanNumber;
        Ui.ShowCorks(danJia);
    }

    private void Shoot()
    {
        var eye = camera.Transform;
        var hit = Physics3D.CastRay(eye.Position, eye.Forward, Farthest, triggers: false);
        var target = hit?.Point ?? eye.Position + (eye.Forward * Farthest);
        var zone = hit?.Collider.Object.Find<TaiTanCollider>();
        if (zone == null && Level.Forgives > 0)
        {
            zone = Level.FindNear(eye.Forward);
            target = zone != null ? zone.Transform.Position : target;
        }

        IsOnGiant = zone != null;

        animation.Play("sheji");
        audio.Play();
        huoyan.Play();
        if (IsOnGiant && OpenBulletTime && zone!.taiTan.IsLast && zone.taiTan.FallsFrom(Harm))
        {
            killAll = true;
            OnCloseAim();
            Level.WuQi.Active = false;
            Scene.Create(zidanTimeObject, qiangkou.Position, Euler.Look(target - qiangkou.Position, Vector3.UnitY), Level.ObjectRoot).Get<zidanTime>().Begin(zone.taiTan, target);
            return;
        }

        camera.Shake(Shake, speed);
        Ui.Kick(AimType);
        Scene.Create(zidan, qiangkou.Position, Quaternion.Identity, Level.ObjectRoot).Get<ZiDanTool>().Fly(target, IsOnGiant ? null : hit?.Collider.Object);
        if (IsOnGiant)
            zone!.taiTan.OnHit(zone, target, Harm);

        Ui.ShowCorks(--danJia);
        if (danJia > 0)
            return;

        Level.Play(reloadSound);
        StartRoutine(Fill());
    }
}

/// <summary>What a cork may hit, apart from giants.</summary>
internal interface IShot
{
    void OnShot(Vector3 point);
}

/// <summary>A cork on its way.</summary>
public sealed class ZiDanTool : Component
{
    private const float Speed = 1000;
    private const float Shortest = 0.05f; // so that it is seen
    private const float AtMuzzle = 0.1f; // of its size, which would fill the picture there

    internal void Fly(Vector3 target, SceneObject? hit)
    {
        var duration = MathF.Max(Vector3.Distance(Transform.Position, target) / Speed, Shortest);
        Transform.Rotation = Euler.Look(target - Transform.Position, Vector3.UnitY);
        Transform.LocalScale = new Vector3(AtMuzzle);
        Transform.ScaleTo(1, duration).For(this);
        Transform.MoveTo(target, duration).Ease(Ease.Linear).OnComplete(() =>
        {
            if (hit != null)
                foreach (var shot in hit.FindAll<IShot>())
                    shot.OnShot(target);
            Object.Destroy();
        });
    }
}

/// <summary>The last cork of all: time stands still for the giant, and the player sees it fly.</summary>
public sealed class zidanTime : Component
{
    private const float Leave = 0.5f; // the muzzle
    private const float Turn = 1;
    private const float Flight = 1.5f;
    private const float Slow = 0.3f; // units a second
    private const float Gap = 35; // from the camera to the giant in the end

    /// <summary>Holds the camera.</summary>
    public Transform cam = null!;
    public Transform zidan = null!;
    public SceneObject burst = null!;

    private Vector3 velocity;
    private Vector3 followed;
    private bool isAway;

    internal void Begin(TaiTanController giant, Vector3 target)
    {
        giant.Freeze();
        StartRoutine(Play(giant, target));
    }

    protected override void OnUpdate()
    {
        Transform.Position += velocity * Time.Step;
        cam.Position += followed * Time.Step;
        if (isAway)
            cam.Rotation = Euler.Look(Transform.Position - cam.Position, Vector3.UnitY);
    }

    private IEnumerator<Wait> Play(TaiTanController giant, Vector3 target)
    {
        velocity = Transform.Forward * Slow;
        zidan.MoveLocalZTo(0, Leave).For(this);
        yield return Wait.Seconds(Leave);
        cam.TurnLocalTo(new Vector3(0, -80, 0), Turn).Ease(Ease.Linear).For(this);
        yield return Wait.Seconds(Turn);

        cam.Object.SetParent(Object.Parent);
        isAway = true;
        var way = target - Transform.Position;
        velocity = way / Flight;
        followed = velocity * MathF.Max(1 - (Gap / way.Length()), 0);
        yield return Wait.Seconds(Flight);

        velocity = followed = default;
        Scene.Create(burst, target, Quaternion.Identity, Object.Parent).Destroy(2);
        giant.Die();
        cam.Object.Destroy(1);
        Object.Destroy(0.5f);
    }
}
