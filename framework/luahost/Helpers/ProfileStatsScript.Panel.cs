using System.Numerics;
using Engine;

namespace War.Script;

// What is seen: over everything, in the upper left corner.
public sealed partial class ProfileStatsScript
{
    private const int FontSize = 20;
    private const float Width = 360;
    private const float ButtonHeight = 40;
    private const float PanelHeight = 350;

    private static readonly Color shade = new(0, 0, 0, 0.5f);

    private Text? panel;

    private static Text AddText(SceneObject parent, float top, float height, TextAlignment alignment)
    {
        var part = Scene.Create("Text", parent);
        var place = part.Add<UiRect>();
        (place.AnchorMin, place.AnchorMax, place.Pivot) = (Vector2.UnitY, Vector2.UnitY, Vector2.UnitY);
        (place.AnchorOffset, place.SizeDelta) = (new Vector2(0, -top), new Vector2(Width, height));
        part.Add<Image>().Color = shade;

        var inner = Scene.Create("Label", part);
        var room = inner.Add<UiRect>();
        (room.AnchorOffset, room.SizeDelta) = (Vector2.Zero, new Vector2(Width - FontSize, height));
        var text = inner.Add<Text>();
        (text.FontSize, text.Alignment, text.RaycastTarget) = (FontSize, alignment, false);
        return text;
    }

    private void AddPanel()
    {
        var canvas = Scene.Create("Stats", Object);
        canvas.Add<Canvas>().SortingOrder = short.MaxValue;
        canvas.Add<CanvasScaler>();
        canvas.Add<GraphicRaycaster>();

        var name = AddText(canvas, 0, ButtonHeight, TextAlignment.MiddleCenter);
        name.Content = "Performence Stats";
        panel = AddText(canvas, ButtonHeight, PanelHeight, TextAlignment.UpperLeft);
        var shown = panel.Object.Parent!;
        shown.Active = false;
        name.Object.Parent!.Add<Button>().Clicked.Add(() => shown.Active = !shown.Active);
    }

    private void ShowText()
    {
        if (panel != null && panel.Object.ActiveInScene)
            panel.Content = statsText;
    }
}
