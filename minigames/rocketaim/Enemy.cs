using System.Numerics;
using Engine;

namespace RocketAim;

public sealed class Enemy : Fighter
{
    private const float Soonest = 2; // before he looks the other way
    private const float Latest = 6;
    private const float Glance = 1.2f;

    private bool isGloating;

    /// <summary>A shell comes near, or has passed.</summary>
    internal void Dodge(bool isNear)
    {
        if (!isDie && !isGloating)
            ani.Play(isNear ? "fall" : "idle");
    }

    /// <summary>The player has lost.</summary>
    internal void Gloat()
    {
        isGloating = true;
        if (!isDie)
            ani.Play("win");
    }

    protected override void OnStart()
    {
        ani.Time = Chance.Range(0f, 2);
        StartRoutine(LookAround());
    }

    protected override void OnDie() => Level.EnemyNum--;

    protected override void Dress(SceneObject fallen) => Level.SetEnemyMaterials(fallen);

    private IEnumerator<Wait> LookAround()
    {
        while (!isDie)
        {
            yield return Wait.Seconds(Chance.Range(Soonest, Latest));
            Turn();
            yield return Wait.Seconds(Glance);
            Turn();
        }
    }

    private void Turn() => ani.Transform.LocalScale *= new Vector3(-1, 1, 1);
}
