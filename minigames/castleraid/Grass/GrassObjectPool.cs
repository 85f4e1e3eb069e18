using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>Keeps copies of templates, by their names, for their next use.</summary>
public sealed class GrassObjectPool : Component
{
    private static readonly Vector3 away = new(9999999);

    public int InitSpawnCount = 50;

    private readonly Dictionary<string, SceneObject> templates = [];
    private readonly Dictionary<string, List<SceneObject>> idle = [];

    /// <summary>The pool of the game, made when it is first needed.</summary>
    public static GrassObjectPool Me
    {
        get
        {
            var now = Statics<State>.Now;
            if (now.Pool != null)
                return now.Pool;

            now.Pool = Scene.Create(nameof(GrassObjectPool)).Add<GrassObjectPool>();
            Scene.Keep(now.Pool.Object);
            return now.Pool;
        }
    }

    /// <summary>Sees to it that there are so many idle copies; if the number is below 1, as many as usual.</summary>
    public void InitTemplatePool(SceneObject? template, int count)
    {
        if (template == null)
            return;

        templates.TryAdd(template.Name, template);
        var copies = ListOf(template.Name);
        if (copies.Count >= (count < 1 ? InitSpawnCount : count))
            return;

        for (var i = count < 1 ? InitSpawnCount : count; i > 0; i--)
            copies.Add(Copy(template, template.Name));
    }

    /// <summary>A copy, which is still switched off, or null if nobody has named a template for it.</summary>
    public SceneObject? GetObj(string name)
    {
        var copies = ListOf(name);
        if (copies.Count == 0 && !Refill(name, copies))
            return null;

        var copy = copies[^1];
        copies.RemoveAt(copies.Count - 1);
        return copy;
    }

    public void SetObj(string name, SceneObject returned)
    {
        returned.Active = false;
        returned.SetParent(Object);
        returned.Transform.Position = away;
        var copies = ListOf(name);
        if (!copies.Contains(returned))
            copies.Add(returned);
    }

    public void Clear()
    {
        templates.Clear();
        idle.Clear();
        Object.Destroy();
        Statics<State>.Now.Pool = null;
    }

    private bool Refill(string name, List<SceneObject> copies)
    {
        if (!templates.TryGetValue(name, out var template))
            Log.Error("template not cache: " + name);
        else if (template == null)
            Log.Error("resources not exist: " + name);
        else
            for (var i = 0; i <= InitSpawnCount; i++)
                copies.Add(Copy(template, name));
        return copies.Count > 0;
    }

    private SceneObject Copy(SceneObject template, string name)
    {
        var copy = Scene.Create(template, Object);
        copy.Active = false;
        if (copy.Find<GrassRecycleObj>() is var returning && returning != null)
            returning.Name = name;
        return copy;
    }

    private List<SceneObject> ListOf(string name)
    {
        if (!idle.TryGetValue(name, out var copies))
            idle.Add(name, copies = []);
        return copies;
    }

    private sealed class State
    {
        public GrassObjectPool? Pool;
    }
}

/// <summary>Gives its object back to the pool some time after it was switched on.</summary>
public sealed class GrassRecycleObj : Component
{
    /// <summary>Of its template.</summary>
    public string Name = "";

    /// <summary>0 is never.</summary>
    public float DelayRecycleTime;

    public void PreRecycle()
    {
        StopRoutines();
        if (DelayRecycleTime > 0)
            StartRoutine(Return());
    }

    protected override void OnEnable() => PreRecycle();

    private IEnumerator<Wait> Return()
    {
        yield return Wait.Seconds(DelayRecycleTime);
        GrassObjectPool.Me.SetObj(Name, Object);
    }
}
