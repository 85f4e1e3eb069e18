using Engine;
using Vesk.MiniGameBase;

namespace ShapePuncher;

public delegate void BroadcastCallBack(object[] objs);

public enum SendType
{
    EnemyDeath = 21,
    PlayerDeath = 22,
    GameWin = 24,
    GameLoss = 25,

    /// <summary>With a <see cref="BonusType"/>.</summary>
    BeforeBattleBonus = 39,
    SkillComplete = 41,
    SkillStart = 42,
    GameBattleStart = 45,
}

/// <summary>Tells everybody in the game who wants to know. Listeners may come and go meanwhile.</summary>
public static class Send
{
    private static Dictionary<SendType, BroadcastCallBack?> Table => Statics<State>.Now.broadcastTable;

    public static void RegisterMsg(SendType type, BroadcastCallBack callback)
    {
        UnregisterMsg(type, callback); // nobody hears a thing twice
        Table[type] = Table.GetValueOrDefault(type) + callback;
    }

    public static void UnregisterMsg(SendType type, BroadcastCallBack callback) => Table[type] = Table.GetValueOrDefault(type) - callback;

    public static void SendMsg(SendType type, params object[] objs) => Table.GetValueOrDefault(type)?.Invoke(objs);

    private sealed class State : IGameMemory
    {
        public readonly Dictionary<SendType, BroadcastCallBack?> broadcastTable = [];

        public void Forget() => broadcastTable.Clear();
    }
}
