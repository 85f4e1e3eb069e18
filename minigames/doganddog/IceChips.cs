using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace DogAndDog;

/// <summary>Lets chips fly, with a crack, wherever ice is cut.</summary>
public sealed class IceChips : Component
{
    private const float Least = 1e-5f; // of the ice

    public ParticleSystem Chips = null!;

    private readonly Cooldown cracks = new();
    private CutCollider2D ice = null!;
    private DragToStamp digger = null!;
    private float cleared;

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
        if (cracks.TryStart(1 / 6f))
            Chips.Object.Get<SoundSource>().Play();
    }
}
