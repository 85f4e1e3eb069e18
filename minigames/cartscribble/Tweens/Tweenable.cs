using Engine;

namespace CartScribble;

/// <summary>
/// Something of an object that is "in" or "out", and goes from one to the other by itself. Templates wire its calls to buttons,
/// pages and each other.
/// </summary>
public abstract class Tweenable : Component
{
    private Tween? tween;
    private bool state;

    public float timeIn = 1;
    public float timeOut = 1;

    // What they tell counts instead, if somebody sets them.
    public Func<float>? externalTimeIn;
    public Func<float>? externalTimeOut;

    /// <summary>Switches the object on when it begins to move.</summary>
    public bool activeWhenIn;
    public bool disactiveWhenOut;
    public bool destroyWhenOut;

    /// <summary>Goes out as soon as it is in.</summary>
    public bool triggerOutWhenInComplete;
    public Event onInComplete = new();
    public Event onOutComplete = new();

    /// <summary>Whether it is in, or on its way there.</summary>
    public bool State
    {
        get => state;
        set
        {
            if (state == value)
                return;

            if (activeWhenIn && (value || ShowsToGoOut))
                Object.Active = true;
            state = value;
            if (tween != null)
                tween.Kill();
            tween = Begin(value).For(this).OnComplete(value ? CompleteIn : CompleteOut);
        }
    }

    private protected virtual bool ShowsToGoOut => true;

    private protected float TimeTo(bool isIn) => isIn ? externalTimeIn?.Invoke() ?? timeIn : externalTimeOut?.Invoke() ?? timeOut;

    /// <summary>Comes in, all the way. If it is in already, nothing happens.</summary>
    public void In()
    {
        if (state)
            return;

        Apply(false);
        State = true;
    }

    public void Out()
    {
        if (!state)
            return;

        Apply(true);
        State = false;
    }

    /// <summary>Comes in again, though it may be in.</summary>
    public void ForceIn()
    {
        ForceSetState(false);
        In();
    }

    public void ForceOut()
    {
        ForceSetState(true);
        Out();
    }

    public void Switch()
    {
        if (state)
            Out();
        else
            In();
    }

    /// <summary>Is in or out at once.</summary>
    public void ForceSetState(bool isIn)
    {
        if (tween != null)
            tween.Kill();
        state = isIn;
        Apply(isIn);
    }

    private protected abstract void Apply(bool isIn);

    private protected abstract Tween Begin(bool isIn);

    private protected virtual void CompleteIn()
    {
        onInComplete.Raise();
        if (triggerOutWhenInComplete)
            Out();
    }

    private protected virtual void CompleteOut()
    {
        onOutComplete.Raise();
        if (destroyWhenOut)
            Object.Destroy();
        else if (disactiveWhenOut)
            Object.Active = false;
    }
}

/// <summary>Switches the object itself on or off, after a while.</summary>
public sealed class TweenActive : Tweenable
{
    protected override void OnCreate() => ForceSetState(Object.Active);

    private protected override void Apply(bool isIn) => Object.Active = isIn;

    private protected override Tween Begin(bool isIn) => Tweens.CallLater(TimeTo(isIn), Nothing);

    private protected override void CompleteIn()
    {
        Object.Active = true;
        base.CompleteIn();
    }

    private protected override void CompleteOut()
    {
        Object.Active = false;
        base.CompleteOut();
    }

    private static void Nothing()
    {
    }
}
