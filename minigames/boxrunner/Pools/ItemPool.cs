using System.Numerics;
using Engine;
using Pirell.Comp;
using Pirell.Pool;

namespace BoxRunner;

/// <summary>Hands out copies of its templates, and takes them all back at once.</summary>
public abstract class ItemPool<T> : BaseBehavior where T : Pooled_BehaviorUnit
{
    public List<SceneObject> itemTemplate = [];

    /// <summary>Those that are out.</summary>
    public List<T> itemList0 { get; } = [];

    public virtual void RestoreAll()
    {
        foreach (var item in itemList0)
            if (item != null)
                item.restore();
        itemList0.Clear();
    }

    protected T Take(int id, SceneObject? target, Vector3 place)
    {
        var pool = Singletons.Get<Pool_Comp>("Pool_" + itemTemplate[id].Name)!;
        if (pool.Object.Parent != Object)
            pool.Object.SetParent(Object, keepWorldPose: false);
        pool.getList<T>().setTemplate(itemTemplate[id]);
        var item = pool.takeUnit<T>()!;
        if (target != null)
            item.Object.SetParent(target, keepWorldPose: false);
        item.Transform.LocalScale = Vector3.One;
        item.Transform.LocalRotation = Quaternion.Identity;
        item.Transform.LocalPosition = place;
        itemList0.Add(item);
        return item;
    }
}
