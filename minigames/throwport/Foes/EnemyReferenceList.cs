using Engine;

namespace ThrowPort;

public enum EnemyType
{
    unarmed,
    knife,
    sword,
    shielder,
    rocket,
    unarmedfight,
}

public enum EnemyWeaponType
{
    knife,
    knife2,
    boomerang,
    sword,
    sword2,
    sword3,
    sword4,
    sword5,
    rocket,
    shielder,
    unarmed,
}

public enum PosTag
{
    longrangeweapon,
    meleeweapon,
}

/// <summary>Holds the weapons of an enemy, of which it shows one.</summary>
public sealed class EnemyWeaponPosTag : Component
{
    public PosTag posTag;

    public void Show(int weapon)
    {
        for (var i = 0; i < Object.Children.Count; i++)
            Object.Children[i].Active = i == weapon;
    }

    /// <summary>What it shows falls down.</summary>
    public void Drop(SceneObject? to)
    {
        foreach (var weapon in Object.Children)
            if (weapon.Active)
            {
                weapon.SetParent(to);
                weapon.Add<SphereCollider3D>().Radius = 0.15f;
                weapon.Layer = LayerIds.EnemyWeapon;
                weapon.Add<Body3D>();
                return;
            }
    }
}

/// <summary>What enemies throw, how they move and what they wear.</summary>
public sealed class EnemyReferenceList : Component
{
    /// <summary>In the order of the first <see cref="EnemyWeaponType"/>s; then the rocket.</summary>
    public List<SceneObject> LongWeaponList = [];
    public List<SceneObject> bossWeaponList = [];
    public List<Color> enemySkinList = [];

    /// <summary>Of the bosses, from the second kind on.</summary>
    public List<Color> enemyBossSkinList = [];
    public AnimatorController knifeController = null!;
    public AnimatorController swordController = null!;
    public AnimatorController rocketController = null!;
    public AnimatorController unarmAttackController = null!;

    public static EnemyReferenceList Instance => Scene.Get<EnemyReferenceList>();
}
