using Engine;
using War.Battle;

/// <summary>Plays the timelines of skills with one actor on a UI screen, away from any battle.</summary>
[Needs(typeof(Director))]
public sealed class UIAssistant : Component
{
    public BattleActorNode? node;
    public SoundSource? audioSource;

    private static readonly IReadOnlyDictionary<Type, BindingHandler> bindings = new Dictionary<Type, BindingHandler>
    {
        [typeof(AnimationTrack)] = BindingToAnimator,
        [typeof(AnimationSpeedTrack)] = BindingAnimationSpeedTrack,
        [typeof(AnimationTriggerTrack)] = BindingToAnimator,
        [typeof(AudioTrack)] = BindingAudioTrack,
        [typeof(CardDissolveTrack)] = BindingToNode,
        [typeof(FlashTrack)] = BindingFlashTrack,
        [typeof(GraynessTrack)] = BindingToNode,
        [typeof(JumpoutTrack)] = BindingToNode,
        [typeof(ParticleSpawnTrack)] = BindingParticleSpawnTrack,
        [typeof(ParticleAttackTrack)] = BindingParticleAttackTrack,
        [typeof(ShrinkTrack)] = BindingToNode,
        [typeof(SpriteColorTrack)] = BindingToNode,
        [typeof(TransformAnimationTrack)] = BindingToNode,
    };

    private EventHandler? onEvent;
    private Routine? routine;

    public delegate void EventHandler(string name);

    public delegate void BindingHandler(TimelineOutput binding, UIAssistant assistant);

    public Director director { get; private set; } = null!;

    public static void BindingToAnimator(TimelineOutput binding, UIAssistant assistant) =>
        assistant.Bind(binding, assistant.node != null && assistant.node.card != null ? assistant.node.card.animator : null);

    public static void BindingAnimationSpeedTrack(TimelineOutput binding, UIAssistant assistant) => BindingToAnimator(binding, assistant);

    public static void BindingToNode(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding, assistant.node);

    public static void BindingAudioTrack(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding, assistant.audioSource);

    public static void BindingFlashTrack(TimelineOutput binding, UIAssistant assistant)
    {
        var track = (FlashTrack)binding.Source!;
        var flashes = track.bindingStamp is TrackBindingStamp.Binding_Src or TrackBindingStamp.Binding_SrcArea && assistant.node != null;
        track.SetNodes(flashes ? [assistant.node!] : []); // a battle may have left its own
        if (flashes)
            BindingToNode(binding, assistant);
    }

    public static void BindingParticleSpawnTrack(TimelineOutput binding, UIAssistant assistant)
    {
        var track = (ParticleSpawnTrack)binding.Source!;
        track.parents = [];
        if (track.bindingStamp is TrackBindingStamp.Binding_Default or TrackBindingStamp.Binding_Src)
            assistant.Bind(binding, assistant.node != null ? assistant.node.Transform : null);
    }

    public static void BindingParticleAttackTrack(TimelineOutput binding, UIAssistant assistant)
    {
        var track = (ParticleAttackTrack)binding.Source!;
        (track.source, track.dest) = (assistant.node, null);
        assistant.Bind(binding, assistant.director.Transform);
    }

    /// <summary>Plays a timeline from its beginning. The handlers hear "PlayBegin" and, unless it is stopped, "PlayEnd".</summary>
    public void Play(Timeline timeline)
    {
        routine?.Stop();
        director.Timeline = timeline;
        foreach (var output in timeline.Outputs)
            if (output.Source != null && bindings.TryGetValue(output.Source.GetType(), out var bind))
                bind(output, this);
        routine = StartRoutine(PlayWork());
    }

    public void Stop()
    {
        routine?.Stop();
        routine = null;
        if (!director.IsPlaying)
            return;

        director.Stop();
        director.Timeline = null;
    }

    public bool IsPlaying() => director.IsPlaying;

    public void RegisterHandler(EventHandler handler) => onEvent += handler;

    protected override void OnCreate() => director = Get<Director>();

    protected override void OnDestroy() => onEvent = null;

    private IEnumerator<Wait> PlayWork()
    {
        onEvent?.Invoke("PlayBegin");
        director.Play();
        while (director.IsPlaying)
            yield return Wait.Frame;
        onEvent?.Invoke("PlayEnd");
    }

    private void Bind(TimelineOutput binding, EngineObject? target) => director.SetBinding(binding.Source!, target);
}
