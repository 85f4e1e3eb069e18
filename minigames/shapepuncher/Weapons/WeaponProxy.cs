using System.Numerics;
using Engine;

namespace ShapePuncher;

public enum EnemyWeaponType
{
    None,
    BaseBall,
    Plunger,
    Gun,
    CrossBow,
    Shield,
    Cannon,
    DoubleAxe,
}

/// <summary>One of the weapons that a hand can hold.</summary>
public sealed class ColliderSize : Component
{
    private readonly List<Transform> muzzles = [];

    public EnemyWeaponType EnemyWeaponType;

    /// <summary>Where its shots come from: the objects below it that are called "BulletPos" and the like.</summary>
    public List<Transform> GetBulletPos()
    {
        if (muzzles.Count == 0)
            foreach (var child in Object.Children)
                if (child.Name.Contains("BulletPos"))
                    muzzles.Add(child.Transform);
        return muzzles;
    }
}

/// <summary>A weapon that lies on the ground. It can be taken after a moment.</summary>
public sealed class LooseWeapon : Component
{
    private const float Rest = 0.75f;

    private float lain;

    public EnemyWeaponType EnemyWeaponType { get; set; }

    public bool isBreak => lain >= Rest;

    /// <summary>The boxer had his hands full, and hasn't gone away since.</summary>
    public bool IsLeft { get; set; }

    protected override void OnCreate() => EnemyMgr.Instance.LooseWeapons.Add(this);

    protected override void OnUpdate()
    {
        lain += Time.Step;
        if (Transform.Position.Y < -3)
            Object.Active = false;
    }
}

/// <summary>The weight of a held weapon, which hangs on the arm by a joint.</summary>
public sealed class Grip : Component
{
    /// <summary>A blow was more than the joint could bear.</summary>
    public Action Torn { get; set; } = null!;

    protected override void OnJointBreak3D(Joint3D joint) => Torn();
}

/// <summary>What a fighter holds. All weapons that he may hold are below it.</summary>
public sealed class WeaponProxy : Component
{
    private const float Arm = 1.5f;
    private const float Weight = 1.9f;

    /// <summary>The boxer's, the right one first.</summary>
    public List<Transform> Hands = [];

    /// <summary>The force that tears a weapon off.</summary>
    public float BreakForce = 850;

    private ColliderSize? held;
    private Grip? grip;
    private Body3D arm = null!;
    private float boxSize = 1;

    /// <summary>A blow has torn off what he held.</summary>
    public event Action? BreakWeapon;

    public EnemyWeaponType Current => held == null ? EnemyWeaponType.None : held.EnemyWeaponType;

    public List<Transform> Muzzles => held == null ? [] : held.GetBulletPos();

    public void SetWeapon(EnemyWeaponType type)
    {
        held = null;
        foreach (var weapon in Object.FindAll<ColliderSize>(In.AllChildren))
        {
            weapon.Object.Active = weapon.EnemyWeaponType == type;
            if (weapon.Object.Active)
                held = weapon;
        }

        ShowGloves();
    }

    /// <summary>From now on, blows may tear off what he holds.</summary>
    /// <param name="forearm">It hangs on that.</param>
    public void Hold(Body3D forearm)
    {
        arm = forearm;
        LetGo();
        if (held == null)
            return;

        var weight = Scene.Create("Weight", forearm.Object.Parent);
        weight.Layer = ShapePuncherEnter.Weapons;
        weight.Transform.Position = Transform.Position;
        (weight.Add<SphereCollider3D>().Radius, weight.Get<SphereCollider3D>().IsTrigger) = (0.2f, true);
        weight.Add<Body3D>().Mass = Weight;
        var joint = weight.Add<FixedJoint3D>();
        (joint.ConnectedBody, joint.BreakForce) = (forearm, BreakForce);
        grip = weight.Add<Grip>();
        grip.Torn = () => BreakWeapon?.Invoke();
    }

    /// <summary>He holds nothing any more.</summary>
    public void Forget()
    {
        LetGo();
        held = null;
    }

    /// <summary>It flies off, and lies there for whoever wants it.</summary>
    public void ReleaseWeapon()
    {
        LetGo();
        if (held == null)
            return;

        var loose = Scene.Create(held.Object, Scene.Get<EnemyMgr>().Object);
        (loose.Transform.Position, loose.Transform.Rotation, loose.Transform.LocalScale) = (held.Transform.Position, held.Transform.Rotation, held.Transform.Scale);
        loose.Add<LooseWeapon>().EnemyWeaponType = held.EnemyWeaponType;
        loose.Layer = ShapePuncherEnter.Weapons;
        loose.Add<BoxCollider3D>().Size = new Vector3(0.3f, 1, 0.3f);
        loose.Add<Body3D>().Velocity = new Vector3(Chance.Range(-3, 3), 6, Chance.Range(-3, 3));
        loose.Get<Body3D>().AngularVelocity = new Vector3(5, 3, 7);
        SoundMgr.Instance.Play("drop");
        SetWeapon(EnemyWeaponType.None);
    }

    /// <summary>Takes what he comes upon. Full hands only drop what they hold; for the other he has to come again.</summary>
    public void PickUp(Vector3 body)
    {
        foreach (var loose in EnemyMgr.Instance.LooseWeapons)
        {
            var isNear = ((loose.Transform.Position - body) with { Y = 0 }).Length() <= Arm;
            loose.IsLeft &= isNear;
            if (!isNear || loose.IsLeft || !loose.isBreak || !loose.Object.Active)
                continue;

            if (held != null)
            {
                loose.IsLeft = true;
                ReleaseWeapon();
                return;
            }

            SetWeapon(loose.EnemyWeaponType);
            Hold(arm);
            EnemyMgr.Instance.LooseWeapons.Remove(loose);
            loose.Object.Destroy();
            SoundMgr.Instance.Play("pick-up");
            return;
        }
    }

    /// <summary>The right glove is only large while it holds nothing.</summary>
    public void SetBoxSize(float size)
    {
        boxSize = size;
        ShowGloves();
    }

    private void LetGo()
    {
        if (grip != null)
            grip.Object.Destroy();
        grip = null;
    }

    private void ShowGloves()
    {
        for (var i = 0; i < Hands.Count; i++)
            Hands[i].ScaleTo(i == 0 && held != null ? 1 : boxSize, 0.3f).Ease(Ease.OutBack).For(this);
    }
}
