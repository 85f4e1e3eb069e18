using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Extension;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;

/// <summary>Tells when a state of its object's animator has been played to the end, or left.</summary>
[Needs(typeof(Animator))]
public sealed class AnimatorHelper : Component
{
    /// <summary>The states that it watches.</summary>
    public List<string> stateNameList = [];

    /// <summary>Whether it tells of each round of a state that goes on.</summary>
    public bool m_isCheckDoneLoop;

    private Animator animator = null!;
    private StateInfo last;

    /// <summary>Gets the name of the state.</summary>
    public Action<string>? DoneCall { get; set; }

    /// <summary>Gets the name of the state, and what a clip tells.</summary>
    public Action<string, string>? EventCall { get; set; }

    public string GetCurrentAniName => animator.GetState().Name;

    public void Play(string stateName, int layer = 0, float time = 0)
    {
        if (!stateNameList.Contains(stateName))
            return;

        animator.Play(stateName, layer, time);
        last = new StateInfo(stateName, 0, 0, false);
    }

    public void ForceCrossFade(string stateName, float transitionDuration, int layer = 0, float? time = null)
    {
        if (!stateNameList.Contains(stateName))
            return;

        animator.ForceCrossFade(stateName, transitionDuration, layer, time);
        last = new StateInfo(stateName, 0, 0, false);
    }

    /// <summary>Shows at once what has been changed.</summary>
    public void ForceUpdateOnce() => animator.Advance(0);

    public void SetBool(string name, bool value) => animator.SetBool(name, value);

    /// <summary>May be called by a clip.</summary>
    public void OnTriggerEvent(string eventParameter) => EventCall?.Invoke(GetCurrentAniName, eventParameter);

    protected override void OnCreate() => animator = Get<Animator>();

    protected override void OnUpdate()
    {
        if (animator.GetNextState() is { } next && next.Is(last.Name))
            return; // it is on its way

        var (before, now) = (last, animator.GetState());
        last = now;
        var isOver = !now.Is(before.Name)
            || (now.Time < before.Time && before.Time > 0.5f) // it has begun again
            || (MathF.Floor(now.Time) > MathF.Floor(before.Time) && (m_isCheckDoneLoop || before.Time < 1));
        if (isOver && stateNameList.Contains(before.Name))
            DoneCall?.Invoke(before.Name);
    }
}

/// <summary>Plays one state forwards or backwards, by the animator's number "speed".</summary>
[Needs(typeof(Animator))]
public sealed class SingleInAnimator : Component
{
    private Animator animator = null!;
    private string? playing;
    private bool isReversed;

    public Action? DoneCall { get; set; }

    /// <summary>Adds somebody who is told as well, each once.</summary>
    public void AddDoneCall(Action call)
    {
        RemoveDoneCall(call);
        DoneCall += call;
    }

    public void RemoveDoneCall(Action call) => DoneCall -= call;

    public void Play(string aniName, bool isReverse = false)
    {
        (playing, isReversed) = (aniName, isReverse);
        animator.SetFloat("speed", isReverse ? -1 : 1);
        var state = animator.GetState();
        animator.Play(aniName, 0, state.Is(aniName) ? Math.Clamp(state.Time, 0, 1) : isReverse ? 1 : 0);
    }

    /// <summary>Shows how it ends, at once.</summary>
    public void PlayToEnd(string aniName)
    {
        playing = null;
        animator.Play(aniName, 0, animator.GetFloat("speed") > 0 ? 1 : 0);
    }

    protected override void OnCreate() => animator = Get<Animator>();

    protected override void OnUpdate()
    {
        if (playing == null)
            return;

        var state = animator.GetState();
        if (state.Is(playing) && (isReversed ? state.Time > 0 : state.Time < 1))
            return;

        playing = null;
        DoneCall?.Invoke();
    }
}
