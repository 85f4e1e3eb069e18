using System.Globalization;
using Engine;

namespace War.Script;

/// <summary>
/// Calls scripts when a clip of its object's animator passes a time. Clips are shared, so each listener has events of its
/// own on them, with a key that tells whose they are.
/// </summary>
public sealed class AnimEventListener : Component
{
    private readonly Dictionary<string, Entry> entries = [];

    /// <summary>The object's listener, which is added if need be.</summary>
    public static AnimEventListener? Get(SceneObject? go)
    {
        if (go == null)
            return null;

        var listener = go.Find<AnimEventListener>();
        return listener != null ? listener : go.Add<AnimEventListener>();
    }

    /// <param name="time">Seconds into the clip.</param>
    /// <returns>False if the animator has no such clip.</returns>
    public bool AddEvent(string animName, float time, Action callback)
    {
        var key = string.Create(CultureInfo.InvariantCulture, $"{animName}_{time}_{InstanceId}");
        if (entries.TryGetValue(key, out var known))
        {
            known.Callbacks += callback;
            return true;
        }

        var clip = Get<Animator>().Controller!.FindClip(animName);
        if (clip == null)
        {
            Log.Warning($"not found animation clip #{animName}# on SceneObject #{Object.Name}#");
            return false;
        }

        var passing = new AnimationEvent { Time = time, Method = nameof(OnAnimEvent), Text = key };
        clip.Events.Add(passing);
        entries.Add(key, new Entry(clip, passing) { Callbacks = callback });
        return true;
    }

    public void RemoveEvent(string animName) => Remove(entry => entry.Clip.Name == animName);

    public void RemoveEvent(string animName, float time) => Remove(entry => entry.Clip.Name == animName && entry.Event.Time == time);

    /// <summary>Called by the clips.</summary>
    public void OnAnimEvent(AnimationEvent? animEvent)
    {
        if (animEvent != null && entries.TryGetValue(animEvent.Text, out var entry))
            entry.Callbacks();
    }

    public void Print()
    {
        foreach (var key in entries.Keys)
            Log.Info("eventName:" + key);
    }

    protected override void OnDestroy() => Remove(static _ => true);

    private void Remove(Predicate<Entry> isMeant)
    {
        foreach (var (key, entry) in entries)
        {
            if (!isMeant(entry))
                continue;

            entry.Clip.Events.Remove(entry.Event);
            entries.Remove(key);
        }
    }

    private sealed record Entry(AnimationClip Clip, AnimationEvent Event)
    {
        public required Action Callbacks { get; set; }
    }
}
