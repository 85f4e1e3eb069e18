using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace LevelRunner;

/// <summary>The numbers above all heads, and the hand that shows how to steer.</summary>
public sealed class UIManager : Component
{
    /// <summary>Slides on its rail until a touch.</summary>
    public PointingHand HandUI = null!;

    public SceneObject Rail = null!;

    /// <summary>The whole picture, which waits for that touch.</summary>
    public UIButton Start = null!;

    /// <summary>Of a foe; copied for each.</summary>
    public SceneObject Label = null!;

    public SceneObject Labels = null!;

    /// <summary>Above the runner.</summary>
    public SceneObject Own = null!;

    public Text OwnText = null!;

    /// <summary>Jumps to the runner's number when that changes.</summary>
    public Text Gained = null!;

    private Vector2 place;
    private Transform[] way = []; // of the hand

    public void ShowHand()
    {
        HandUI.Show(way);
        Rail.Active = Start.Object.Active = true;
    }

    public void HideHand()
    {
        HandUI.Done();
        Rail.Active = Start.Object.Active = false;
    }

    public void ShowLevel(int level)
    {
        OwnText.Content = ToLabel(level, 44);
        Tweens.Kill(Own.Transform);
        Own.Transform.LocalScale = Vector3.One;
        Own.Transform.PunchScale(new Vector3(0.25f), 0.3f, 2, 0.5f);
    }

    /// <param name="size">Of the number, which is what counts.</param>
    public static string ToLabel(int level, int size) => string.Create(CultureInfo.InvariantCulture, $"Lv<size={size}>{level}</size>");

    public void HideLevel() => Own.Active = false;

    public void ShowGain(int levels)
    {
        var rect = (UiRect)Gained.Transform;
        Tweens.Kill(rect);
        Tweens.Kill(Gained);
        Gained.Content = string.Create(CultureInfo.InvariantCulture, $"{levels:+0;-0}");
        Gained.Color = levels > 0 ? new Color(1, 0.78f, 0.173f, 1) : new Color(0.918f, 0.259f, 0.376f, 1);
        rect.AnchorOffset = place;
        rect.MoveAnchorTo(place + new Vector2(0, 60), 0.7f);
        Gained.FadeTo(0, 0.3f).Delay(0.4f);
    }

    /// <param name="size">Of the number.</param>
    public void AddLabel(Enemy enemy, float size = 1) => Scene.Create(Label, Labels).Get<CanvasPos>().Follow(enemy, size);

    protected override void OnCreate() => (place, way) = (((UiRect)Gained.Transform).AnchorOffset, [.. HandUI.Way]);
}
