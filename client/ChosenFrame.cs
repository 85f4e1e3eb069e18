using System.Numerics;
using Engine;

namespace Client;

/// <summary>Frames the control that the Return key presses, from the first arrow key until the next touch.</summary>
public sealed class ChosenFrame : Component
{
    private static readonly Vector2 Margin = new(28);
    private static readonly Key[] leading = [Key.Left, Key.Right, Key.Up, Key.Down, Key.Tab];

    public Image Frame = null!;

    private bool isAsked;

    protected override void OnLateUpdate()
    {
        foreach (var key in leading)
            isAsked |= Input.WasPressed(key);
        isAsked &= Input.AllTouches.Count == 0;

        var chosen = isAsked && Pointers.Selected != null ? Pointers.Selected.Find<Control>() : null;
        var isSeen = chosen != null && chosen.IsInteractable && chosen.Object.Get<Canvas>(In.Parents).Mode == CanvasMode.Screen;
        Frame.Object.Active = isSeen;
        if (!isSeen)
            return;

        var place = (UiRect)chosen!.Transform;
        Frame.Transform.Position = place.PointToWorld(new Vector3(place.Rect.Center, 0));
        ((UiRect)Frame.Transform).SizeDelta = place.Rect.Size + Margin;
    }
}
