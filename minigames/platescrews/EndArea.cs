using Engine;

namespace PlateScrews;

/// <summary>Lies below the board, and tells which plates have fallen into it.</summary>
public sealed class EndArea : Component
{
    public Collider2D collider = null!;

    public event Action<Plate>? OnTrigger;

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        Log.Info($"OnTriggerEnter2D, collision = {other.Object.Name}, base = {Object.Name}");
        var plate = other.Object.Find<Plate>();
        if (plate != null)
            OnTrigger?.Invoke(plate);
    }
}
