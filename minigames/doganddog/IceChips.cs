using System.Numerics;
using Engine;

namespace DogAndDog;

/// <summary>Lets chips fly, with a crack, wherever ice is cut.</summary>
public sealed class IceChips : Component
{
    private const float BetweenCracks = 1 / 6f;
    private const float Least = 1e-5f; // of the ice

    public ParticleSystem Chips = null!;

    private CutCollider2D ice = null!;
    private DragToStamp digger = null!;
    private float cleared;
    private float lastCrack;

    protected override void OnStart()
    {
        ice = Get<CutCollider2D>();
        digger = Scene.Get<DragToStamp>();
        cleared = ice.Cleared;
    }

    protected override void OnLateUpdate()
    {
        Chips.Emits = ice.Cleared > cleared + Least;
        cleared = ice.Cleared;
        if (!Chips.Emits)
            return;

        Chips.Transform.Position = new Vector3(digger.Place, 0);
        if (Time.Now - lastCrack < BetweenCracks)
            return;

        lastCrack = Time.Now;
        Chips.Object.Get<SoundSource>().Play();
    }
}
