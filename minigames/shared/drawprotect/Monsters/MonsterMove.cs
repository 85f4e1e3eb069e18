using System.Numerics;
using Engine;

namespace DrawProtect;

public enum GSDir
{
    None,
    Up,
    Down,
    Left,
    Right,
}

/// <summary>Comes as soon as the first wall is done: walks along the way, goes straight on, or is thrown.</summary>
public sealed class MonsterMove : Component
{
    private const string Bursting = "tag2"; // is gone when it has hit something
    private const float UsualRate = 60; // forces are those of a sixtieth of a second
    private const float Near = 0.35f;
    private const float NearEnd = 1;
    private const float Slower = 0.5f;
    private const float FullSpeed = 1;
    private const float TurnSpeed = 10;
    private const float FallDuration = 0.35f;
    private const float OnBack = 0.16f; // higher than on its feet

    public float speed = 2;
    public float force = 2;

    /// <summary>The place on the way to which it goes first.</summary>
    public int index;

    /// <summary>Whether it keeps its direction until it is near the end.</summary>
    public bool gostraight;
    public GSDir GoDir;

    /// <summary>Whether it is thrown, and then only rolls or flows.</summary>
    public bool bFire;

    /// <summary>What looks ahead; the body itself never turns, or rolls.</summary>
    public Transform? Figure;

    /// <summary>Shown when it hits something.</summary>
    public SceneObject? HitEffect;

    private Body3D? RB;
    private Animator? Anim;
    private Vector3 Temp; // where it goes
    private bool hasHit;

    /// <summary>Whether the monsters are on their way.</summary>
    public static bool canMove => Round.Now.IsRunning;

    private static Transform[] positions => GetPath.wayPoint;

    protected override void OnStart()
    {
        RB = Get<Body3D>();
        Anim = Find<Animator>(In.Children);
        Show(isRunning: false);
        Aim();
    }

    protected override void OnUpdate()
    {
        if (RB == null)
            return;

        if (ProtectLevel.back || CountDown.CountOver)
        {
            Halt(RB);
            return;
        }

        if (canMove)
            Show(isRunning: true);
        if (Figure != null)
            Look(Figure);
    }

    protected override void OnFixedUpdate()
    {
        if (RB == null || !canMove)
            return;

        RB.GravityScale = 1;
        if (bFire)
            Fly(RB);
        else if (gostraight)
            GoStraight(RB);
        else
            Walk(RB, 1);
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (!bFire)
            Aim();
        if (!canMove || contact.Other.Object.Layer == Layers.Find("L12"))
            return;

        hasHit = true;
        if (HitEffect != null)
            HitEffect.Active = true;
        if (Object.Tag == Bursting)
            Burst();
    }

    internal static Vector3 Along(GSDir direction) => direction switch
    {
        GSDir.Up => Vector3.UnitZ,
        GSDir.Down => -Vector3.UnitZ,
        GSDir.Left => -Vector3.UnitX,
        GSDir.Right => Vector3.UnitX,
        _ => Vector3.Zero,
    };

    private void Aim()
    {
        if (positions.Length == 0)
            return;

        var way = (positions[Math.Min(index, positions.Length - 1)].Position - Transform.Position) with { Y = 0 };
        if (way.Length() > 0.0001f)
            Temp = Vector3.Normalize(way);
    }

    private void Walk(Body3D body, float share)
    {
        body.AddForce(Temp * force * share * UsualRate * Time.Step);
        var way = (positions[index].Position - Transform.Position) with { Y = 0 };
        if (way.Length() < Near)
        {
            index = Math.Min(index + 1, positions.Length - 1);
            Aim();
        }

        var fastest = Temp * (FullSpeed + (speed * share));
        if (MathF.Abs(body.Velocity.X) > MathF.Abs(fastest.X) || MathF.Abs(body.Velocity.Z) > MathF.Abs(fastest.Z))
            body.Velocity = fastest;
    }

    private void GoStraight(Body3D body)
    {
        var left = positions[^1].Position - Transform.Position;
        if (MathF.Abs(left.X) < NearEnd && MathF.Abs(left.Z) < NearEnd)
        {
            Walk(body, Slower);
            return;
        }

        Aim();
        var direction = Along(GoDir);
        Transform.Position += direction * speed * Slower * Time.Step;
        body.AddForce(direction * force * Slower * UsualRate * Time.Step);
        if (body.Velocity.Z >= 1)
            body.Velocity = direction;
    }

    private void Fly(Body3D body)
    {
        if (hasHit || GoDir == GSDir.None)
            return;

        Transform.Position += Along(GoDir) * speed * Slower * Time.Step;
        body.AddImpulse(Along(GoDir) * force * UsualRate * Time.Step);
    }

    private void Burst()
    {
        Get<Collider3D>().Enabled = false;
        foreach (var part in FindAll<MeshRenderer>(In.AllChildren))
            part.Enabled = false;
    }

    /// <summary>It is over: it stays where it is.</summary>
    private void Halt(Body3D body)
    {
        Show(isRunning: false);
        body.Destroy();
        RB = null;
        if (CountDown.CountOver && Figure != null)
            GiveUp(Figure);
    }

    /// <summary>Walkers fall on their backs, water ebbs away.</summary>
    private void GiveUp(Transform figure)
    {
        if (bFire)
        {
            figure.ScaleTo(0, FallDuration);
            return;
        }

        figure.SpinLocalTo(figure.LocalAngles with { Z = 180 }, FallDuration);
        figure.MoveLocalYTo(figure.LocalPosition.Y + OnBack, FallDuration);
    }

    private void Show(bool isRunning)
    {
        if (Anim == null)
            return;

        Anim.SetBool("Run", isRunning);
        Anim.SetBool("Stand", !isRunning);
    }

    private void Look(Transform figure)
    {
        if (bFire)
        {
            // The water rolls, and its face stays upright.
            figure.Position = Transform.Position with { Y = 0 };
            figure.Rotation = Quaternion.Identity;
            return;
        }

        var ahead = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(Temp.X, Temp.Z));
        figure.Rotation = Quaternion.Slerp(figure.Rotation, ahead, 1 - MathF.Exp(-TurnSpeed * Time.Step));
    }
}
