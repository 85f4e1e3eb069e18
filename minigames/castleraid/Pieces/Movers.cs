using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>Something that goes to and fro on its track.</summary>
public sealed class DTAGear : Component
{
    public Vector2 Pos;

    /// <summary>Its height is the length of the track.</summary>
    public Vector2 Size;

    public Transform Gear = null!;
    public SpriteRenderer Bg = null!;

    public void Refresh()
    {
        Transform.Position = new Vector3(Pos, 0);
        Bg.Size = Bg.DrawnSize with { Y = Size.Y };
        var motion = Gear.Find<PingPangMoveEffect>();
        if (motion == null)
            return;

        if (Size.Y == 0)
            motion.speed = 0;
        (motion.minVector, motion.maxVector) = (new Vector2(0, -Size.Y / 2), new Vector2(0, Size.Y / 2));
    }

    protected override void OnStart() => Refresh();
}

/// <summary>Moves up and down.</summary>
public sealed class PingPangMoveEffect : Component
{
    public bool playToogle = true;

    /// <summary>In units a second.</summary>
    public float speed;
    public Vector2 minVector;
    public Vector2 maxVector;

    /// <summary>Whether it moves up now.</summary>
    public bool moveLeft;

    protected override void OnUpdate()
    {
        if (!playToogle)
            return;

        var place = Transform.LocalPosition;
        if (moveLeft && place.Y >= maxVector.Y)
            moveLeft = false;
        else if (!moveLeft && place.Y <= minVector.Y)
            moveLeft = true;
        Transform.LocalPosition = place with { Y = place.Y + ((moveLeft ? speed : -speed) * Time.Step) };
    }
}

public sealed class SelfRotationEffect : Component
{
    private const float UsualRate = 60;

    public bool playToogle = true;

    /// <summary>Degrees in a sixtieth of a second.</summary>
    public float rotationpeed = 2;

    protected override void OnUpdate()
    {
        if (playToogle)
            Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, rotationpeed * UsualRate * Time.Step * MathF.PI / 180);
    }
}

/// <summary>Walks to the right, by force.</summary>
public class DrawThenArmyDogface : Component
{
    public Body2D? rigidbody2D;
    public Vector2 forceVec2 = Vector2.UnitX;
    public float speed = 1;
    public bool useForce = true;

    /// <summary>Gets this object and what has touched it.</summary>
    public Action<SceneObject, Collider2D>? TriggerEnterHandle { get; private set; }

    public void SetGravityScale(float scale)
    {
        if (rigidbody2D != null)
            rigidbody2D.GravityScale = scale;
    }

    public void RegisterTriggerEnterHandle(Action<SceneObject, Collider2D> handle) => TriggerEnterHandle = handle;

    protected override void OnFixedUpdate()
    {
        if (useForce && rigidbody2D != null)
            rigidbody2D.AddForce(forceVec2 * speed);
    }

    protected override void OnTriggerBegin2D(Collider2D other) => TriggerEnterHandle?.Invoke(Object, other);
}
