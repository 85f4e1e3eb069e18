using Engine;

namespace WexoShadowTrick;

/// <summary>The pools of the level, which stand below it, by their keys.</summary>
public sealed class ObjectPoolManager : TollinSceneSingleton<ObjectPoolManager>
{
    public Dictionary<string, TollinObjectPool> allPool { get; } = [];

    public void AddOnePool(string key, SceneObject template)
    {
        var pool = Scene.Create(key, Object).Add<TollinObjectPool>();
        (pool.key, pool.Template) = (key, template);
        allPool[key] = pool;
    }

    public void SetPoolObjectQuantity(string key, int n) => allPool[key].Fill(n);

    public SceneObject Spawn(string key) => allPool[key].Spawn();

    public void DeSpawn(string key, SceneObject obj) => allPool[key].DeSpawn(obj);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var pool in FindAll<TollinObjectPool>(In.AllChildren))
            allPool[pool.key] = pool;
    }
}

/// <summary>Copies of a template that are hidden until they are needed again.</summary>
public sealed class TollinObjectPool : Component
{
    public string key = "";
    public SceneObject Template = null!;

    private CopyPool Copies => field ??= new CopyPool(Template, Object);

    public SceneObject Spawn() => Copies.Take();

    public void DeSpawn(SceneObject obj) => Copies.Return(obj);

    internal void Fill(int count) => Copies.Warm(count);
}
