using Engine;

namespace PlateScrews;

/// <summary>A key that lies on the board until something touches it.</summary>
public sealed class Key : Component
{
    public Collider2D Collider = null!;
    public int ID;

    public event Action<Key>? OnTrigger;

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (!Collider.Enabled)
            return; // two have touched it at once

        Log.Info($"OnTriggerEnter2D, collision = {other.Object.Name}, base = {Object.Name}");
        Collider.Enabled = false;
        OnTrigger?.Invoke(this);
    }
}
