using System.Numerics;
using Engine;

namespace RezaVuRorYVEX;

public enum BoomType
{
    /// <summary>It falls, and only goes off on the man.</summary>
    Drop,

    /// <summary>It is shot in a curve, and goes off wherever it lands.</summary>
    Fire,
}

public sealed class Boom : MapObject
{
    private const float Speed = 5;
    private const float Gravity = 9.8f;

    public BoomType boomType;

    private Vector3? target;
    private Vector2 flyDirection;
    private float timer;
    private bool isFlying;

    /// <summary>It will fly to where that is now.</summary>
    public void SetFireTarget(Transform transform) => target = transform.Position;

    public override void StartShow()
    {
        base.StartShow();
        if (boomType == BoomType.Drop)
            return;

        Body!.GravityScale = 0;
        var place = target ?? Player.Transform.Position with { Y = Transform.Position.Y };
        flyDirection = new Vector2(place.X - Transform.Position.X, place.Y - Transform.Position.Y);
        isFlying = true;
    }

    /// <summary>It drops where it is.</summary>
    public override void SuccessGame()
    {
        isFlying = false;
        Body!.GravityScale = 1;
    }

    protected override void OnFixedUpdate()
    {
        if (!isFlying)
            return;

        timer += Time.Step;
        var way = flyDirection.Length();
        var rise = (way / Speed * 0.5f * Gravity) - (timer * Gravity);
        Transform.Position += new Vector3(((flyDirection / way * Speed) + new Vector2(0, rise)) * Time.Step, 0);
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (Body!.Type == BodyType.Static || BraskGame.GetMgr<SaveAllMgr>()!.IsSuccess || (boomType == BoomType.Drop && !IsPlayer(contact)))
            return;

        Play(AudioType.Boom);
        EffectMgr.ShowBoomEffect(PlaceOf(contact));
        Hurt(contact, DeathType.Bomb);
        Object.Active = false;
    }
}

public sealed class Cannon : MapObject
{
    public Boom boom = null!;

    /// <summary>Without one, it shoots at the man, straight ahead.</summary>
    public Transform? target;

    protected override void OnStart()
    {
        base.OnStart();
        Physics2D.Ignore(Get<Collider2D>(), boom.Get<Collider2D>());
        if (target != null)
            boom.SetFireTarget(target);
    }
}
