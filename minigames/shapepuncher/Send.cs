using Engine;

namespace ShapePuncher;

public delegate void BroadcastCallBack(object[] objs);

/// <summary>What is told in the game, and with which values.</summary>
public enum SendType
{
    /// <summary>With the pointer.</summary>
    CtrlDown = 17,
    CtrlUp = 18,

    /// <summary>With the pointer.</summary>
    CtrlDrag = 19,
    EnemyDeath = 21,
    PlayerDeath = 22,
    GameWin = 24,
    GameLoss = 25,

    /// <summary>With the level that was built, and the one that the player sees.</summary>
    LevelCreateComplete = 28,

    /// <summary>With the <see cref="BulletType"/>, its way, the muzzle and the enemy who shoots.</summary>
    TryCreateBullet = 31,

    /// <summary>With the angles of the arrows.</summary>
    ShowNearEnemy = 32,

    /// <summary>With the places of all enemies who fight.</summary>
    TryShowNearEnemy = 34,

    /// <summary>With what is struck, and the damage.</summary>
    PlayerATK = 35,

    /// <summary>With the damage.</summary>
    EnemyATK = 36,

    /// <summary>With the <see cref="BulletType"/>, its way, the muzzle and the boxer.</summary>
    TryCreatePlayerBullet = 37,

    /// <summary>The first push of a dash is over; a finger that is still down lets it go on.</summary>
    PlayerMoveComplete = 38,

    /// <summary>With a <see cref="BonusType"/>.</summary>
    BeforeBattleBonus = 39,

    /// <summary>With the <see cref="BulletType"/>, the muzzle and the damage.</summary>
    CreateTrapCannonBullet = 40,
    SkillComplete = 41,
    SkillStart = 42,

    /// <summary>With what is struck, the place from where the blow comes (zero for one from below), the damage and the force.</summary>
    PlayerTrapATK = 43,
    GameBattleStart = 45,
}

/// <summary>Tells everybody in the game who wants to know. Listeners may come and go meanwhile.</summary>
public static class Send
{
    private static Dictionary<SendType, BroadcastCallBack?> Table => Statics<State>.Now.broadcastTable;

    /// <summary>Nobody hears a thing twice.</summary>
    public static void RegisterMsg(SendType type, BroadcastCallBack callback)
    {
        var known = Table.GetValueOrDefault(type);
        if (known == null || !known.GetInvocationList().Contains(callback))
            Table[type] = known + callback;
    }

    public static void UnregisterMsg(SendType type, BroadcastCallBack callback) => Table[type] = Table.GetValueOrDefault(type) - callback;

    public static void SendMsg(SendType type, params object[] objs) => Table.GetValueOrDefault(type)?.Invoke(objs);

    private sealed class State
    {
        public readonly Dictionary<SendType, BroadcastCallBack?> broadcastTable = [];
    }
}
