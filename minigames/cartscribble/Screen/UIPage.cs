using Engine;

namespace CartScribble;

/// <summary>A page of the screen. What comes and goes with it is wired in the template.</summary>
public sealed class UIPage : Component
{
    private bool state;

    /// <summary>Tells <see cref="onIn"/> as soon as it is there.</summary>
    public bool triggerInOnStart;
    public bool activeWhenIn;
    public bool disactiveWhenOut;

    /// <summary>How long it still has after it went out.</summary>
    public float delayDisactive = 1;
    public float delayIn;
    public float delayOut;
    public Event onIn = new();
    public Event onOut = new();

    public bool State
    {
        get => state;
        set
        {
            state = value;
            if (value)
                In();
            else
                Out();
        }
    }

    public void In()
    {
        if (activeWhenIn)
            Object.Active = true;
        StopRoutines();
        StartRoutine(ComeIn());
    }

    public void Out()
    {
        StopRoutines();
        StartRoutine(GoOut());
    }

    protected override void OnStart()
    {
        if (triggerInOnStart)
            onIn.Raise();
    }

    private IEnumerator<Wait> ComeIn()
    {
        yield return Wait.Seconds(delayIn);
        state = true;
        onIn.Raise();
    }

    private IEnumerator<Wait> GoOut()
    {
        yield return Wait.Seconds(delayOut);
        state = false;
        onOut.Raise();
        if (!disactiveWhenOut)
            yield break;

        yield return Wait.Seconds(delayDisactive);
        Object.Active = false;
    }
}
