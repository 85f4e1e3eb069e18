using System.Numerics;
using Engine;

namespace WheelScribble;

public enum Effect
{
    Ice,
    Magma,
    Burning,
    Water,
    EnterWater,
    Ground,
    Wall,
    Dash,
}

/// <summary>What flashes up where wheels touch something.</summary>
public sealed class EffControl : Component
{
    private const float Lifetime = 0.8f;

    private readonly List<CopyPool> pools = [];
    private readonly Queue<(float Ends, SceneObject Copy, CopyPool Pool)> shown = [];

    /// <summary>In the order of <see cref="Effect"/>.</summary>
    public List<SceneObject> Templates = [];

    public void Show(Effect effect, Vector3 place)
    {
        var pool = pools[(int)effect];
        shown.Enqueue((Time.Now + Lifetime, pool.Take(place, null, Object), pool));
    }

    protected override void OnCreate()
    {
        MyGameManager.Instance.effkongzhi = this;
        foreach (var template in Templates)
            pools.Add(new CopyPool(template, Object));
    }

    protected override void OnUpdate()
    {
        while (shown.TryPeek(out var first) && first.Ends <= Time.Now)
        {
            shown.Dequeue();
            first.Pool.Return(first.Copy);
        }
    }
}
