using System.Numerics;
using Engine;

namespace DrawProtect;

/// <summary>Swallows the monsters that come near.</summary>
public sealed class MonsterClear : Component
{
    private const string Swallowed = "tag1";
    private const float Duration = 0.25f;

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Tag != Swallowed || !MonsterMove.canMove)
            return;

        var monster = other.Object;
        other.Enabled = false;
        monster.Transform.MoveTo(Transform.Position, Duration);
        monster.Transform.ScaleTo(0.1f, Duration).OnComplete(() => monster.Active = false);
    }
}

/// <summary>Moves along while the monsters do, and pushes aside whatever stands there.</summary>
public sealed class WallMove : Component
{
    public GSDir Type;

    public bool StopMove { get; private set; }

    protected override void OnFixedUpdate()
    {
        StopMove |= CountDown.CountOver;
        if (MonsterMove.canMove && !StopMove)
            Get<Body3D>().MoveTo(Transform.Position + (MonsterMove.Along(Type) * Time.Step));
    }
}

/// <summary>Water that comes again and again.</summary>
public sealed class InfinityWater : Component
{
    private const float StepsPerSecond = 50;

    public SceneObject faucet = null!;

    /// <summary>What holds the water back until then.</summary>
    public SceneObject? Wall;

    /// <summary>Between two gushes, in fiftieths of a second.</summary>
    [NotStored]
    public float Ftimes = 60;

    /// <summary>To which sides gushes alternate.</summary>
    public float Spread = 0.3f;

    private float ftime;
    private int count;

    protected override void OnStart() => ftime = Ftimes - 2;

    protected override void OnFixedUpdate()
    {
        if (!MonsterMove.canMove || CountDown.CountOver || ProtectLevel.back)
            return;

        ftime += StepsPerSecond * Time.Step;
        if (ftime <= Ftimes)
            return;

        ftime = 0;
        if (Wall != null)
            Wall.Active = false;
        var aside = Transform.Position + new Vector3(Spread * MathF.Sin(count++ * 2.4f), 0, 0);
        Scene.Create(faucet, aside, Quaternion.Identity, Object);
    }
}

/// <summary>Water splashes on a wall, as long as it presses against it.</summary>
public sealed class Watereffect : Component
{
    private const float Pause = 100 / 60f;

    public ParticleSystem onshow = null!;

    private float ftime;
    private bool isOnWall;

    protected override void OnUpdate()
    {
        ftime += Time.Step;
        if (isOnWall && ftime > Pause)
            Splash();
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (!IsWall(contact))
            return;

        isOnWall = true;
        if (ftime > Pause / 4)
            Splash();
    }

    protected override void OnContactEnd3D(Contact3D contact) => isOnWall &= !IsWall(contact);

    private static bool IsWall(Contact3D contact) => contact.Other.Body != null && contact.Other.Body.Object.Tag == DrawLines.WallTag;

    private void Splash()
    {
        ftime = 0;
        onshow.Object.Active = true;
        onshow.Play();
    }
}
