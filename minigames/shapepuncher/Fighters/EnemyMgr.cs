using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Marks where an enemy begins, and says which.</summary>
public sealed class EnemyCreate : Component
{
    public EnemyWeaponType EnemyWeaponType;
    public bool IsCanMove = true;
}

/// <summary>Makes the enemies of a level, and counts them. When the last one has fallen, time goes slowly for a moment.</summary>
public sealed class EnemyMgr : Listener
{
    private const float KnownLevels = 10; // the enemies of later ones are tougher
    private const float scaleAnimTime = 0.2f;
    private const float Slowest = 0.1f;
    private const float BulletTime = 1.5f; // real seconds
    private const float RecoverTime = 0.5f;

    public SceneObject Enemy = null!;
    public SceneObject EnemyShield = null!;
    public SceneObject EnemyCannon = null!;
    public SceneObject EnemyBoss = null!;

    /// <summary>What they wear, by their weapons, so that one tells from afar what somebody will do. Others keep their colour.</summary>
    public Dictionary<string, Color> Paints = [];

    private readonly List<Vector3> nearEnemies = [];
    private readonly object[] near = new object[1];
    private float usualScale;
    private float usualStep;
    private float? curTime; // since the last one fell

    public static EnemyMgr Instance => Scene.Get<EnemyMgr>();

    public List<EnemyItemView> EnemyItemViewList { get; } = [];

    /// <summary>What lies about for the boxer to take.</summary>
    public List<LooseWeapon> LooseWeapons { get; } = [];

    public int DeathCount { get; private set; }

    /// <summary>The last one has fallen.</summary>
    public bool IsDecided => EnemyItemViewList.Count > 0 && DeathCount == EnemyItemViewList.Count;

    public void ForEachNear(Vector3 place, float reach, Action<EnemyItemView> action)
    {
        foreach (var enemy in EnemyItemViewList)
            if (enemy.IsAlive && ((enemy.Body - place) with { Y = 0 }).Length() <= reach)
                action(enemy);
    }

    public EnemyItemView? GetNearEnemy(Vector3 place)
    {
        EnemyItemView? nearest = null;
        foreach (var enemy in EnemyItemViewList)
            if (enemy.IsAlive && (nearest == null || Vector3.Distance(enemy.Body, place) < Vector3.Distance(nearest.Body, place)))
                nearest = enemy;
        return nearest;
    }

    /// <summary>The nearest of those whom no fist reaches, if he is near enough to shoot.</summary>
    internal EnemyItemView? FindShooter(Vector3 place)
    {
        var nearest = (Shooter: (EnemyItemView?)null, Far: EnemyItemView.FarSight);
        foreach (var enemy in EnemyItemViewList)
            if (enemy.IsAlive && enemy.IsAfloat && Vector3.Distance(enemy.Body, place) is var far && far < nearest.Far)
                nearest = (enemy, far);
        return nearest.Shooter;
    }

    /// <summary>Ends the slow motion, if somebody gives the fight up meanwhile.</summary>
    internal void BackToNormalScale()
    {
        if (curTime != null)
            SetTimeScale(1);
        curTime = null;
    }

    public void ShowBlow(Vector3 place, string sound)
    {
        ParticleMgr.Instance.CreateParticle(ParticleType.Fx_hit, place + new Vector3(0, 0.8f, -0.8f), Camera.Main!.Transform.Rotation);
        SoundMgr.Instance.Play(sound);
    }

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers =>
    [
        (SendType.LevelCreateComplete, InitEnmey),
        (SendType.PlayerATK, OnPlayerATK),
        (SendType.PlayerTrapATK, OnPlayerTrapATK),
        (SendType.EnemyDeath, OnEnemyDeath),
        (SendType.GameBattleStart, StartBattle),
    ];

    protected override void OnUpdate()
    {
        if (BattleMgr.Instance.state == BattleState.Game)
            UpdateNearEnemy();
        if (curTime is not { } time || !ShapePuncherEnter.Instance.IsPlaying)
            return;

        curTime = time += Time.RealStep;
        var part = time < BulletTime ? 1 - (time / scaleAnimTime) : (time - BulletTime) / scaleAnimTime;
        SetTimeScale(float.Lerp(Slowest, 1, Math.Clamp(part, 0, 1)));
        if (time < BulletTime + RecoverTime)
            return;

        curTime = null;
        SetTimeScale(1);
        Send.SendMsg(SendType.GameWin);
    }

    private void UpdateNearEnemy()
    {
        nearEnemies.Clear();
        foreach (var enemy in EnemyItemViewList)
            if (enemy.IsAlive)
                nearEnemies.Add(enemy.Body);
        near[0] = nearEnemies;
        Send.SendMsg(SendType.TryShowNearEnemy, near);
    }

    private void InitEnmey(object[] objs)
    {
        (usualScale, usualStep) = (Time.Scale, Time.FixedStep);
        var toughness = Math.Max((int)objs[0] - KnownLevels, 0) / (ShapePuncherEnter.maxLevel - KnownLevels);
        foreach (var marker in LevelMgr.Instance.EnemyPointList)
            CreateView(marker).Toughen(toughness);
    }

    private EnemyItemView CreateView(EnemyCreate marker)
    {
        var template = marker.EnemyWeaponType switch
        {
            EnemyWeaponType.Shield => EnemyShield,
            EnemyWeaponType.Cannon => EnemyCannon,
            EnemyWeaponType.DoubleAxe => EnemyBoss,
            _ => Enemy,
        };
        var view = Scene.Create(template, marker.Transform.Position, marker.Transform.Rotation, Object).Get<EnemyItemView>();
        view.IsCanMove = marker.IsCanMove;
        view.SetWeapon(marker.EnemyWeaponType);
        EnemyItemViewList.Add(view);
        return view;
    }

    private void SetTimeScale(float scale) => (Time.Scale, Time.FixedStep) = (usualScale * scale, usualStep * MathF.Max(scale, Slowest));

    private void StartBattle(object[] objs)
    {
        foreach (var enemy in EnemyItemViewList)
            enemy.StartBattle();
    }

    private void OnPlayerATK(object[] objs)
    {
        var enemy = FindEnemy(objs[0]);
        if (enemy != null)
            enemy.BeAtk((int)objs[1]);
    }

    private void OnPlayerTrapATK(object[] objs)
    {
        var enemy = FindEnemy(objs[0]);
        if (enemy != null)
            enemy.BeTrapAtk((Vector3)objs[1], (int)objs[2], (float)objs[3]);
    }

    /// <summary>The one whose part was struck, if he still fights.</summary>
    public EnemyItemView? FindEnemy(object struck)
    {
        foreach (var enemy in EnemyItemViewList)
            if (enemy.IsAlive && enemy.IsContains((SceneObject)struck))
                return enemy;
        return null;
    }

    private void OnEnemyDeath(object[] objs)
    {
        DeathCount++;
        if (IsDecided && BattleMgr.Instance.state == BattleState.Game)
            curTime = 0;
    }
}
