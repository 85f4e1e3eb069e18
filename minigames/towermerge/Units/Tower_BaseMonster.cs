using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>Walks towards the towers. If it reaches the hedge, the level is lost.</summary>
public sealed class Tower_BaseMonster : Tower_BaseUnit
{
    private const float BossHeight = 2.5f;
    private const float GrowTime = 0.5f;
    private const float LineBeforeTowers = 1;
    private const float Close = 1.2f;

    private bool isMoving;
    private float endZ;

    /// <summary>Whether it will soon be at the hedge.</summary>
    public bool IsClose => isMoving && Data.HP > 0 && Transform.Position.Z < endZ + Close;

    /// <summary>The living monster that has been touched, or null.</summary>
    public static Tower_BaseMonster? Of(Collider3D touched)
    {
        var monster = touched.Object.Tag == "Monster" ? touched.Find<Tower_BaseMonster>(In.Parents) : null;
        return monster != null && monster.Data.HP > 0 ? monster : null;
    }

    public override void Init(Tower_UnitData data, Tower_AniType aniType = Tower_AniType.Idle, Action? callBack = null)
    {
        base.Init(data, aniType, callBack);
        var size = Data.IsBoss ? 1 : Chance.Range(0.5f, 0.8f);
        Transform.LocalScale = new Vector3(0.1f);
        Transform.Position = Transform.Position with { Y = Data.IsBoss ? BossHeight : size + 1 };
        Transform.ScaleTo(size, GrowTime).Ease(Ease.InOutBack);
    }

    public void Move()
    {
        isMoving = true;
        endZ = Tower_GridManager.Instance.GridList[0].Pos.Z + LineBeforeTowers;
        PlayAni(Tower_AniType.Move);
    }

    /// <summary>It is dead.</summary>
    public override void Despawn()
    {
        if (IsDespawn)
            return;

        isMoving = false;
        Tower_BattleManager.Instance.RemoveMonster(this);
        base.Despawn();
    }

    /// <summary>It has to go, but nobody has beaten it.</summary>
    public void DespawnNotRemove()
    {
        isMoving = false;
        base.Despawn();
    }

    /// <summary>The battle is over for it.</summary>
    public void Stop(Tower_AniType ani)
    {
        isMoving = false;
        PlayAni(ani, canSame: true, nextAni: ani);
    }

    protected override void updateHandle()
    {
        base.updateHandle();
        if (!isMoving || Data.HP <= 0)
            return;

        var place = Transform.Position;
        place.Z -= Tower_BattleManager.Instance.LevelData!.MoveSpeed * Time.Step * MoveSpeedScale;
        Transform.Position = place;
        if (place.Z > endZ)
            return;

        isMoving = false;
        Tower_BattleManager.Instance.BattleOver(this);
    }

    private protected override void OnHurt() => PlayAni(Tower_AniType.Hit, canSame: true, nextAni: isMoving ? Tower_AniType.Move : Tower_AniType.Idle);
}
