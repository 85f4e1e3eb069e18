using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>A soapbox. It keeps to its lane, turns only about x, and gets up again when it has fallen over.</summary>
public abstract class CharactorCtrl : Component
{
    private const float MostTime = 1; // on its back
    private const float Patience = 2;
    private const float StrongGlue = 10;

    private readonly List<Body3D> bodies = [];
    private readonly List<WheelCtrl> wheels = [];
    private float fallen;
    private float stood; // though it drives
    private float flown;
    private float lane;

    /// <summary>1: its wheels hold ten times as much, and it climbs better.</summary>
    public int carType;

    /// <summary>The box, in which the driver sits.</summary>
    public Body3D chair = null!;

    /// <summary>The front one first.</summary>
    public List<Axis> axises = [];
    public Animation chairPlayer = null!;

    /// <summary>After so long in the air, it lands with a crash.</summary>
    public float groundTime = 0.5f;

    /// <summary>Copied for each bar that falls off.</summary>
    public SceneObject Debris = null!;
    public SceneObject Dust = null!;

    public Axis Front => axises[0];

    public Axis Back => axises[1];

    public float maxSpeed { get; set; }

    public virtual float BreakForce => GameManager.instance.breakForce * (carType == 1 ? StrongGlue : 1);

    public bool IsRacing => GameManager.instance.isRunning;

    /// <summary>Whether a line runs through one of its axles.</summary>
    public bool IsConnected => Front.IsConnected || Back.IsConnected;

    public float Z => chair.Transform.Position.Z;

    /// <summary>Drops from the stand onto its wheels.</summary>
    public virtual void StartRace()
    {
        axises.ForEach(static axis => axis.Glow.ForceSetState(false));
        var lift = Math.Max(Front.Reach, Back.Reach) + 0.1f - chair.Transform.Position.Y;
        foreach (var body in bodies)
        {
            body.Transform.Position += new Vector3(0, lift, 0);
            body.Type = BodyType.Dynamic;
        }
    }

    /// <summary>Shows how its driver takes it. Who has fallen off the course is held above it, where all can see him.</summary>
    public void End(bool won)
    {
        chairPlayer.Play(won ? "cheer" : "sad");
        var ground = GameManager.instance.Course.HeightAt(Z);
        if (chair.Transform.Position.Y > ground - 0.3f)
            return;

        PutUpright(ground);
        foreach (var body in bodies)
            (body.Type, body.Velocity, body.AngularVelocity) = (BodyType.Kinematic, default, default);
    }

    public virtual void Says(string sound)
    {
    }

    /// <summary>A bar breaks off on both sides.</summary>
    internal void Lose(Transform from, Bar bar)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var middle = (bar.From + bar.To) / 2;
            var piece = Scene.Create(Debris, Object);
            piece.Transform.Position = from.PointToWorld(new Vector3(side * 0.98f, middle.Y, middle.X));
            piece.Transform.Rotation = from.Rotation;
            piece.Get<DebrisBar>().Show(new Bar(bar.From - middle, bar.To - middle), from.Object.Get<DrawnWheel>(), new Vector3(side * 3, 4, -2));
        }
    }

    /// <summary>How far it has come.</summary>
    protected float farthest { get; private set; }

    protected abstract bool IsDriving { get; }

    protected void Drive(float speed)
    {
        if (!axises.TrueForAll(static axis => axis.HasWheel))
            speed /= 2; // the bare axle scrapes along the ground
        foreach (var wheel in wheels)
            wheel.WheelMove(speed, climbs: carType == 1);
    }

    protected override void OnCreate()
    {
        lane = chair.Transform.Position.X;
        bodies.Add(chair);
        foreach (var axis in axises)
        {
            bodies.Add(axis.Get<Body3D>());
            wheels.Add(axis.Get<WheelCtrl>());
        }
    }

    protected override void OnFixedUpdate()
    {
        if (!IsRacing)
            return;

        Land();
        fallen = chair.Transform.Up.Y < 0.25f ? fallen + Time.Step : 0;
        stood = IsDriving ? stood + Time.Step : 0;
        if (Z > farthest + 0.5f)
            (farthest, stood) = (Z, 0);
        if (fallen > MostTime)
            GetUp(new Vector3(0, 1, 1));
        else if (stood > Patience)
            Hop();
    }

    private void Land()
    {
        flown += Time.Step;
        if (!wheels[0].FindGround() && !wheels[1].FindGround())
            return;

        if (flown > groundTime)
        {
            Says("CarCrash");
            Scene.Create(Dust, chair.Transform.Position - new Vector3(0, Back.Reach, 0), Quaternion.Identity, Object);
        }

        flown = 0;
    }

    /// <summary>Out of where it is stuck. That costs time enough.</summary>
    protected void Hop()
    {
        stood = 0;
        GetUp(new Vector3(0, 5, 5));
    }

    /// <summary>Hops onto its wheels again.</summary>
    private void GetUp(Vector3 hop)
    {
        fallen = 0;
        PutUpright(chair.Transform.Position.Y + 0.6f);
        foreach (var body in bodies)
            body.Velocity = hop;
    }

    /// <param name="height">Of the ground below its wheels.</param>
    private void PutUpright(float height)
    {
        var place = new Vector3(lane, height + Math.Max(Front.Reach, Back.Reach), Z);
        var turn = Quaternion.Inverse(chair.Transform.Rotation);
        foreach (var body in bodies)
        {
            var offset = Vector3.Transform(body.Transform.Position - chair.Transform.Position, turn);
            if (body != chair)
                body.Transform.Position = place + offset;
            body.Transform.Rotation = Quaternion.Identity;
            body.AngularVelocity = default;
        }

        chair.Transform.Position = place;
    }
}
