using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>A bicycle, somebody on it, and the wheels that were drawn for it. Bodies keep to their lane and turn only about x.</summary>
public abstract class Rider : Component
{
    /// <summary>Everything here is a toy ten times as large as it seems, so it falls ten times as fast.</summary>
    public const float Gravity = 10;

    private const float SteepestPitch = 55;
    private const float Overturned = 120;
    private const float LongestOnBack = 0.3f;
    private const float Progress = 1; // less of it is as good as none

    private readonly List<Vector2> wheel = [];
    private float stood;
    private float onBack;
    private float lastPlace;

    public Body3D Car = null!;
    public LunTaiScr lun1 = null!;
    public LunTaiScr lun2 = null!;

    public Emoji Emoji = null!;

    /// <summary>Seen behind it while it dashes or flies.</summary>
    public SceneObject Wind = null!;

    /// <summary>The figure on the saddle.</summary>
    public ManNode mankongzhi = null!;

    public bool startmove { get; private set; }

    public bool isFly { get; private set; }

    public bool isTouchWall { get; private set; }

    /// <summary>The speed class of its wheels.</summary>
    public int fspeed { get; protected set; }

    public float Z => Car.Transform.Position.Z;

    public Land Land => lun1.ttype;

    public virtual bool IsRacing => MyGameManager.Instance.isgame;

    /// <summary>Whether it may be faster than others.</summary>
    public virtual bool IsHurrying => false;

    /// <summary>How long it hasn't come forward, in the race.</summary>
    public float Stood => stood;

    public virtual void Staryouxi() => lastPlace = Z;

    /// <summary>Rolls out.</summary>
    public void StopMove()
    {
        startmove = false;
        lun1.Overgame();
        lun2.Overgame();
    }

    public void SpeedUp()
    {
        lun2.SpeedUp();
        lun1.SpeedUp();
    }

    public void EndSpeedUp()
    {
        lun2.EndSpeedUp();
        lun1.EndSpeedUp();
    }

    /// <summary>Fire has taken a part of its wheels.</summary>
    public virtual void Burnt()
    {
    }

    /// <summary>Takes off, or lands.</summary>
    public virtual void SetFly(bool on)
    {
        if (isFly == on)
            return;

        isFly = on;
        Car.AngularDrag = on ? 10 : 0.05f;
        Car.LinearDrag = on ? 70 : 2;
        if (on)
        {
            lun1.ShowFlyEff();
            lun2.ShowFlyEff();
            return;
        }

        lun1.HidFlyeEff();
        lun2.HidFlyeEff();
        Car.AddImpulse(new Vector3(0, 0, 3));
    }

    /// <summary>The front wheels have come onto another land.</summary>
    public virtual void Meets(Land land)
    {
        if (land == Land.Dash || Wind.Active)
            mankongzhi.Dash(land == Land.Dash);
        isTouchWall = land == Land.Wall;
        Wind.Active = land is Land.Dash or Land.Flight;
        if (NeedsOther(land))
            mankongzhi.ShakeHead();
    }

    public virtual void Says(SoundType sound, float volume = 1)
    {
    }

    /// <summary>Takes on wheels that were drawn on the slate.</summary>
    protected void Build(IReadOnlyList<Vector2> line)
    {
        var reach = Math.Max(lun1.Reach, lun2.Reach);
        wheel.Clear();
        foreach (var point in line)
            wheel.Add(point / WheelShape.Scale);
        foreach (var axle in (ReadOnlySpan<LunTaiScr>)[lun1, lun2])
        {
            axle.Drop();
            axle.Wear(wheel);
            axle.SetSpeed(fspeed);
        }

        Lift(Math.Max(lun1.Reach - reach, 0) + 0.15f);
        stood = 0;
        startmove = true;
    }

    protected override void OnStart()
    {
        lun1.Onset(this, isFront: true);
        lun2.Onset(this, isFront: false);
        lastPlace = Z;
    }

    protected override void OnFixedUpdate()
    {
        if (!IsRacing || !startmove)
            return;

        Straighten();
        stood += Time.Step;
        if (Z < lastPlace + Progress)
            return;

        (lastPlace, stood) = (Z, 0);
    }

    private bool NeedsOther(Land land) => land switch
    {
        Land.Water => fspeed < 4,
        Land.Wall => fspeed < 4,
        Land.Flight => fspeed <= 3,
        _ => false,
    };

    /// <summary>New wheels need their room above the ground, and free a bicycle that has fallen over.</summary>
    private void Lift(float height)
    {
        foreach (var body in (ReadOnlySpan<Body3D>)[Car, lun1.Body, lun2.Body])
        {
            body.Transform.Position += new Vector3(0, height, 0);
            body.Velocity = body.Velocity with { Y = 0 };
        }
    }

    /// <summary>Nobody falls on his back: what stands too steep is turned back.</summary>
    private void Straighten()
    {
        var forward = Car.Transform.Forward;
        var pitch = MathF.Atan2(-forward.Y, forward.Z) * 180 / MathF.PI; // the nose goes down with it
        var steepest = isFly ? 5 : isTouchWall ? 100 : SteepestPitch;
        var excess = MathF.Abs(pitch) - steepest;
        if (excess > 0)
            Car.AngularVelocity = new Vector3(-MathF.Sign(pitch) * Math.Min(excess * 8, 400), 0, 0);
        onBack = MathF.Abs(pitch) > Overturned ? onBack + Time.Step : 0;
        if (onBack > LongestOnBack)
            TurnOver(-pitch * MathF.PI / 180);
    }

    /// <summary>Who rolls along on his back has the ground in his way.</summary>
    private void TurnOver(float angle)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, angle);
        var middle = Car.Transform.Position;
        foreach (var body in (ReadOnlySpan<Body3D>)[Car, lun1.Body, lun2.Body])
        {
            body.Transform.Position = middle + Vector3.Transform(body.Transform.Position - middle, turn);
            body.Transform.Rotation = turn * body.Transform.Rotation;
            body.AngularVelocity = default;
        }

        Lift(0.15f);
    }
}
