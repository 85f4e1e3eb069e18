using System.Numerics;
using Engine;

namespace WexoShadowTrick;

/// <summary>A shadow that has been found out: it opens an eye, blinks, and hops off the cloth.</summary>
[Needs(typeof(SpriteRenderer))]
public sealed class Farewell : Component
{
    private const string Puff = "puff";
    private const float HopTime = 0.4f;
    private const float HopWidth = 1;
    private const float HopHeight = 0.8f;
    private const int Hops = 6;
    private const int Lead = 2; // hops, before the cat sees that it leaves

    public StageCat cat = null!;

    /// <summary>How far below its middle the shadow touches the ground.</summary>
    public float Feet = 2;

    public void Begin(SceneObject shadow, Sprite picture, bool toTheRight)
    {
        Get<SpriteRenderer>().Sprite = picture;
        StartRoutine(Play(shadow, toTheRight ? 1 : -1));
    }

    private IEnumerator<Wait> Play(SceneObject shadow, float side)
    {
        // Without the picture's eye, the shadow itself is seen.
        var seen = Get<SpriteRenderer>();
        foreach (var (time, isOpen) in ((float, bool)[])[(0.35f, true), (0.1f, false), (0.25f, true), (0.1f, false), (0.2f, true)])
        {
            seen.Enabled = isOpen;
            shadow.Active = !isOpen;
            yield return Wait.Seconds(time);
        }

        for (var hop = 0; hop < Hops; hop++)
        {
            if (hop == Lead)
                cat.Chase(side);
            var start = Transform.LocalPosition;
            Leave(start);
            yield return Wait.For(Tweens.Number(0, 1, HopTime, part => Hop(start, side, part)).Ease(Ease.Linear).For(this));
        }
    }

    private void Hop(Vector3 start, float side, float part)
    {
        var height = 4 * part * (1 - part);
        Transform.LocalPosition = start + new Vector3(side * HopWidth * part, HopHeight * height, 0);
        var size = MathF.Abs(Transform.LocalScale.Z);
        var stretch = 0.92f + (0.16f * height);
        Transform.LocalScale = new Vector3(size / stretch, size * stretch, size);
    }

    private void Leave(Vector3 place)
    {
        var pools = ObjectPoolManager.Instance;
        var puff = pools.Spawn(Puff);
        puff.Transform.Position = Transform.Object.Parent!.Transform.PointToWorld(place - new Vector3(0, Feet, 0));
        puff.NewDelay(0.6f, () => pools.DeSpawn(Puff, puff), dontTriggerAfterGameOver: false);
    }
}
