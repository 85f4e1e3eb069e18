using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>A bicycle, somebody on it, and the wheels that were drawn for it. Bodies keep to their lane and turn only about x.</summary>
public abstract class Rider : Component
{
    /// <summary>Everything here is a toy ten times as large as it seems, so it falls ten times as fast.</summary>
    public const float Gravity = 10;

    private const float SteepestPitch = 55;

    private readonly List<Vector2> wheel = [];
    private float stood;
    private float lastPlace;

    public Body3D Car = null!;
    public LunTaiScr Front = null!;
    public LunTaiScr Back = null!;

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

    public Land Land => Front.ttype;

    public virtual bool IsRacing => MyGameManager.Instance.isgame;

    /// <summary>Whether it may be faster than others.</summary>
    public virtual bool IsHurrying => false;

    /// <summary>How long it hasn't come forward, in the race.</summary>
    public float Stood => stood;

    public void Staryouxi() => lastPlace = Z;

    /// <summary>Rolls out.</summary>
    public void StopMove()
    {
        startmove = false;
        Front.Stop();
        Back.Stop();
    }

    public void SpeedUp()
    {
        Front.Enter(Land.Dash);
        Back.Enter(Land.Dash);
    }

    public void EndSpeedUp()
    {
        Front.Leave(Land.Dash);
        Back.Leave(Land.Dash);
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
            Front.Enter(Land.Flight);
            Back.Enter(Land.Flight);
            return;
        }

        Front.Leave(Land.Flight);
        Back.Leave(Land.Flight);
        Car.AddImpulse(new Vector3(0, 0, 3));
    }

    /// <summary>The front wheels have come onto another land.</summary>
    public virtual void Meets(Land land)
    {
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
        var reach = Math.Max(Front.Reach, Back.Reach);
        wheel.Clear();
        foreach (var point in line)
            wheel.Add(point / WheelShape.Scale);
        foreach (var axle in (ReadOnlySpan<LunTaiScr>)[Front, Back])
        {
            axle.Drop();
            axle.Wear(wheel);
            axle.SetSpeed(fspeed);
        }

        Lift(Math.Max(Front.Reach - reach, 0) + 0.15f);
        stood = 0;
        startmove = true;
    }

    protected override void OnStart()
    {
        Front.Onset(this, isFront: true);
        Back.Onset(this, isFront: false);
        lastPlace = Z;
    }

    protected override void OnFixedUpdate()
    {
        if (!IsRacing || !startmove)
            return;

        Straighten();
        stood += Time.Step;
        if (Z < lastPlace + 0.5f)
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
        foreach (var body in (ReadOnlySpan<Body3D>)[Car, Front.Body, Back.Body])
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
    }
}
