using System.Numerics;
using Engine;

namespace War.Base.ApplicationMonitor;

/// <summary>The figures over the game, with buttons to begin and end a measurement. It is laid out in pixels.</summary>
internal sealed class Overlay : Component
{
    private const float ButtonWidth = 230;
    private const float ButtonHeight = 52;
    private const int InFrontOfAll = 30_000;

    private readonly List<Figure> figures = [];
    private SceneObject column = null!;
    private SceneObject monitor = null!;
    private SceneObject show = null!;
    private SceneObject close = null!;

    private static ApplicationMonitor Owner => ApplicationMonitor.Instance;

    private static FrameFragment? Fragment => FrameMonitor.Instance.LastFrameFragment;

    /// <summary>Brings it up to date.</summary>
    public void Show()
    {
        var isOpen = Owner.GUIAvailable;
        show.Active = !isOpen;
        close.Active = isOpen;
        monitor.Active = isOpen && FrameMonitor.Instance.Available;
        ((UiRect)column.Transform).AnchorOffset = new Vector2(0, 230 - (Screen.Height / 2));
        if (monitor.Active)
            foreach (var figure in figures)
                figure.Refresh();
    }

    protected override void OnCreate()
    {
        Object.Add<Canvas>().SortingOrder = InFrontOfAll;
        Object.Add<GraphicRaycaster>();
        column = AddColumn("Column", Object);
        column.Get<VerticalLayout>().Padding = new Vector4(12);
        var ground = column.Add<Image>();
        (ground.Color, ground.RaycastTarget) = (new Color(0, 0, 0, 0.5f), false);
        show = AddButton(column, "Show", 0, static () => Owner.GUIAvailable = true);
        monitor = AddColumn("Monitor", column);
        close = AddButton(column, "Close", 23, static () => Owner.GUIAvailable = false);

        AddFigure("NowFrame", 15, "FFFFFFFF", static () => Time.Frame);
        AddFigure("FrameCount", 5, "FFFFFFFF", static () => Fragment?.FrameCount ?? 0);
        AddFigure("SmallJankCount", 5, "FF0000FF", static () => Fragment?.SmallJankCount ?? 0);
        AddFigure("JankCount", 5, "FF0000FF", static () => Fragment?.JankCount ?? 0);
        AddFigure("BigJankCount", 5, "FF0000FF", static () => Fragment?.BigJankCount ?? 0);
        AddFigure("1%FrameCount", 10, "FF0000FF", static () => Fragment?.FrameToCaculateLowPercent1Count ?? 0);
        AddFigure("1%FrameTime", 5, "FF0000FF", static () => MathF.Round(Fragment?.FrameTimeLowPercent1 ?? 0, 5));
        AddFigure("1%FPS", 5, "FF0000FF", static () => Fragment?.FrameFPSLowPercent1 ?? 0);
        AddButton(monitor, "Start", 23, FrameMonitor.Instance.StartTrack);
        AddButton(monitor, "Stop", 5, FrameMonitor.Instance.StopTrack);
    }

    private static SceneObject AddColumn(string name, SceneObject parent)
    {
        var column = AddRect(name, parent, Vector2.UnitY, Vector2.Zero).Object;
        column.Add<VerticalLayout>();
        var size = column.Add<ContentSize>();
        size.Width = size.Height = SizeFit.Preferred;
        return column;
    }

    /// <summary>An object at the lower edge of a row that begins with a gap.</summary>
    private static SceneObject AddRow(SceneObject parent, string name, float gap, Vector2 size)
    {
        var row = AddRect(name, parent, Vector2.UnitY, size + new Vector2(0, gap));
        return AddRect("Content", row.Object, Vector2.Zero, size).Object;
    }

    /// <param name="corner">The corner of the parent in which it lies.</param>
    private static UiRect AddRect(string name, SceneObject parent, Vector2 corner, Vector2 size)
    {
        var rect = Scene.Create(name, parent).Add<UiRect>();
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = corner;
        rect.AnchorOffset = Vector2.Zero;
        rect.SizeDelta = size;
        return rect;
    }

    private static SceneObject AddButton(SceneObject parent, string name, float gap, Action clicked)
    {
        var button = AddRow(parent, name, gap, new Vector2(ButtonWidth, ButtonHeight));
        button.Add<Image>().Color = new Color(0.25f, 0.25f, 0.25f);
        button.Add<Button>().Clicked.Add(clicked);
        var label = AddText(button);
        label.Content = name;
        label.Alignment = TextAlignment.MiddleCenter;
        return button.Parent!;
    }

    private static Text AddText(SceneObject parent)
    {
        var text = AddRect("Text", parent, Vector2.Zero, ((UiRect)parent.Transform).Size).Object.Add<Text>();
        text.FontSize = Owner.fontSize;
        text.Color = Color.White;
        text.HasMarkup = true;
        text.Wraps = false;
        text.RaycastTarget = false;
        return text;
    }

    private void AddFigure(string label, float gap, string color, Func<float> find)
    {
        var row = AddRow(monitor, label, gap, new Vector2(ButtonWidth * 1.5f, Owner.fontSize * 1.2f));
        figures.Add(new Figure(AddText(row), label, color, find));
    }

    private sealed class Figure(Text text, string label, string color, Func<float> find)
    {
        private float shown = float.NaN;

        public void Refresh()
        {
            var value = find();
            if (value == shown)
                return;

            shown = value;
            text.Content = $"<color=#FFFFFFFF><b>{label}</b></color>:<color=#{color}>{value}</color>";
        }
    }
}
