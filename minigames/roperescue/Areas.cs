using System.Numerics;
using Engine;

namespace RopeRescue;

public enum AreaType
{
    /// <summary>Who sees a vehicle there is scared.</summary>
    RopeArea,

    /// <summary>No vehicle may get there.</summary>
    DeadArea,

    /// <summary>A vehicle that gets there wins.</summary>
    FinishArea,

    /// <summary>Vehicles stop there.</summary>
    EndArea,
}

/// <summary>Something happens when a vehicle gets there during the run.</summary>
public sealed class CollideArea : Component
{
    public AreaType areaType;

    protected override void OnStart()
    {
        var area = Get<Collider3D>();
        area.Enabled = false;
        LevelGameController.Instance.startGameEvent += () => area.Enabled = true;
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var level = LevelGameController.Instance;
        if (other.Object.Tag != level.vehicleTag)
            return;

        switch (areaType)
        {
            case AreaType.RopeArea:
                level.VehicleEnterCollideArea();
                break;
            case AreaType.DeadArea:
                level.VehicleCollide(other.Get<Vehicle>(In.Parents));
                break;
            case AreaType.FinishArea:
                level.GameWin();
                break;
            case AreaType.EndArea:
                other.Get<Vehicle>(In.Parents).StopMove();
                break;
        }
    }
}

/// <summary>Carries what floats.</summary>
public sealed class WaterBuoyancy : Component
{
    private static readonly Vector3 kept = new(0.995f, 0.99f, 0.995f); // of the speed, in each step

    public float density = 1;
    public float g = 9.81f;
    public float waterLevel = 3;

    protected override void OnTriggerStay3D(Collider3D other)
    {
        if (other.Body == null || other.Body.Type != BodyType.Dynamic)
            return;

        var (bounds, size) = (other.Bounds, other.Bounds.Size);
        var depth = Math.Clamp(waterLevel - bounds.Min.Y, 0, size.Y);
        other.Body.Velocity *= kept;
        other.Body.AddForce(new Vector3(0, depth * size.X * size.Z * density * g, 0));
    }
}

/// <summary>Falls or tilts once the run begins.</summary>
public sealed class DynamicStage : Component
{
    public void StartPhysicSimulate() => Get<Body3D>().Type = BodyType.Dynamic;

    protected override void OnStart() => LevelGameController.Instance.startGameEvent += StartPhysicSimulate;
}

/// <summary>Kicks a ball once the run begins.</summary>
public sealed class SoccerPlayer : Component
{
    public void DelayShootSoccer() => Get<Animator>().SetTrigger("ShootSoccer");

    protected override void OnStart() => LevelGameController.Instance.startGameEvent += DelayShootSoccer;
}
