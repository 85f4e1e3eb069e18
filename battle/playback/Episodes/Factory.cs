namespace War.Battle;

/// <summary>Keeps actors and episodes, to be used again.</summary>
public sealed class Factory
{
    private readonly Stack<Role> rolePool = [];
    private readonly Dictionary<Type, Stack<Episode>> pools = [];

    public T CreateEpisode<T>(BattlePlayer player) where T : Episode, new()
    {
        var episode = GetPool(typeof(T)).TryPop(out var used) ? (T)used : new T();
        episode.player = player;
        return episode;
    }

    public void DestroyEpisode(Episode episode)
    {
        episode.player = null!;
        GetPool(episode.GetType()).Push(episode);
    }

    public Role CreateRole(BattlePlayer player)
    {
        var role = rolePool.TryPop(out var used) ? used : new Role(player);
        role.player = player;
        return role;
    }

    public void Destroy(Role role)
    {
        role.player = null;
        rolePool.Push(role);
    }

    public Stack<Episode> GetPool(Type type)
    {
        if (!pools.TryGetValue(type, out var pool))
            pools[type] = pool = [];
        return pool;
    }
}
