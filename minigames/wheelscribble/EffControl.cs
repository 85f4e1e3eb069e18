using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>What flashes up where wheels touch something.</summary>
public sealed class EffControl : Component
{
    private const float Lifetime = 0.8f;

    private readonly Dictionary<SceneObject, CopyPool> pools = [];
    private readonly Queue<(float Ends, SceneObject Copy, CopyPool Pool)> shown = [];

    public SceneObject iceeff = null!;
    public SceneObject magmaeff = null!;

    /// <summary>Fire takes a part of the wheels.</summary>
    public SceneObject magmaeffbomb = null!;
    public SceneObject watereff = null!;

    /// <summary>Somebody jumps into the water.</summary>
    public SceneObject gowatereff = null!;
    public SceneObject groundeff = null!;
    public SceneObject wall1eff = null!;
    public SceneObject wall2eff = null!;
    public SceneObject wall3eff = null!;

    public void Show(SceneObject effect, Vector3 place)
    {
        if (!pools.TryGetValue(effect, out var pool))
            pools.Add(effect, pool = new CopyPool(effect, Object));
        shown.Enqueue((Time.Now + Lifetime, pool.Take(place, null, Object), pool));
    }

    /// <returns>One of three, so that climbing isn't dull.</returns>
    public SceneObject GetWallEff() => Chance.Range(0, 3) switch { 0 => wall1eff, 1 => wall2eff, _ => wall3eff };

    protected override void OnCreate() => MyGameManager.Instance.effkongzhi = this;

    protected override void OnUpdate()
    {
        while (shown.TryPeek(out var first) && first.Ends <= Time.Now)
        {
            shown.Dequeue();
            first.Pool.Return(first.Copy);
        }
    }
}
