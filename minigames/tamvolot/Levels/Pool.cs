using Engine;

namespace TamvoLot;

/// <summary>Objects made from one template, which wait switched off until they are needed.</summary>
public sealed class Pool
{
    private readonly SceneObject template;
    private readonly SceneObject holder;
    private readonly List<SceneObject> objects = [];

    public Pool(string name, SceneObject template, int count, SceneObject parent)
    {
        this.template = template;
        holder = Scene.Create(name, parent);
        for (var i = 0; i < count; i++)
            Make().Active = false;
    }

    /// <summary>An object that was free, switched on.</summary>
    public SceneObject Get()
    {
        var free = objects.Find(static member => !member.Active);
        if (free == null)
            return Make();

        free.Active = true;
        return free;
    }

    public void ReturnAll()
    {
        foreach (var member in objects)
            member.Active = false;
    }

    public void Delete()
    {
        if (holder != null)
            holder.DestroyNow();
    }

    private SceneObject Make()
    {
        var made = Scene.Create(template, holder);
        objects.Add(made);
        return made;
    }
}
