using Engine;

namespace VeskBrainTeaser.SampleFrame02;

/// <summary>Tells classes that aren't components which of a few keys go down and up.</summary>
public sealed class InputMgr : BaseManager<InputMgr>
{
    private static readonly Key[] keys = [Key.Escape, Key.Space, Key.W, Key.S, Key.A, Key.D, Key.V, Key.J];

    private Action<Key>? onKeyDown;
    private Action<Key>? onKeyUp;
    private Action? onMouseDown;

    public InputMgr() => FrameMgr.Instance.AddUpdate(Listen);

    public void AddKeyDownListener(Action<Key> listener) => onKeyDown += listener;

    public void RemoveKeyDownListener(Action<Key> listener) => onKeyDown -= listener;

    public void AddKeyUpListener(Action<Key> listener) => onKeyUp += listener;

    public void RemoveKeyUpListener(Action<Key> listener) => onKeyUp -= listener;

    public void AddMouseDownListener(Action listener) => onMouseDown += listener;

    public void RemoveMouseDownListener(Action listener) => onMouseDown -= listener;

    /// <summary>Forgets who listens to keys.</summary>
    public void Clear() => (onKeyDown, onKeyUp) = (null, null);

    private void Listen()
    {
        foreach (var key in keys)
            if (Input.WasPressed(key))
                onKeyDown?.Invoke(key);
        foreach (var key in keys)
            if (Input.WasReleased(key))
                onKeyUp?.Invoke(key);
        if (Input.WasPressed(Key.MouseLeft))
            onMouseDown?.Invoke();
    }
}
