using System.Numerics;
using Engine;

namespace WheelScribble;

public enum moveposition
{
    Up,
    Down,
    HalfUp,
    HalfDown,
}

/// <summary>A platform that goes up and down for ever.</summary>
public sealed class UpandDown : Component, ITrackPiece
{
    private const float Overlap = 0.4f; // how far it goes beyond the lands beside it, so that there is time to roll on and off

    private float middle;
    private float time; // the clock isn't exact enough when the client has run for days

    public moveposition dirMove = moveposition.HalfUp;

    /// <summary>Seconds from its middle to its end.</summary>
    public float fspeed = 1;

    /// <summary>How much longer its first way takes.</summary>
    public float DelayT;

    private float Reach => dirMove switch { moveposition.Up => 4, moveposition.Down => -4, moveposition.HalfUp => 2, _ => -2 };

    public void Stretch(float length)
    {
        Transform.Position += new Vector3(0, Reach - MathF.CopySign(Overlap, Reach), length / 2);
        Transform.LocalScale = Transform.LocalScale with { Z = length / 4 };
    }

    protected override void OnStart() => middle = Transform.Position.Y;

    protected override void OnFixedUpdate()
    {
        time += Time.Step;
        var first = fspeed + DelayT;
        var part = time < first ? time / first : Back((time - first) / fspeed % 4);
        Get<Body3D>().MoveTo(Transform.Position with { Y = middle + (part * Reach) });
    }

    /// <summary>From 1 down to -1 and up again, in four parts.</summary>
    private static float Back(float time) => time < 2 ? 1 - time : time - 3;
}

/// <summary>Breaks at the fifth hit.</summary>
public sealed class BoxBomb : Component
{
    private const int Strength = 4;

    private int pengci; // hits

    public SceneObject Pieces = null!;

    public void OnPneg()
    {
        pengci++;
        Transform.PunchScale(new Vector3(0.08f), 0.15f, 2);
        if (pengci != Strength + 1)
            return;

        SoundManager.Ins.PlaySoundByType(SoundType.Wood);
        Scene.Create(Pieces, Transform.Position + new Vector3(0, 0.5f, 0), Quaternion.Identity, Object.Parent);
        Object.Destroy();
    }
}

/// <summary>A loose plank that knocks when wheels push it.</summary>
public sealed class WooddeScr : Component
{
    private float quietUntil;

    protected override void OnStart() => quietUntil = Time.Now + 1;

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (Time.Now < quietUntil || Get<Body3D>().Velocity.Length() < 3 || contact.Other.Object.Find<Rider>(In.Parents) == null)
            return;

        quietUntil = Time.Now + 0.3f;
        SoundManager.Ins.PlaySoundByType(SoundType.Wood, 0.5f);
    }
}

/// <summary>Something heavy that turns for ever, whatever leans on it.</summary>
public abstract class Turning : Component
{
    protected void Turn(Vector3 axis, float angle) => Get<Body3D>().TurnTo(Quaternion.CreateFromAxisAngle(axis, angle) * Transform.Rotation);
}

/// <summary>Its sails sweep over the track.</summary>
public sealed class Windmill : Turning
{
    protected override void OnFixedUpdate() => Turn(Vector3.UnitX, -Time.Step);
}

/// <summary>A drum in the track, that carries wheels on or back.</summary>
public sealed class Rolling : Turning
{
    public bool clockwise = true;

    /// <summary>Radians a second.</summary>
    public float speed = 4;

    protected override void OnFixedUpdate() => Turn(Vector3.UnitX, (clockwise ? speed : -speed) * Time.Step);
}

/// <summary>A rock that rolls on the spot.</summary>
public sealed class StarRock : Turning
{
    /// <summary>Degrees a second.</summary>
    public float speed = 40;

    protected override void OnFixedUpdate() => Turn(Transform.Forward, speed * MathF.PI / 180 * Time.Step);
}
