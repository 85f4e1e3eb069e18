using Engine;

namespace WheelScribble;

/// <summary>A land that wants other wheels. It tells each axle that comes onto it, or leaves it.</summary>
public abstract class Zone : Component, ITrackPiece
{
    private readonly bool[] inside = new bool[4];

    protected float Length { get; private set; }

    /// <summary>Whether both axles go by the front one.</summary>
    protected virtual bool TakesBoth => false;

    public virtual void Stretch(float length) => Length = length;

    protected abstract void Enter(LunTaiScr axle);

    protected abstract void Leave(LunTaiScr axle);

    protected override void OnFixedUpdate()
    {
        var race = MyGameManager.Instance;
        if (!race.isgame)
            return;

        Check(race.changjcaozuo, 0);
        if (race.aicaozuo != null)
            Check(race.aicaozuo, 2);
    }

    private bool GetZainei(float z) => z > Transform.Position.Z && z < Transform.Position.Z + Length;

    private void Check(Rider rider, int first)
    {
        Check(rider.lun1, rider.lun1, first);
        Check(rider.lun2, TakesBoth ? rider.lun1 : rider.lun2, first + 1);
    }

    private void Check(LunTaiScr axle, LunTaiScr measured, int number)
    {
        var isInside = GetZainei(measured.Transform.Position.Z);
        if (isInside == inside[number])
            return;

        inside[number] = isInside;
        if (isInside)
            Enter(axle);
        else
            Leave(axle);
    }
}

public sealed class ShuimianScr : Zone
{
    /// <summary>How high axles float above the bank.</summary>
    public float yzhi = 0.35f;

    protected override void Enter(LunTaiScr axle) => axle.RuShui(Transform.Position.Y + yzhi);

    protected override void Leave(LunTaiScr axle) => axle.ChuShui();
}

public sealed class IceScr : Zone
{
    protected override void Enter(LunTaiScr axle) => axle.RuIce();

    protected override void Leave(LunTaiScr axle) => axle.ChuIce();
}

/// <summary>Magma burns the wheels.</summary>
public sealed class JavaScr : Zone
{
    protected override void Enter(LunTaiScr axle) => axle.RuJava();

    protected override void Leave(LunTaiScr axle) => axle.ChuJava();
}

/// <summary>Here the wheels climb. It begins before the wall, and ends when the back wheels are up, too.</summary>
public sealed class WallScr : Zone
{
    private const float Before = 0.9f;
    private const float Behind = 2.6f;

    public float High = 3;

    protected override bool TakesBoth => true;

    protected override void Enter(LunTaiScr axle) => axle.RuWall(Transform.Position.Y + High);

    protected override void Leave(LunTaiScr axle) => axle.ChuWall();

    public override void Stretch(float length)
    {
        base.Stretch(Before + Behind);
        Transform.Position -= new System.Numerics.Vector3(0, 0, Before);
    }
}

/// <summary>While a rider is in its first half, the camera looks at his wheels.</summary>
public sealed class ChangeCamera : Component, ITrackPiece
{
    private const float Before = 6;

    private float end;
    private bool isOn;

    public void Stretch(float length) => end = Transform.Position.Z + (length / 2);

    protected override void OnUpdate()
    {
        var player = MyGameManager.Instance.changjcaozuo;
        var isNow = player.Z > Transform.Position.Z - Before && player.Z < end;
        if (isNow == isOn)
            return;

        isOn = isNow;
        player.isChangeCamera = isNow;
    }
}
