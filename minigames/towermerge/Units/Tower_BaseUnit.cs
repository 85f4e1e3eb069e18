using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>What towers, monsters and shots have in common: strength by level, damage, buffs, movements, and a second life in the pool.</summary>
public abstract class Tower_BaseUnit : Component
{
    private const float BuffTime = 1;
    private const int CritScale = 10000;

    private static readonly string[] animations = ["", "Ani_Idle", "Ani_Move", "Ani_Hit", "Ani_Attack", "Ani_Skill", "Ani_Dead"];

    /// <summary>What the template has, for level 1.</summary>
    public Tower_UnitData TempData = new();

    public Transform? hp_point;
    public Transform? hit_point;
    public Transform? fire_point;

    /// <summary>Shows its level. Unless told, the text of the child "tm_lv".</summary>
    public TextMesh? text_lv;

    /// <summary>What is seen where it dies.</summary>
    public SceneObject? DeadRes;

    /// <summary>What turns when it aims.</summary>
    public SceneObject? RotRootGO;

    protected readonly List<Tower_BuffData> buffs = [];
    private protected Tween? timer;
    private Tower_DisplayObject? display;
    private Tween? aniTimer;
    private float buffTime;

    /// <summary>What it has now.</summary>
    public Tower_UnitData Data { get; } = new();

    /// <summary>Whether it waits in the pool.</summary>
    public bool IsDespawn { get; private set; } = true;

    public IReadOnlyList<Tower_BuffData> BuffList => buffs;

    /// <summary>The names of the effects that are seen on it.</summary>
    public HashSet<string> EffectDic { get; } = [];

    public float AtkSpeed { get; set; } = 1;
    public float AtkDamage { get; set; } = 1;

    public Vector3 HitPoint => (hit_point != null ? hit_point : Transform).Position;

    private protected float AtkCDScale { get; private set; } = 1;
    private protected float MoveSpeedScale { get; private set; } = 1;

    private Tower_DisplayObject? Display => display != null ? display : display = Find<Tower_DisplayObject>(In.AllChildren);

    public virtual void Init(Tower_UnitData data, Tower_AniType aniType = Tower_AniType.Idle, Action? callBack = null)
    {
        Data.Copy(data);
        int level = Data.Level, steps = (int)MathF.Pow((level / 4) + 1, 1.2f);
        Data.Atk = TempData.Atk * (((level - 1) * (level - 1)) + 1);
        Data.HP = Data.MaxHP = TempData.MaxHP * (level - 1 + steps);

        if (text_lv == null && Object.FindChild("tm_lv") is var label && label != null)
            text_lv = label.Get<TextMesh>();
        if (text_lv != null)
            text_lv.Content = $"{level}";

        Revive();
        Tower_BattleManager.Instance.Strengthen(this);
        PlayAni(aniType, callBack);
    }

    /// <param name="value">Below 0, it heals.</param>
    /// <param name="crit">How the number is shown: 0 for a usual hit, 3 for a critical one.</param>
    public void Damage(int value, int crit = 0, int colorIndex = 0, bool isBossAtk = false)
    {
        if (IsDespawn || Data.HP < 1)
            return; // it dies but once

        Data.HP = Math.Min(Data.HP - value, Data.MaxHP);
        if (hp_point != null)
            Tower_Hud.Instance.FlyHp(hp_point, Math.Max(Data.HP, 0), Data.MaxHP, value, crit, Data.IsBoss ? 2 : 1, Data.IsBoss ? 2 : 0, colorIndex, 0);
        if (Data.HP < 1)
        {
            Data.HP = 0;
            killHandle();
        }
        else if (value > 0)
        {
            OnHurt();
        }
    }

    /// <summary>Does to a target what a shot, a ray or a skill does at once.</summary>
    /// <param name="isLay">Whether it is a ray, which has the strength of the tower's upgrades.</param>
    public virtual void UseSkill(Tower_SkillUseFromType fromType, Tower_ActiveType activeType, Tower_SkillConfig? sd, Tower_BaseUnit target, bool isLay = false)
    {
        if (sd != null)
            target.AddBuffs(sd);

        var value = (int)((isLay ? AtkDamage : Data.DamageScale) * Data.Atk);
        if (sd != null)
            value = (int)(sd.DamageScale * value);
        if (value == 0)
            return;

        var isCritical = DrawCritical();
        if (isCritical)
            value *= 2;
        if (this is Tower_BaseBullet)
            value = (int)(value * AtkDamage);
        target.Damage(value, isCritical ? 3 : 0, 1);
    }

    public void AddBuffs(Tower_SkillConfig skill)
    {
        foreach (var buff in skill.BuffList)
            AddBuff(buff);
    }

    /// <summary>One of each type is all that a unit can have.</summary>
    public void AddBuff(Tower_BuffConfig config)
    {
        if (IsDespawn || GetBuffType(config.Type) != null)
            return;

        var buff = new Tower_BuffData(config);
        buffs.Add(buff);
        if (config.ShowRes != null)
        {
            buff.EffectGO = PoolMgr.Instance.Spawn(config.ShowRes.Name, Transform.Position, parent: Object);
            if (buff.EffectGO != null)
                (buff.EffectGO.Transform.LocalPosition, buff.EffectGO.Transform.LocalRotation, buff.EffectGO.Transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        }

        if (config.HandleTime == 0)
            Apply(buff, config.Value);
    }

    public void RemoveBuff(int id)
    {
        var index = buffs.FindIndex(buff => buff.ID == id);
        if (index >= 0)
            RemoveBuffAt(index);
    }

    public void RemoveAllBuff()
    {
        for (var i = buffs.Count - 1; i >= 0; i--)
            RemoveBuffAt(i);
    }

    public Tower_BuffData? GetBuffType(Tower_BuffType type)
    {
        foreach (var buff in buffs)
            if (buff.Type == type)
                return buff;
        return null;
    }

    /// <param name="callBack">When the movement is over, or at once if it has no end.</param>
    /// <param name="canSame">Whether it begins anew if it is on already.</param>
    /// <param name="nextAni">What follows.</param>
    public void PlayAni(Tower_AniType ani, Action? callBack = null, bool canSame = false, Tower_AniType nextAni = Tower_AniType.Idle, float speed = 1)
    {
        if (Display == null)
            return;

        var name = animations[(int)ani];
        var goesOn = ani is Tower_AniType.Idle or Tower_AniType.Move;
        if (name.Length > 0 && !(goesOn && name == Display.LastAni))
            Display.PlayAni(name, speed, canSame);
        aniTimer?.Kill();
        if (goesOn || name.Length == 0)
        {
            callBack?.Invoke();
            return;
        }

        aniTimer = Later(GetAniLength(ani), () =>
        {
            if (nextAni != Tower_AniType.None)
                PlayAni(nextAni, canSame: true);
            callBack?.Invoke();
        });
    }

    /// <summary>Height doesn't count.</summary>
    public bool IsNear(Vector3 point, float reach)
    {
        var way = Transform.Position - point;
        return (way.X * way.X) + (way.Z * way.Z) <= reach * reach;
    }

    public void StopAni() => SetAniSpeed(0);

    public void StartAni() => SetAniSpeed(1);

    public float GetAniLength(Tower_AniType ani) => Display != null ? Display.LengthOf(animations[(int)ani]) : 0;

    /// <summary>Aims at a point, at once or within some seconds.</summary>
    public void LookAt(Vector3 pos, float time = 0)
    {
        var aiming = (RotRootGO != null ? RotRootGO : Object).Transform;
        var way = pos - aiming.Position;
        var angles = new Vector3(-90, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI, 0); // the aiming part lies on its back
        Tweens.Kill(aiming);
        if (time > 0)
            aiming.TurnTo(angles, time);
        else
            aiming.Angles = angles;
    }

    /// <summary>Goes back to the pool.</summary>
    public virtual void Despawn()
    {
        if (IsDespawn)
            return;

        timer?.Kill();
        aniTimer?.Kill();
        RemoveAllBuff();
        EffectDic.Clear();
        if (hp_point != null)
            Tower_Hud.Instance.Despawn(hp_point);
        IsDespawn = true;
        PoolMgr.Instance.Despawn(Object);
    }

    protected virtual void killHandle() => PlayAni(Tower_AniType.Dead, () =>
    {
        Tower_EffectManager.PlayEffect(this, DeadRes, needOp: true);
        Despawn();
    }, canSame: true, nextAni: Tower_AniType.None);

    /// <summary>It has changed how quickly it shoots.</summary>
    protected virtual void atkSpeedUpHandle()
    {
    }

    protected virtual void updateHandle()
    {
        buffTime += Time.Step;
        if (buffTime < BuffTime)
            return;

        buffTime -= BuffTime;
        for (var i = buffs.Count - 1; i >= 0 && i < buffs.Count; i--)
            TickBuff(i);
    }

    protected sealed override void OnUpdate()
    {
        if (!IsDespawn)
            updateHandle();
    }

    private protected virtual void OnHurt()
    {
    }

    private protected void Revive()
    {
        IsDespawn = false;
        buffTime = 0;
    }

    private protected bool DrawCritical() => Data.Crit >= Chance.Range(0, CritScale);

    /// <summary>A timer that ends with the battle.</summary>
    private protected static Tween Later(float seconds, Action callback) => Tweens.CallLater(seconds, callback).For(Tower_BattleManager.Instance);

    private void SetAniSpeed(float speed)
    {
        if (Display != null)
            Display.Animator.Speed = speed;
    }

    private void TickBuff(int index)
    {
        var buff = buffs[index];
        buff.CurrentDamageTime += BuffTime;
        buff.CurrentTime += BuffTime;
        if (buff.CurrentDamageTime >= buff.TotalDamageTime)
        {
            buff.CurrentDamageTime = 0;
            Apply(buff, buff.Value);
        }

        if (buff.CurrentTime >= buff.TotalTime && buffs.Contains(buff))
            RemoveBuffAt(buffs.IndexOf(buff));
    }

    private void RemoveBuffAt(int index)
    {
        var buff = buffs[index];
        buffs.RemoveAt(index);
        if (buff.Type != Tower_BuffType.LastDamage)
            Apply(buff, 1);
        if (buff.EffectGO != null)
            PoolMgr.Instance.Despawn(buff.EffectGO);
    }

    private void Apply(Tower_BuffData buff, float value)
    {
        switch (buff.Type)
        {
            case Tower_BuffType.LastDamage when (int)(value * Data.MaxHP) is > 0 and var damage:
                Damage(damage, 0, 1);
                break;
            case Tower_BuffType.MoveSpeedDown:
                MoveSpeedScale = value;
                break;
            case Tower_BuffType.AtkSpeedUp:
                AtkCDScale = value;
                atkSpeedUpHandle();
                break;
        }
    }
}
