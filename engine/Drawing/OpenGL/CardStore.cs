using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// What the graphics card has of the engine's objects. It keeps none of them alive: code seldom destroys the pictures and meshes
/// that it has made, and when nobody knows them any more, they go from the card, too.
/// </summary>
/// <param name="free">Takes it from the card.</param>
internal sealed class CardStore<TObject, TStored>(Action<TStored> free) where TObject : EngineObject
{
    private readonly Dictionary<int, (WeakReference<TObject> Owner, TStored Stored)> all = []; // by their numbers

    public TStored this[TObject owner]
    {
        set => all[owner.InstanceId] = (all.TryGetValue(owner.InstanceId, out var known) ? known.Owner : new WeakReference<TObject>(owner), value);
    }

    public bool TryGet(TObject owner, [MaybeNullWhen(false)] out TStored stored)
    {
        var isThere = all.TryGetValue(owner.InstanceId, out var found);
        stored = found.Stored;
        return isThere;
    }

    /// <summary>To be called once a picture.</summary>
    public void FreeUnowned()
    {
        foreach (var (number, (owner, stored)) in all)
        {
            if (owner.TryGetTarget(out var living) && !living.IsDestroyed)
                continue;

            free(stored);
            all.Remove(number);
        }
    }
}
