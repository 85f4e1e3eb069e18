namespace Engine;

/// <summary>Is on or off, and changes with each click.</summary>
public class Toggle : Control, IPointerClick, ISubmit
{
    private bool isOn;
    private ToggleGroup? group;

    /// <summary>What is seen only while it is on.</summary>
    [Stored]
    public Graphic? Mark
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                ShowMark(instant: true);
        }
    }

    /// <summary>How long the mark takes to appear or vanish.</summary>
    public float MarkFadeDuration = 0.1f;

    public Event<bool> Changed = new();

    /// <summary>Only one toggle of a group is on.</summary>
    [Stored]
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            if (group != null)
                group.Remove(this);
            group = value;
            if (group != null && IsRunning)
                group.Add(this);
        }
    }

    [Stored]
    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value || !SetSilently(value) || !Object.InScene)
                return;

            Changed.Raise(value);
        }
    }

    /// <summary>Changes it without raising <see cref="Changed"/>; the others of a group still tell that they go off.</summary>
    /// <returns>Whether it took the value: the last one of a group may have to stay on.</returns>
    public bool SetSilently(bool value)
    {
        if (!value && group != null && IsRunning && group.Keeps(this))
            return false;

        isOn = value;
        ShowMark(instant: false);
        if (value && group != null && IsRunning)
            group.SwitchOffOthers(this);
        return true;
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable)
            IsOn = !IsOn;
    }

    public virtual void OnSubmit(PointerEvent pointer) => OnPointerClick(pointer);

    private protected override void Switched()
    {
        base.Switched();
        ShowMark(instant: true);
        if (group != null && IsRunning)
            group.Add(this);
        else if (group != null)
            group.Remove(this);
    }

    private void ShowMark(bool instant)
    {
        if (Mark != null)
            Mark.FadeAlpha(isOn ? 1 : 0, instant ? 0 : MarkFadeDuration);
    }
}

/// <summary>Lets only one of its toggles be on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> members = [];

    /// <summary>Whether all may be off.</summary>
    public bool AllowOff;

    /// <summary>The one that is on, or null.</summary>
    public Toggle? Active => members.Find(static member => member.IsOn);

    public void SwitchAllOff()
    {
        var allowed = AllowOff;
        AllowOff = true;
        try
        {
            SwitchOffOthers(null);
        }
        finally
        {
            AllowOff = allowed;
        }
    }

    internal void Add(Toggle toggle)
    {
        if (!members.Contains(toggle))
            members.Add(toggle);
        if (toggle.IsOn)
            SwitchOffOthers(toggle);
    }

    internal void Remove(Toggle toggle) => members.Remove(toggle);

    internal bool Keeps(Toggle toggle) => !AllowOff && Active == toggle && !members.Exists(other => other != toggle && other.IsOn);

    internal void SwitchOffOthers(Toggle? active)
    {
        for (var i = 0; i < members.Count; i++)
            if (members[i] != active)
                members[i].IsOn = false;
    }
}
