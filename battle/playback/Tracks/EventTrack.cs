using Engine;

namespace War.Battle;

/// <summary>Tells the battle when a hit lands, somebody dies or returns, and the next one may begin.</summary>
public sealed class EventTrack : HitTrack
{
    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is EventBehaviour happening)
            happening.bindEvent = play.episode;
    }
}

public sealed class EventClip : SkillClip<EventBehaviour>;

/// <summary>Happens once in each play: when its time comes or, if the play ends before, at its end.</summary>
public sealed class EventBehaviour : ClipBehaviour, iEditClip
{
    /// <summary>One of those that <see cref="BattlePlayer.internalHandlers"/> knows, as "OnHit".</summary>
    public string eventName = "";

    /// <summary>The number of the hit, or a text for scripts.</summary>
    public string param = "";

    private bool excuted;

    public Episode? bindEvent { get; set; }

    public string configId
    {
        get => eventName;
        set => eventName = value;
    }

    public override void OnStart(in ClipFrame frame) => ExeEvent();

    public override void OnGraphStop() => ExeEvent();

    private void ExeEvent()
    {
        if (excuted)
            return;

        excuted = true;
        if (bindEvent != null && bindEvent.player != null)
            bindEvent.player.OnEventEpisode(eventName, param, bindEvent);
    }
}
