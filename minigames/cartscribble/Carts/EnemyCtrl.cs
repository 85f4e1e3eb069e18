using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>The rival. He never stops, and hops on when he is stuck.</summary>
public sealed class EnemyCtrl : CharactorCtrl
{
    private const float Patience = 2;

    private float stood;
    private float farthest;

    /// <summary>What he has drawn, as in "ring 0.9".</summary>
    public string Wheel = "ring 0.9";

    /// <summary>Whether he hasn't drawn them at all, but has real tyres of that size, which never break.</summary>
    public bool carMode;
    public SceneObject wheelModel = null!;

    public override float BreakForce => carMode ? float.PositiveInfinity : base.BreakForce;

    public override void StartRace()
    {
        foreach (var axis in axises)
        {
            axis.Glue(KnownWheels.Make(Wheel));
            if (carMode)
                axis.Cover(wheelModel);
        }

        base.StartRace();
        farthest = Z;
    }

    protected override void OnFixedUpdate()
    {
        base.OnFixedUpdate();
        if (!IsRacing)
            return;

        Drive(maxSpeed);
        stood += Time.Step;
        if (Z > farthest + 0.5f)
            (farthest, stood) = (Z, 0);
        if (stood > Patience || chair.Transform.Position.Y < GameManager.instance.Course.Lowest)
            Hop();
    }

    private void Hop()
    {
        stood = 0;
        if (chair.Transform.Position.Y < GameManager.instance.Course.Lowest)
            chair.Transform.Position = new Vector3(chair.Transform.Position.X, GameManager.instance.Course.HeightAt(farthest + 3), farthest + 3);
        GetUp();
        foreach (var body in Bodies)
            body.Velocity = new Vector3(0, 5, 5);
    }
}
