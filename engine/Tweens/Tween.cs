namespace Engine;

/// <summary>What a tween does when it starts over.</summary>
public enum Loop
{
    /// <summary>Jumps back to its start.</summary>
    Restart,

    /// <summary>Goes the same way back, then forth again.</summary>
    BackAndForth,

    /// <summary>Goes on from where it has come to.</summary>
    Add,
}

/// <summary>
/// Something that changes by itself over time. Made by the methods of <see cref="Tweens"/>, and set up in the same line:
/// <c>transform.MoveTo(point, 0.5f).Ease(Ease.OutBack).OnComplete(Land)</c>. It starts in the same frame, and ends when
/// its time is over, when it is killed, or quietly when its target is destroyed.
/// </summary>
public abstract class Tween
{
    private protected const double Tolerance = 1e-5; // sums of frames miss round times by a hair

    private const int MostLoopsAtOnce = 1000; // of one that takes no time

    private readonly int bornFrame = Time.Frame;
    private Ease ease = Engine.Ease.OutQuad;
    private Curve? curve;
    private float delay;
    private int loops = 1;
    private Loop loopKind;
    private double time; // since its start, the delay included
    private int loop;
    private bool hasBegun;
    private bool isKilled;
    private bool isLeft; // its target is back in a pool
    private Action? started;
    private Action? stepped;
    private Action? completed;
    private Action? killed;
    private Sequence? whole;

    private protected Tween(object? target, float duration)
    {
        Target = target;
        Given = Duration = duration;
        Tweens.Add(this);
    }

    /// <summary>Whose tween it is. It ends when that is destroyed.</summary>
    public object? Target { get; private set; }

    /// <summary>Completed, killed or failed.</summary>
    public bool IsDone { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>The seconds of one loop. A tween by speed knows them once it has started.</summary>
    public float Duration { get; private protected set; }

    internal object? Key { get; private set; }

    internal bool UsesRealTime { get; private set; }

    internal bool IsFixed { get; private set; }

    /// <summary>The functions that it calls.</summary>
    internal virtual IEnumerable<Delegate?> Calls => [started, stepped, completed, killed, Reached];

    internal virtual bool IsOrphaned => isLeft || (Target is EngineObject owner && owner.IsDestroyed);

    internal bool IsEndless => loops < 0;

    /// <summary>Whether a sequence moves it.</summary>
    internal bool IsPart => whole != null;

    /// <summary>Done, or given up together with its sequence.</summary>
    internal bool IsOver => IsDone || (whole != null && whole.IsOver);

    /// <summary>Its whole length, with delay and loops.</summary>
    internal double Length => IsEndless ? double.PositiveInfinity : delay + ((double)Duration * loops);

    /// <summary>The seconds, or the speed, that it was made with.</summary>
    private protected float Given { get; }

    private protected bool IsRelative { get; private set; }

    private protected bool IsBySpeed { get; private set; }

    private protected bool IsBlended { get; private set; }

    private protected bool Adds => loopKind == Loop.Add;

    private protected Action<int>? Reached { get; private set; }

    /// <summary>How it spreads over its time; <see cref="Engine.Ease.OutQuad"/> unless told, for sequences linear.</summary>
    public Tween Ease(Ease ease)
    {
        (this.ease, curve) = (ease, null);
        return this;
    }

    /// <summary>As above, by a curve from (0, 0) to (1, 1).</summary>
    public Tween Ease(Curve curve)
    {
        this.curve = curve;
        return this;
    }

    /// <summary>Waits before it starts.</summary>
    public Tween Delay(float seconds)
    {
        delay = seconds;
        return this;
    }

    /// <param name="count">How often it runs in all; -1 for ever.</param>
    public Tween Loops(int count, Loop kind = Loop.Restart)
    {
        (loops, loopKind) = (count == 0 ? 1 : count, kind);
        return this;
    }

    /// <summary>Takes the given value as a way to go from the start, not as the end.</summary>
    public Tween Relative()
    {
        IsRelative = true;
        return this;
    }

    /// <summary>
    /// Takes the given seconds as units (or degrees) a second. In a sequence, the way is measured from where the target is
    /// when the tween is added.
    /// </summary>
    public Tween BySpeed()
    {
        IsBySpeed = true;
        return this;
    }

    /// <summary>Only adds its changes, so that several tweens, or other code, can move the same thing.</summary>
    public Tween Blended()
    {
        IsBlended = true;
        return this;
    }

    /// <summary>Runs on though <see cref="Time.Scale"/> slows or stops the game.</summary>
    public Tween InRealTime()
    {
        UsesRealTime = true;
        return this;
    }

    /// <summary>Moves in the steps of physics, not in frames.</summary>
    public Tween InFixedStep()
    {
        IsFixed = true;
        return this;
    }

    /// <summary>A name or number by which <see cref="Tweens.Kill"/> finds it.</summary>
    public Tween Id(object id)
    {
        Key = id;
        return this;
    }

    /// <summary>Binds it to an object, so that it ends with it. <see cref="Tweens.Kill"/> finds it by that then, and no longer by what it moves.</summary>
    public Tween For(object target)
    {
        Target = target;
        return this;
    }

    /// <summary>Once, when its delay is over.</summary>
    public Tween OnStart(Action callback)
    {
        started += callback;
        return this;
    }

    /// <summary>After each change.</summary>
    public Tween OnStep(Action callback)
    {
        stepped += callback;
        return this;
    }

    /// <summary>On reaching a point of a path, with its number from 0.</summary>
    public Tween OnWaypoint(Action<int> callback)
    {
        Reached += callback;
        return this;
    }

    /// <summary>When all its loops are over.</summary>
    public Tween OnComplete(Action callback)
    {
        completed += callback;
        return this;
    }

    /// <summary>When it is killed before its end.</summary>
    public Tween OnKill(Action callback)
    {
        killed += callback;
        return this;
    }

    public void Pause() => IsPaused = true;

    public void Resume() => IsPaused = false;

    /// <summary>Ends it where it is.</summary>
    public void Kill()
    {
        if (IsDone)
            return;

        IsDone = isKilled = true;
        killed?.Invoke();
    }

    /// <summary>Jumps to the end; one without end stops at the end of its present loop.</summary>
    public void Complete()
    {
        if (IsOrphaned)
            Drop();
        if (IsDone)
            return;

        if (IsEndless)
            loops = loop + 1;
        if (!hasBegun)
            Start();
        GoTo(Length);
    }

    /// <summary>Goes on by a frame or a step of physics.</summary>
    internal void Run()
    {
        var step = UsesRealTime && !IsFixed ? Time.RealStep : Time.Step;
        GoTo(time + (Time.Frame == bornFrame ? 0 : step));
    }

    /// <summary>Ends it without a word.</summary>
    internal void Drop() => IsDone = true;

    /// <summary>To be told when it won't run again. Scripts that keep it are kept by what they have given it, and neither would ever go.</summary>
    internal virtual void Forget() => (Target, Key, started, stepped, completed, killed, Reached) = (null, null, null, null, null, null, null);

    /// <summary>An object goes back into its pool. For a tween of it, or of something below it, that is as if it were destroyed.</summary>
    internal virtual void Leave(SceneObject copy) =>
        isLeft |= copy.IsAtOrAbove(Target is Component component ? component.Object : Target as SceneObject);

    /// <summary>Makes it a part of a sequence, which moves it from now on.</summary>
    internal void BecomePart(Sequence sequence)
    {
        if (IsEndless)
            throw new InvalidOperationException("A tween without end can't be part of a sequence. Give it a number of loops, or loop the sequence.");

        whole = sequence;
        if (!IsBySpeed)
            return;

        Begin(); // measures the way from here, since the sequence has to know how long it takes
        IsBySpeed = false;
    }

    /// <summary>Goes to a time since its start.</summary>
    /// <param name="back">Whether a sequence goes back to there.</param>
    internal void GoTo(double to, bool back = false)
    {
        time = to;
        var played = Math.Max(to - delay, 0);
        if (to < delay && !hasBegun)
            return;

        if (!hasBegun)
            Start();
        if (isKilled)
            return;

        var isShort = Duration < Tolerance;
        if (isShort)
            loops = IsEndless ? 1 : Math.Min(loops, MostLoopsAtOnce);

        var last = IsEndless ? int.MaxValue : loops - 1;
        var goal = isShort ? last : (int)Math.Min((played + Tolerance) / Duration, last);
        for (; loop < goal && !IsDone; loop++)
        {
            Show(1);
            if (loopKind != Loop.BackAndForth)
                Rewind();
        }

        for (; loop > goal; loop--)
            Show(0);

        var isOver = time >= Length - Tolerance;
        Show(isOver || isShort ? 1 : (float)Math.Clamp((played / Duration) - loop, 0, 1));
        if (back)
            IsDone = isKilled; // else it will run again
        if (back || IsDone)
            return;

        stepped?.Invoke();
        if (!isOver || IsDone)
            return;

        IsDone = true;
        completed?.Invoke();
    }

    /// <summary>Makes it ready to run again within a sequence.</summary>
    /// <param name="anew">Whether it shall start from the values then found.</param>
    internal void Renew(bool anew)
    {
        if (isKilled)
            return;

        if (hasBegun && !anew)
        {
            loop = 0;
            Show(0);
        }

        Rewind();
        (time, loop, IsDone) = (0, 0, false);
        hasBegun &= !anew;
    }

    /// <summary>The seconds that a way takes by speed: none if there is no way, however slow it is.</summary>
    private protected float TimeFor(float way) => way == 0 ? 0 : way / Given;

    /// <summary>Notes the values from which it starts.</summary>
    private protected virtual void Begin()
    {
    }

    /// <param name="part">How much of the way is done: 0 is the start, 1 the end; some eases leave that range.</param>
    /// <param name="added">How often the whole way has been gone before.</param>
    private protected abstract void Place(float part, int added);

    /// <summary>Before another loop.</summary>
    private protected virtual void Rewind()
    {
    }

    private void Start()
    {
        hasBegun = true;
        Begin();
        started?.Invoke();
    }

    private void Show(float part)
    {
        if (loopKind == Loop.BackAndForth && loop % 2 == 1)
            part = 1 - part;
        part = curve != null ? curve.At(part) : Easing.At(ease, part);
        Place(part, Adds ? loop : 0);
    }
}
