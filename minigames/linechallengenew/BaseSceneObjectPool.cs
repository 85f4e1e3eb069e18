using System.Numerics;
using Engine;

namespace LineChallengeNew;

/// <summary>Keeps objects hidden until they are needed again. When there are none, it copies a template.</summary>
public class BaseSceneObjectPool
{
    private readonly Queue<SceneObject> idle = [];

    /// <summary>What is copied when nothing is idle.</summary>
    public SceneObject template { get; set; } = null!;

    /// <summary>How many are kept.</summary>
    public int maxCount { get; set; } = 50;

    internal string Name { get; init; } = "";

    internal SceneObject Parent { get; init; } = null!;

    /// <param name="lifetime">The seconds after which it comes back by itself; 0 leaves that as it was.</param>
    public virtual SceneObject? Get(Vector3 position, float lifetime)
    {
        if (lifetime < 0)
        {
            Log.Info($"Error:lifetime为{lifetime}");
            return null;
        }

        var taken = TakeIdle();
        if (taken == null)
            taken = Make();
        var info = taken.Find<SceneObjectPoolInfo>();
        if (info == null)
            info = taken.Add<SceneObjectPoolInfo>();
        info.poolName = Name;
        if (lifetime > 0)
            info.lifetime = lifetime;

        taken.Transform.Position = position;
        taken.Active = true;
        return taken;
    }

    /// <summary>Takes an object, once. It may come from elsewhere, such as a level that places some itself.</summary>
    public void Remove(SceneObject obj)
    {
        if (idle.Contains(obj))
            return;

        if (idle.Count > maxCount)
        {
            obj.Destroy();
            return;
        }

        idle.Enqueue(obj);
        obj.Active = false;
    }

    public void Destroy() => idle.Clear();

    private SceneObject? TakeIdle()
    {
        while (idle.TryDequeue(out var next))
            if (next != null)
                return next;
        return null;
    }

    private SceneObject Make()
    {
        var made = Scene.Create(template, Parent);
        made.Active = false;
        return made;
    }
}

/// <summary>A pool whose objects come back after three seconds.</summary>
public sealed class CubePool : BaseSceneObjectPool
{
    public override SceneObject? Get(Vector3 position, float lifetime) => base.Get(position, 3);
}

/// <summary>Brings an object back to its pool at the end of its time.</summary>
public sealed class SceneObjectPoolInfo : Component
{
    /// <summary>In seconds; 0 is forever.</summary>
    public float lifetime;
    public string poolName = "";

    protected override void OnEnable()
    {
        if (lifetime > 0)
            StartRoutine(Return());
    }

    private IEnumerator<Wait> Return()
    {
        yield return Wait.Seconds(lifetime);
        SceneObjectPoolManager.Instance.RemoveSceneObject(poolName, Object);
    }
}
