using System.Numerics;
using BraskG;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>Something on the stage that waits until the line has been drawn.</summary>
public abstract class MapObject : BraskNode<BraskGame>
{
    protected static Player Player => BraskGame.GetMgr<SaveAllMgr>()!.Player!;

    protected static EffectMgr EffectMgr => BraskGame.GetMgr<EffectMgr>()!;

    protected Body2D? Body { get; private set; }

    /// <summary>1 if the man is on the right, -1 if he is on the left.</summary>
    protected float ToPlayer => MathF.Sign(Player.Transform.Position.X - Transform.Position.X);

    protected virtual int Layer => LayerUtily.MapObjectLayer;

    /// <summary>The line falls: everything begins.</summary>
    public virtual void StartShow()
    {
        if (Body != null)
            Body.Type = BodyType.Dynamic;
    }

    /// <summary>The man is safe, and nothing hurts him any more.</summary>
    public virtual void SuccessGame()
    {
    }

    protected override void OnCreate()
    {
        Object.Layer = Layer;
        Body = Find<Body2D>();
        Transform.LocalPosition = Transform.LocalPosition with { Z = 0 };
    }

    protected override void OnStart()
    {
        if (Body != null)
            Body.Type = BodyType.Static;
    }

    /// <summary>Hurts the man, if that is him, and he can still be hurt.</summary>
    protected static bool Hurt(Contact2D contact, DeathType how)
    {
        if (!IsPlayer(contact) || !Player.IsInDanger)
            return false;

        Player.Death(how);
        return true;
    }

    protected static bool IsPlayer(Contact2D contact) => contact.Other.Object.Layer == LayerUtily.PlayerLayer;

    protected static Vector3 PlaceOf(Contact2D contact) => new(contact.Points[0].Position, 0);

    protected static void Play(AudioType sound) => BraskGame.GetMgr<AudioMgr>()!.PlaySound(sound);
}

/// <summary>Has no will of its own: it only falls, or hangs on others.</summary>
public sealed class JointBase : MapObject;

/// <summary>Falls on heads.</summary>
public sealed class DropItem : MapObject
{
    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (!Hurt(contact, DeathType.Fall))
            return;

        Play(AudioType.Pound);
        if (Object.Name.Contains("ciqiu"))
            EffectMgr.ShowBloodEffect(PlaceOf(contact));
        else if (Object.Name.Contains("dun") || Object.Name.Contains("shitou"))
            EffectMgr.ShowHitEffect(PlaceOf(contact));
    }
}

/// <summary>A saw that rolls to the left as soon as it touches anything.</summary>
public sealed class Gear : MapObject
{
    private const float Speed = 4;
    private const float Turns = -300; // degrees a second

    /// <summary>What turns.</summary>
    public Transform Blade = null!;

    private bool isRolling;

    protected override void OnUpdate() =>
        Blade.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Turns * Time.Step * MathF.PI / 180);

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (!isRolling && BraskGame.GetMgr<SaveAllMgr>()!.IsShowing)
        {
            isRolling = true;
            Body!.Velocity = new Vector2(-Speed, 0);
        }

        if (Hurt(contact, DeathType.Fall))
            EffectMgr.ShowBloodEffect(PlaceOf(contact));
    }
}

/// <summary>Throws up what falls on it, but neither the man nor the line.</summary>
public sealed class Spring : MapObject
{
    private const float Force = 10;
    private const float Pressed = 0.8f;
    private const float Down = 0.05f;
    private const float Up = 0.025f;

    private bool isCompressing;

    protected override void OnContactBegin2D(Contact2D contact)
    {
        var other = contact.Other.Object.Find<MapObject>();
        var body = contact.Other.Body;
        if (isCompressing || other == null || body == null)
            return;

        var way = contact.Points[0].Position - new Vector2(Transform.Position.X, Transform.Position.Y);
        var up = new Vector2(Transform.Up.X, Transform.Up.Y);
        var angle = MathF.Atan2((way.X * up.Y) - (way.Y * up.X), Vector2.Dot(way, up)) * 180 / MathF.PI;
        if (angle is < 45 or (> 90 and < 135))
            StartRoutine(Push(body, way * Force));
    }

    private IEnumerator<Wait> Push(Body2D body, Vector2 impulse)
    {
        isCompressing = true;
        var height = Transform.LocalScale.Y;
        yield return Wait.For(Transform.ScaleTo(Transform.LocalScale with { Y = height * Pressed }, Down));
        yield return Wait.For(Transform.ScaleTo(Transform.LocalScale with { Y = height }, Up));
        if (body != null)
            body.AddImpulse(impulse);
        isCompressing = false;
    }
}
