using System.Numerics;

namespace Engine;

/// <summary>
/// Makes a level that is laid out on a canvas as large as its picture allows, whatever shape the window has or takes, in the
/// middle of the room below the header. It stands on a rectangle of the level's size, right below the canvas.
/// </summary>
[Needs(typeof(UiRect))]
public sealed class KeepOnCanvas : Component
{
    /// <summary>What is left free to the left, below, to the right and above, in units of a canvas of 720 × 1280. Above, there is the header.</summary>
    public Vector4 Margins = FreeRoom.Margins;

    internal void Fit()
    {
        var rect = (UiRect)Transform;
        var canvas = Find<Canvas>(In.Parents);
        if (canvas == null || rect.SizeDelta.X <= 0 || rect.SizeDelta.Y <= 0)
            return;

        var picture = new Vector2(Screen.Width, Screen.Height);
        var free = FreeRoom.In(picture, Margins);
        var unit = picture / canvas.Factor;
        var room = free.Size * unit;
        var scale = Math.Min(room.X / rect.SizeDelta.X, room.Y / rect.SizeDelta.Y);
        rect.LocalScale = new Vector3(scale);
        rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f);
        rect.AnchorOffset = ((free.Center - new Vector2(0.5f)) * unit) + ((rect.Pivot - new Vector2(0.5f)) * rect.SizeDelta * scale);
    }

    private protected override void Register()
    {
        Views.OnCanvases.Add(this);
        Fit();
    }
}
