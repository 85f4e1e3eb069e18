using Engine;
using War.Battle;

/// <summary>Plays the timelines of skills with one actor on a UI screen, away from any battle.</summary>
[Needs(typeof(Director))]
public sealed class UIAssistant : Component
{
    public BattleActorNode? node;
    public SoundSource? audioSource;

    private EventHandler? onEvent;
    private Routine? routine;

    public delegate void EventHandler(string name);

    public Director director { get; private set; } = null!;

    private SkillPlay Subject => new() { source = node, place = node != null ? node.Transform : null, root = Transform, audio = audioSource };

    // By these names, scripts bind single tracks. What each kind of track is bound to stands in one table.
    public static void BindingToAnimator(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding);

    public static void BindingAnimationSpeedTrack(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding);

    public static void BindingToNode(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding);

    public static void BindingAudioTrack(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding);

    public static void BindingFlashTrack(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding);

    public static void BindingParticleSpawnTrack(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding);

    public static void BindingParticleAttackTrack(TimelineOutput binding, UIAssistant assistant) => assistant.Bind(binding);

    /// <summary>Plays a timeline from its beginning. The handlers hear "PlayBegin" and, unless it is stopped, "PlayEnd".</summary>
    public void Play(Timeline timeline)
    {
        routine?.Stop();
        director.Timeline = timeline;
        BattleTracksBinding.Bind(director, timeline, Subject);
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
        BattleEvent.Raise(onEvent, static tell => tell("PlayBegin"));
        director.Play();
        while (director.IsPlaying)
            yield return Wait.Frame;
        BattleEvent.Raise(onEvent, static tell => tell("PlayEnd"));
    }

    private void Bind(TimelineOutput output) => BattleTracksBinding.Bind(director, output, Subject);
}
