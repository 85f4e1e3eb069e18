using System.Numerics;
using Engine;

namespace Vesk.HandRunner;

public enum PersonType
{
    Man,
    Woman,
    PoliceMan,
    PoliceWoMan,
    White,
    Player,
    Other,
}

public enum PersonAction
{
    stand,
    walking,
    run,
    other,
}

/// <summary>Tells the scripts who stands there.</summary>
public sealed class PersonTypeData : Component
{
    public PersonType personType;
    public PersonAction personAction;
}

/// <summary>A blade that swings across the road.</summary>
public sealed class BladeRoadMove : Component
{
    public float EndPosiotn;
    public float frequency = 2;

    protected override void OnStart() => Transform.MoveLocalXTo(EndPosiotn, frequency).OnComplete(() =>
        Transform.MoveLocalXTo(-EndPosiotn, frequency).Ease(Ease.Linear).Loops(-1, Loop.BackAndForth));
}

/// <summary>Puts a copy of a template on its object.</summary>
public sealed class LoadTemplate : Component
{
    public SceneObject m_ObjPre = null!;

    protected override void OnStart()
    {
        var copy = Scene.Create(m_ObjPre, Object).Transform;
        copy.LocalPosition = Vector3.Zero;
        copy.LocalScale = Vector3.One;
        copy.LocalRotation = Quaternion.Identity;
    }
}

/// <summary>The boss at the end of the road, who flies away when he is beaten.</summary>
public sealed class BossCtrl : Component
{
    private const float FlightLength = 50;
    private const float FlightHeight = 5;

    public void AddForceToBoss()
    {
        var start = Transform.Position;
        var velocity = findInitialVelocity(start, start + new Vector3(0, 0, FlightLength), FlightHeight, 0);
        foreach (var body in Object.FindAll<Body3D>(In.Children))
        {
            body.Type = BodyType.Dynamic;
            body.Velocity += velocity;
        }
    }

    /// <summary>With which velocity something flies to a place, over a point so much higher.</summary>
    public Vector3 findInitialVelocity(Vector3 startPosition, Vector3 finalPosition, float maxHeightOffset, float rangeOffset)
    {
        var way = (finalPosition - startPosition) with { Y = 0 };
        var range = way.Length();
        var top = MathF.Max(finalPosition.Y + maxHeightOffset, startPosition.Y);
        var fall = -2 * Physics3D.Gravity.Y;
        var upSpeed = Root((top - startPosition.Y) * fall);
        var time = Root((top - startPosition.Y) * 4 / fall) + Root((top - finalPosition.Y) * 4 / fall);
        var speed = time > 0 && range > 0 ? (range + rangeOffset) / time / range : 0;
        return new Vector3(way.X * speed, upSpeed, way.Z * speed);
    }

    private static float Root(float value) => MathF.Sqrt(MathF.Max(value, 0));
}
