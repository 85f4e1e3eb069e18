using System.Numerics;
using Engine;

namespace RopeBoard;

public enum MenuState
{
    none,
    close,
    open,
    sub,
}

/// <summary>A panel that slides in and out.</summary>
public sealed class MenuComponent : Component
{
    public Vector2 _openedPos;
    public Vector2 _closedPos;
    public Vector2 _subPos;

    /// <summary>Whether it stays as it is.</summary>
    public bool _isLocked;

    public MenuState _curMenuState { get; private set; }

    private UiRect Rect => (UiRect)Transform;

    public void SetAsClosed() => Rect.AnchorOffset = _closedPos;

    public void Open(float inTime) => Slide(MenuState.open, _openedPos, inTime);

    public void Close(float inTime) => Slide(MenuState.close, _closedPos, inTime);

    public void Sub(float inTime) => Slide(MenuState.sub, _subPos, inTime);

    private void Slide(MenuState state, Vector2 goal, float inTime)
    {
        if (_isLocked)
            return;

        _curMenuState = state;
        Tweens.Kill(Rect);
        if (Object.ActiveInScene)
            Rect.MoveAnchorTo(goal, inTime);
    }
}
