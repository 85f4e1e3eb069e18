using Engine;

namespace VeskBrainTeaser.SampleFrame02;

/// <summary>Keeps objects for their next use, by their names, and resources that are needed at once.</summary>
public sealed class Pool : BaseManager<Pool>
{
    private readonly Dictionary<string, List<SceneObject>> idle = [];
    private readonly Dictionary<string, EngineObject> resources = [];
    private SceneObject? root;

    /// <summary>Takes the object that has been idle for longest, or makes one of the template at path + name.</summary>
    /// <param name="loadable">Else the callback gets null when none is idle.</param>
    public void Get(string path, string name, bool loadable, SceneObject? parent, Action<SceneObject?> callBack)
    {
        var found = TakeIdle(name, parent);
        if (found != null)
            callBack(found);
        else if (loadable)
            ResMgr.Instance.LoadAsync<SceneObject>(path + name, template => callBack(template != null ? Make(template, name, parent) : null));
        else
            callBack(null);
    }

    /// <inheritdoc cref="Get(string, string, bool, SceneObject?, Action{SceneObject?})"/>
    public SceneObject? Get(string name, SceneObject? template, SceneObject? parent)
    {
        var found = TakeIdle(name, parent);
        return found != null || template == null ? found : Make(template, name, parent);
    }

    public void Push(SceneObject? obj)
    {
        if (obj == null)
            return;

        if (root == null)
        {
            root = Scene.Create("Pool");
            Scene.Keep(root);
        }

        if (!idle.TryGetValue(obj.Name, out var others))
            idle[obj.Name] = others = [];
        obj.Active = false;
        obj.SetParent(root, keepWorldPose: false);
        others.Add(obj);
    }

    /// <summary>Loads something that <see cref="Find{T}"/> gives from then on.</summary>
    public void LoadResAsync<T>(string path, string name, Action callback) where T : EngineObject =>
        ResMgr.Instance.LoadAsync<T>(path + name, resource =>
        {
            if (resource != null)
                resources.TryAdd(name, resource);
            callback();
        });

    public T? Find<T>(string name) where T : EngineObject => resources.GetValueOrDefault(name) as T;

    public void OnDestroy()
    {
        if (root != null)
            root.DestroyNow();
        Instance = null;
    }

    private static SceneObject Make(SceneObject template, string name, SceneObject? parent)
    {
        var made = Scene.Create(template, parent);
        made.Name = name;
        return made;
    }

    private SceneObject? TakeIdle(string name, SceneObject? parent)
    {
        if (!idle.TryGetValue(name, out var waiting))
            return null;

        waiting.RemoveAll(static gone => gone == null);
        if (waiting.Count == 0)
            return null;

        var taken = waiting[0];
        waiting.RemoveAt(0);
        taken.SetParent(parent, keepWorldPose: false);
        taken.Active = true;
        return taken;
    }
}
