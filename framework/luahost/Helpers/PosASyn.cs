using System.Numerics;
using Engine;

namespace War.Script;

/// <summary>Keeps parts of the UI over things in the world, as names over heads.</summary>
public sealed class PosASyn : Component
{
    private readonly List<Follower> followers = [];
    private int lastId;

    /// <summary>The first one.</summary>
    public static PosASyn? instance { get => Now.Instance; private set => Now.Instance = value; }

    public int SyncPosUI(Transform go, Camera goCam, Canvas? cv, UiRect tT) => SyncPosUI(go, goCam, cv, tT, Vector2.Zero);

    /// <returns>A number for <see cref="RemoveId"/>. It also ends by itself, with any of these objects.</returns>
    public int SyncPosUI(Transform go, Camera goCam, Canvas? cv, UiRect tT, Vector2 offset)
    {
        followers.Add(new Follower(++lastId, go, goCam, cv, tT, offset));
        return lastId;
    }

    public void RemoveId(int id) => followers.RemoveAll(follower => follower.Id == id);

    protected override void OnCreate()
    {
        if (instance != null)
            Log.Warning($"More than one PosAsyn:{Object.Name}:{instance.Object.Name}");
        else
            instance = this;
    }

    protected override void OnLateUpdate()
    {
        for (var i = followers.Count - 1; i >= 0; i--)
            if (!followers[i].Follow())
                followers.RemoveAt(i);
    }

    private sealed record Follower(int Id, Transform Thing, Camera Eye, Canvas? Canvas, UiRect Part, Vector2 Offset)
    {
        public bool Follow() => Utility.SyncPosUI(Thing, Eye, Canvas, Part, Offset);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public PosASyn? Instance; }
}
