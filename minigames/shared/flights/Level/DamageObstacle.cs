using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace Flights;

/// <summary>Knocks off whoever touches it, or worse.</summary>
public sealed class DamageObstacle : Component
{
    private const float EffectTime = 1;

    public bool mIsTriggerDead;
    public EFxHitType mFxHitType;

    private readonly Cooldown effects = new();

    /// <summary>Shows what it has done, for a second.</summary>
    public void AddHitFx(Vector3 pos, Transform parentTrans)
    {
        if (mFxHitType == EFxHitType.None || !effects.TryStart(0.25f))
            return; // he has many limbs

        var pool = TemplatePoolManager.Instance;
        var effect = pool.Get(GameDefine.KeyOf(mFxHitType));
        if (effect == null)
            return;

        effect.SetParent(parentTrans.Object, keepWorldPose: false);
        (effect.Transform.Position, effect.Transform.Rotation) = (pos, Quaternion.Identity);
        pool.Recycle(effect, EffectTime);
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (contact.Other.Body != null)
            Hit(contact.Other, contact.Points.Count > 0 ? contact.Points[0].Position : null);
    }

    protected override void OnTriggerBegin3D(Collider3D other) => Hit(other, other.ClosestPoint(Transform.Position));

    private void Hit(Collider3D other, Vector3? place)
    {
        var player = other.Object.Find<PlayerController>(In.Parents);
        if (player == null)
            return;

        if (place != null)
            AddHitFx(place.Value, player.Object.Parent!.Transform);
        if (mIsTriggerDead)
            player.OnTriggerDead(mFxHitType);
        else
            player.OnTriggerBreak();
    }
}
