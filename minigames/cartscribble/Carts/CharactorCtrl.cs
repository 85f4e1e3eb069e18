using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>A soapbox. It keeps to its lane, turns only about x, and gets up again when it has fallen over.</summary>
public abstract class CharactorCtrl : Component
{
    private const float MostTime = 1; // on its back

    private const float LongFlight = 0.5f;

    private float fallen;
    private float flown;
    private float lane;

    /// <summary>1: its wheels hold ten times as much, and it climbs better.</summary>
    public int carType;
    public Body3D Car = null!;
    public Axis Front = null!;
    public Axis Back = null!;
    public Animation Figure = null!;

    /// <summary>Copied for each bar that falls off.</summary>
    public SceneObject Debris = null!;
    public SceneObject Dust = null!;

    public float maxSpeed { get; set; }

    public float BreakForce { get; set; } = float.PositiveInfinity;

    public bool IsRacing => GameManager.instance.isRunning;

    /// <summary>Whether a line runs through one of its axles.</summary>
    public bool IsConnected => Front.IsConnected || Back.IsConnected;

    public float Z => Car.Transform.Position.Z;

    /// <summary>Drops from the stand onto its wheels.</summary>
    public virtual void StartRace()
    {
        var reach = Math.Max(Front.Reach, Back.Reach);
        var lift = reach + 0.1f - Car.Transform.Position.Y;
        foreach (var body in (ReadOnlySpan<Body3D>)[Car, Front.Body, Back.Body])
        {
            body.Transform.Position += new Vector3(0, lift, 0);
            body.Type = BodyType.Dynamic;
        }
    }

    /// <summary>Comes to a halt, and shows how its driver takes it.</summary>
    public void End(bool won)
    {
        foreach (var body in (ReadOnlySpan<Body3D>)[Car, Front.Body, Back.Body])
            (body.LinearDrag, body.AngularDrag) = (1.5f, 3);
        Figure.Play(won ? "cheer" : "sad");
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

    protected void Drive(float speed)
    {
        Front.Move(speed);
        Back.Move(speed);
    }

    protected override void OnCreate() => lane = Car.Transform.Position.X;

    protected override void OnFixedUpdate()
    {
        if (!IsRacing)
            return;

        Land();
        var isDown = Car.Transform.Up.Y < 0.25f;
        fallen = isDown ? fallen + Time.Step : 0;
        if (fallen > MostTime)
            GetUp();
    }

    private void Land()
    {
        flown += Time.Step;
        if (!Front.FindGround() && !Back.FindGround())
            return;

        if (flown > LongFlight)
        {
            Says("CarCrash");
            Scene.Create(Dust, Car.Transform.Position - new Vector3(0, Back.Reach, 0), Quaternion.Identity, Object);
        }

        flown = 0;
    }

    /// <summary>Hops onto its wheels again.</summary>
    protected void GetUp()
    {
        fallen = 0;
        var place = Car.Transform.Position with { X = lane } + new Vector3(0, Math.Max(Front.Reach, Back.Reach) + 0.6f, 0);
        var turn = Quaternion.Inverse(Car.Transform.Rotation);
        foreach (var body in (ReadOnlySpan<Body3D>)[Car, Front.Body, Back.Body])
        {
            var offset = Vector3.Transform(body.Transform.Position - Car.Transform.Position, turn);
            if (body != Car)
                body.Transform.Position = place + offset;
            body.Transform.Rotation = Quaternion.Identity;
            (body.Velocity, body.AngularVelocity) = (new Vector3(0, 1, 1), default);
        }

        Car.Transform.Position = place;
    }
}
