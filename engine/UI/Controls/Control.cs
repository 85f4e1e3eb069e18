using System.Numerics;

namespace Engine;

public enum ControlState
{
    Normal,

    /// <summary>The mouse is over it.</summary>
    Highlighted,
    Pressed,

    /// <summary>It gets the keys.</summary>
    Selected,
    Disabled,
}

/// <summary>How a control shows its state on its target.</summary>
public enum Transition
{
    Color,
    Sprite,
    None,
}

/// <summary>The tints that show a control's state.</summary>
public sealed class StateColors
{
    public Color Normal = Color.White;
    public Color Highlighted = new(0.96f, 0.96f, 0.96f);
    public Color Pressed = new(0.78f, 0.78f, 0.78f);
    public Color Selected = new(0.96f, 0.96f, 0.96f);
    public Color Disabled = new(0.78f, 0.78f, 0.78f, 0.5f);
    public float FadeDuration = 0.1f;

    public Color Of(ControlState state) => state switch
    {
        ControlState.Highlighted => Highlighted,
        ControlState.Pressed => Pressed,
        ControlState.Selected => Selected,
        ControlState.Disabled => Disabled,
        _ => Normal,
    };
}

/// <summary>The sprites that replace the target's own in some states.</summary>
public sealed class StateSprites
{
    public Sprite? Highlighted;
    public Sprite? Pressed;
    public Sprite? Selected;
    public Sprite? Disabled;

    public Sprite? Of(ControlState state) => state switch
    {
        ControlState.Highlighted => Highlighted,
        ControlState.Pressed => Pressed,
        ControlState.Selected => Selected,
        ControlState.Disabled => Disabled,
        _ => null,
    };
}

/// <summary>
/// What the player can use: it shows whether it is pressed, selected or switched off. Base of all controls; a subclass that
/// overrides a handler calls the base's unless it wants to look unmoved.
/// </summary>
[Needs(typeof(UiRect))]
public class Control : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect, IMove
{
    private static readonly List<Control> all = [];

    private bool isUnderPointer;
    private bool isDown;

    [Stored] // so that the copy of a pressed button comes up again
    private bool isSunk;

    /// <summary>What shows the state; if none is set, the graphic on the same object.</summary>
    public Graphic? Target;

    public Transition Transition;
    public StateColors Colors = new();
    public StateSprites Sprites = new();

    /// <summary>What sinks with the face of a pressed button: its label, its icon.</summary>
    public List<UiRect> Sinking = [];

    public float SinkDepth = 8;

    /// <summary>Whether the arrow keys lead to it and away from it.</summary>
    public bool Navigation = true;

    /// <summary>The control's own switch; canvas groups around it have a say too.</summary>
    [Stored]
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            Refresh(instant: false);
        }
    } = true;

    /// <summary>Whether it can be used now.</summary>
    public bool IsInteractable => IsRunning && Interactable && CanvasGroup.AllowsControls(Object);

    public ControlState State =>
        !IsInteractable ? ControlState.Disabled
        : isDown && isUnderPointer ? ControlState.Pressed
        : Pointers.Selected == Object ? ControlState.Selected
        : isUnderPointer ? ControlState.Highlighted
        : ControlState.Normal;

    protected UiRect UiRect => (UiRect)Transform;

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        isUnderPointer = true;
        Refresh(instant: false);
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        isUnderPointer = false;
        Refresh(instant: false);
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        isDown = true;
        Refresh(instant: false);
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        isDown = false;
        Refresh(instant: false);
    }

    public virtual void OnSelect(PointerEvent pointer) => Refresh(instant: false);

    public virtual void OnDeselect(PointerEvent pointer) => Refresh(instant: false);

    /// <summary>Selects the next control in that direction.</summary>
    public virtual void OnMove(PointerEvent pointer)
    {
        var next = FindNext(pointer.Move);
        if (next != null)
            Pointers.Select(next.Object);
    }

    /// <summary>The nearest control in a direction that the player could touch.</summary>
    public Control? FindNext(Vector2 direction)
    {
        Control? best = null;
        var shortest = float.PositiveInfinity;
        var start = UiRect.ScreenCenter;
        foreach (var other in all)
        {
            if (other == this || !Navigation || !other.Navigation || !other.IsInteractable)
                continue;

            // What lies far off the line has to be much nearer.
            var way = other.UiRect.ScreenCenter - start;
            var ahead = Vector2.Dot(way, direction);
            var distance = way.LengthSquared() / ahead;
            if (ahead > 1 && distance < shortest && Pointers.CanTouch(other.Object))
                (best, shortest) = (other, distance);
        }

        return best;
    }

    /// <summary>The next one in the order of reading, from the last to the first.</summary>
    public Control? FindFollowing(bool backwards = false)
    {
        var order = all.FindAll(control => control == this || (control.Navigation && control.IsInteractable && Pointers.CanTouch(control.Object)));
        order.Sort(static (a, b) => (-MathF.Round(a.UiRect.ScreenCenter.Y), a.UiRect.ScreenCenter.X).CompareTo((-MathF.Round(b.UiRect.ScreenCenter.Y), b.UiRect.ScreenCenter.X)));
        var next = order.IndexOf(this) + (backwards ? -1 : 1);
        return order.Count > 1 ? order[(next + order.Count) % order.Count] : null;
    }

    /// <summary>Makes it look as in a state, whatever state it is in.</summary>
    protected virtual void Show(ControlState state, bool instant)
    {
        var target = Target != null ? Target : Find<Graphic>();
        if (target != null && Transition == Transition.Color)
            target.Fade(Colors.Of(state), instant ? 0 : Colors.FadeDuration);
        if (target is Image image && Transition == Transition.Sprite)
            image.OverrideSprite = Sprites.Of(state);
        Sink(state == ControlState.Pressed);
    }

    /// <summary>Makes it look pressed for a moment, as if a finger had touched it.</summary>
    protected void Flash() => StartRoutine(FlashOnce());

    /// <summary>To be called when a group may let those below it be used, or no longer.</summary>
    internal static void RefreshBelow(CanvasGroup group)
    {
        foreach (var control in group.FindAll<Control>(In.Children))
            control.Refresh(instant: false);
    }

    internal static void ForgetAll() => all.Clear();

    private protected void Refresh(bool instant)
    {
        if (IsRunning)
            Run(static (component, instant) => ((Control)component).Show(((Control)component).State, instant), instant);
    }

    private protected override void Switched()
    {
        if (IsRunning)
        {
            all.Add(this);
            isUnderPointer = Pointers.AreOver(Object); // one that stayed there enters no more
            Refresh(instant: true);
            return;
        }

        all.Remove(this);
        isUnderPointer = isDown = false;
        Sink(false);
        if (Pointers.Selected == Object)
            Pointers.Select(null);
    }

    private IEnumerator<Wait> FlashOnce()
    {
        Show(ControlState.Pressed, instant: false);
        yield return Wait.RealSeconds(Colors.FadeDuration);
        Refresh(instant: false);
    }

    private void Sink(bool sunk)
    {
        if (isSunk == sunk)
            return;

        isSunk = sunk;
        foreach (var part in Sinking)
            if (part != null)
                part.AnchorOffset += new Vector2(0, sunk ? -SinkDepth : SinkDepth);
    }
}
