using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>The rival. He never stops, and comes back when he has fallen off.</summary>
public sealed class EnemyCtrl : CharactorCtrl
{
    /// <summary>What he has drawn, as in "ring 0.9".</summary>
    public string Wheel = "ring 0.9";

    /// <summary>Whether he hasn't drawn them at all, but has real tyres of that size, which never break.</summary>
    public bool carMode;
    public SceneObject wheelModel = null!;

    public override float BreakForce => carMode ? float.PositiveInfinity : base.BreakForce;

    protected override bool IsDriving => true;

    public override void StartRace()
    {
        foreach (var axis in axises)
        {
            axis.Glue(KnownWheels.Make(Wheel));
            if (carMode)
                axis.Cover(wheelModel);
        }

        base.StartRace();
    }

    protected override void OnFixedUpdate()
    {
        base.OnFixedUpdate();
        if (!IsRacing)
            return;

        Drive(maxSpeed);
        var (place, course) = (chair.Transform.Position, GameManager.instance.Course);
        if (place.Y >= course.Lowest)
            return;

        var way = new Vector3(0, course.HeightAt(farthest + 3) - place.Y, farthest + 3 - place.Z);
        foreach (var body in (ReadOnlySpan<Body3D>)[chair, Front.Body, Back.Body])
            body.Transform.Position += way;
        Hop();
    }
}
