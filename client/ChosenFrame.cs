using System.Numerics;
using Engine;

namespace Client;

/// <summary>Frames the control that the Return key presses, from the first arrow key until the next touch. Lists move along with it.</summary>
public sealed class ChosenFrame : Component
{
    private static readonly Vector2 Margin = new(28);
    private const float MoveTime = 0.15f;
    private static readonly Key[] leading = [Key.Left, Key.Right, Key.Up, Key.Down, Key.Tab];

    public Image Frame = null!;

    private bool isAsked;
    private Control? last;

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
        if (chosen != last)
            ShowAround(place);
        last = chosen;
    }

    /// <summary>Moves a list until what is next to the chosen one is seen too, as the keys lead only to what a finger could touch.</summary>
    private static void ShowAround(UiRect chosen)
    {
        var list = chosen.Find<ScrollView>(In.Parents);
        var content = list != null ? list.Content : null;
        if (content == null)
            return;

        var window = list!.Viewport != null ? list.Viewport : (UiRect)list.Transform;
        var middle = content.PointToLocal(chosen.PointToWorld(new Vector3(chosen.Rect.Center, 0)));
        var corner = new Vector2(middle.X, middle.Y) - content.Rect.Min - (window.Rect.Size / 2);
        var hidden = Vector2.Max(content.Rect.Size - window.Rect.Size, Vector2.One);

        var before = content.AnchorOffset;
        list.NormalizedPosition = Vector2.Clamp(corner / hidden, Vector2.Zero, Vector2.One);
        var goal = content.AnchorOffset;
        content.AnchorOffset = before;
        Tweens.Kill(content);
        Tweens.MoveAnchorTo(content, goal, MoveTime).InRealTime();
    }
}
