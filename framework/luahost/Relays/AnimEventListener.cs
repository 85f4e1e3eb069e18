using System.Globalization;
using System.Runtime.CompilerServices;
using Engine;

namespace War.Script;

/// <summary>
/// Calls scripts when a clip of its object's animator passes a time. Clips are shared, so each listener has events of its
/// own on them, with a key that tells whose they are.
/// </summary>
public sealed class AnimEventListener : Component
{
    /// <summary>Its number ends the keys of all events of this listener.</summary>
    public readonly object EMPTY_ARG = new();

    private readonly Dictionary<string, AnimEvent> events = [];

    /// <summary>The object's listener, which is added if need be.</summary>
    public static AnimEventListener? Get(SceneObject? go)
    {
        if (go == null)
            return null;

        return go.GetOrAdd<AnimEventListener>();
    }

    /// <param name="time">Seconds into the clip.</param>
    /// <returns>False if the animator has no such clip.</returns>
    public bool AddEvent(string animName, float time, Action callback)
    {
        var key = string.Create(CultureInfo.InvariantCulture, $"{animName}_{time}_{RuntimeHelpers.GetHashCode(EMPTY_ARG)}");
        if (events.TryGetValue(key, out var known))
        {
            known.AddListener(callback);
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
        events.Add(key, new AnimEvent(callback) { animName = animName, animEventname = key, Clip = clip, Call = passing });
        return true;
    }

    public void RemoveEvent(string animName) => Remove(passing => passing.animName == animName);

    public void RemoveEvent(string animName, float time) => Remove(passing => passing.animName == animName && passing.Call!.Time == time);

    /// <summary>Called by the clips.</summary>
    public void OnAnimEvent(AnimationEvent? animEvent)
    {
        if (animEvent?.Text is { } key && events.TryGetValue(key, out var passing))
            passing.Invoke();
    }

    public void Print()
    {
        foreach (var key in events.Keys)
            Log.Info("eventName:" + key);
    }

    protected override void OnDestroy() => Remove(static _ => true);

    private void Remove(Predicate<AnimEvent> isMeant)
    {
        foreach (var (key, passing) in events)
        {
            if (!isMeant(passing))
                continue;

            passing.RemoveAllListeners();
            passing.Clip!.Events.Remove(passing.Call!);
            events.Remove(key);
        }
    }

    /// <summary>Who wants to know when a clip passes a time.</summary>
    public sealed class AnimEvent(Action callback)
    {
        public string animName = "";
        public string animEventname = "";

        private Action? callbacks = callback;

        internal AnimationClip? Clip { get; init; }

        internal AnimationEvent? Call { get; init; }

        public void Invoke() => callbacks?.Invoke();

        public void AddListener(Action callback) => callbacks += callback;

        public void RemoveListener(Action callback) => callbacks -= callback;

        public void RemoveAllListeners() => callbacks = null;
    }
}
