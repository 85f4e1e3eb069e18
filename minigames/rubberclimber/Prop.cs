using System.Numerics;
using Engine;

namespace RubberClimber;

/// <summary>A thing that a hand or foot can carry.</summary>
[Needs(typeof(Body3D))]
public class Prop : Component
{
    private const Frozen Flat = Frozen.Z | Frozen.TurnX | Frozen.TurnY;

    private SceneObject? oriParent;
    private SceneObject? followParent; // a plank that moves, on which it lies
    private Vector3 followOffset;
    private SceneObject? limb;

    /// <summary>A limb has it.</summary>
    public bool inHand { get; private set; }

    public Body3D rig { get; private set; } = null!;

    /// <summary>Whether a limb can take it.</summary>
    internal virtual bool IsFree => !inHand;

    protected Collider3D Solid { get; private set; } = null!;

    /// <param name="trans">The limb's reach.</param>
    public void HoldProp(SceneObject trans)
    {
        (inHand, limb) = (true, trans);
        followParent = null;
        rig.Type = BodyType.Dynamic;
        rig.GravityScale = 0;
        Solid.IsTrigger = true;
        rig.Frozen = Frozen.All;
        AudioManager.Instance.PlayEffectAC("PickUp");
    }

    public void PutDown()
    {
        Object.SetParent(oriParent);
        inHand = false;
        rig.GravityScale = 1;
        rig.Type = BodyType.Dynamic;
        Solid.IsTrigger = false;
        rig.Frozen = Flat;
    }

    /// <summary>Lets it pass through something for a while.</summary>
    public IEnumerator<Wait> IgnoreCollision(Collider3D collider, float resumeTime)
    {
        Physics3D.Ignore(Solid, collider);
        yield return Wait.Seconds(resumeTime);
        if (collider != null)
            Physics3D.Ignore(Solid, collider, ignore: false);
    }

    protected override void OnCreate()
    {
        rig = Get<Body3D>();
        rig.CanSleep = false;
        Solid = Get<Collider3D>();
        oriParent = Object.Parent;
    }

    protected override void OnLateUpdate()
    {
        if (followParent != null)
            Transform.Position = followParent.Transform.Position + followOffset;
        if (!inHand || limb == null)
            return;

        var way = limb.Transform.Position - PlayerCtrl.Instance.head.Transform.Position;
        Transform.Position = limb.Transform.Position;
        Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(-way.X, way.Y));
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (contact.Other.Object.Tag != TagManager.MoveWood)
            return;

        followParent = contact.Other.Object;
        followOffset = Transform.Position - followParent.Transform.Position;
    }

    protected override void OnContactEnd3D(Contact3D contact)
    {
        if (contact.Other.Object.Tag == TagManager.MoveWood)
            followParent = null;
    }
}

/// <summary>Goes off at what turns, and takes along what is near.</summary>
public sealed class Boom : Prop
{
    private const float Reach = 2.4f; // to the planks from wherever it meets the gear

    protected override void OnContactBegin3D(Contact3D contact)
    {
        base.OnContactBegin3D(contact);
        if (contact.Other.Object.Tag != TagManager.Zhuanzi)
            return;

        FXManager.Instance.PlayFX("Boom", contact.Other.ClosestPoint(Transform.Position), 1);
        AudioManager.Instance.PlayEffectAC("Boom");
        var near = new List<Collider3D>();
        Physics3D.FindIn(Area3D.Sphere(Transform.Position, Reach), near);
        foreach (var collider in near)
        {
            if (collider.Object.Tag == TagManager.BreakWood)
                Wood.Break(collider, Transform.Position);
            else if (collider.Object.Tag is TagManager.Enemy or TagManager.Zhuanzi)
                collider.Object.Destroy();
        }

        Object.Destroy();
    }
}

/// <summary>Marks what fires bullets, upwards as it sees it.</summary>
public sealed class Gun : Component;

/// <summary>Flies off a moment after it has been put into a gun.</summary>
public sealed class Bullet : Prop
{
    private const float Loading = 1;
    private const float Leaving = 1.5f; // before it can hit the gun

    /// <summary>How hard it is fired.</summary>
    public float speed = 10;

    private bool isLoaded;
    private Vector3 dir;

    /// <summary>It has been fired.</summary>
    public bool shoot { get; private set; }

    internal override bool IsFree => base.IsFree && !isLoaded;

    public void Shoot()
    {
        shoot = true;
        AudioManager.Instance.PlayEffectAC("Shoot");
        Physics3D.Ignore(Solid, PlayerCtrl.Instance.head.Get<Collider3D>()); // the frog may hang before the gun
        foreach (var limb in PlayerCtrl.Instance.limbs)
            Physics3D.Ignore(Solid, limb.Get<Collider3D>());
        rig.GravityScale = 1;
        rig.Type = BodyType.Dynamic;
        rig.AddImpulse(dir * speed);
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Tag != TagManager.Gun || isLoaded)
            return;

        isLoaded = true;
        foreach (var limb in PlayerCtrl.Instance.limbs)
            if (limb.prop == this)
                limb.PutDown();
        if (inHand)
            PutDown();
        rig.GravityScale = 0;
        rig.Type = BodyType.Kinematic;
        Transform.Position = other.Transform.Position;
        dir = other.Transform.Up;
        var animator = other.Find<Animator>(In.Parents);
        if (animator != null)
            animator.SetTrigger("Shoot");
        StartRoutine(IgnoreCollision(other, Leaving));
        Tweens.CallLater(Loading, Shoot).For(this);
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        base.OnContactBegin3D(contact);
        var hit = contact.Other;
        if (hit.Object.Tag == TagManager.BreakWood && shoot)
            Wood.Break(hit, Transform.Position);
        else if (hit.Object.Tag == TagManager.Enemy)
            hit.Object.Destroy();
        else
            return;

        Object.Destroy();
    }
}

/// <summary>Destroys whoever is in the way.</summary>
public sealed class Weapon : Prop
{
    protected override void OnTriggerBegin3D(Collider3D other) => Strike(other.Object);

    protected override void OnContactBegin3D(Contact3D contact)
    {
        base.OnContactBegin3D(contact);
        Strike(contact.Other.Object);
    }

    private static void Strike(SceneObject other)
    {
        if (other.Tag is not (TagManager.Enemy or TagManager.Bubble))
            return;

        AudioManager.Instance.PlayEffectAC("Take");
        FXManager.Instance.PlayFX("Place", other.Transform.Position, 1);
        other.Destroy();
    }
}

internal static class Wood
{
    private const float Lifetime = 2;

    /// <summary>Its children fly apart.</summary>
    public static void Break(Collider3D wood, Vector3 from)
    {
        var center = wood.ClosestPoint(from);
        wood.Enabled = false;
        AudioManager.Instance.PlayEffectAC("Boom");
        foreach (var piece in wood.Object.Children)
        {
            var body = piece.Get<Body3D>();
            body.GravityScale = 1;
            body.Type = BodyType.Dynamic;
            body.AddExplosion(400, center, 5);
            piece.Get<Collider3D>().Enabled = false;
        }

        wood.Object.Destroy(Lifetime);
    }
}

/// <summary>Makes copies of things to carry: one after the other, or a new one for each that falls into its area.</summary>
public sealed class PropLoop : Component
{
    public bool loop;
    public float loopTime = 3;

    private readonly List<Prop> props = [];
    private Transform oriPos = null!;
    private float loopTimer;

    public void CreateProp()
    {
        var sample = props[Chance.Range(0, props.Count)];
        var copy = Scene.Create(sample.Object, Object);
        copy.Transform.Position = oriPos.Position;
        copy.Transform.Rotation = sample.Transform.Rotation;
        copy.Active = true;
    }

    protected override void OnCreate()
    {
        oriPos = Object.GetChild("oriPoint").Transform;
        foreach (var sample in Object.GetChild("props").Children)
        {
            props.Add(sample.Get<Prop>());
            sample.Active = false;
        }

        CreateProp();
    }

    protected override void OnUpdate()
    {
        if (!loop)
            return;

        loopTimer += Time.Step;
        if (loopTimer <= loopTime)
            return;

        loopTimer = 0;
        CreateProp();
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Layer != LayerManager.Prop)
            return;

        other.Object.Destroy();
        if (!loop)
            CreateProp();
    }
}
