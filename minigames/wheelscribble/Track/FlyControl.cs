using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>A gap, over which only wheels with wings come. Those without sink to a cloud and wait for better ones.</summary>
public sealed class FlyControl : Component, ITrackPiece
{
    private const int WeakestWings = 4;
    private const float Cloud = 0.9f; // so far below: the cliff mustn't hide them

    private bool playerin;
    private bool Aiin;
    private float end;

    public void Stretch(float length) => end = Transform.Position.Z + length;

    protected override void OnFixedUpdate()
    {
        var race = MyGameManager.Instance;
        if (!race.isgame)
            return;

        Check(race.changjcaozuo, ref playerin, 1);
        if (race.aicaozuo != null)
            Check(race.aicaozuo, ref Aiin, 0.7f);
    }

    private void Check(Rider rider, ref bool isIn, float strength)
    {
        if (!isIn && rider.lun1.Transform.Position.Z >= Transform.Position.Z)
        {
            isIn = true;
            rider.SetFly(true);
        }

        if (isIn && rider.isFly)
            Fly(rider, strength);
    }

    private void Fly(Rider rider, float strength)
    {
        var height = rider.Car.Transform.Position.Y - Transform.Position.Y;
        if (rider.fspeed < WeakestWings)
        {
            rider.Car.LinearDrag = 10;
            if (height < -Cloud)
                rider.Car.AddForce(new Vector3(0, 600, 0));
            return;
        }

        rider.Car.LinearDrag = 70;
        var last = MathF.Min(rider.lun1.Transform.Position.Z, rider.lun2.Transform.Position.Z); // a lift may have turned him over
        if (last >= end)
            rider.SetFly(false);

        // First up, then ahead, for the other side may be higher than he is.
        var push = height > 0.8f ? 440 + (rider.fspeed * 25) : 60;
        var lift = height < 1.6f ? 294 + (rider.fspeed * 24) : 294 - ((height - 1.6f) * 200);
        rider.Car.AddForce(new Vector3(0, lift, push * strength));
    }
}
