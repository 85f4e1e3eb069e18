using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>A circle that pops up where something was pressed.</summary>
public sealed class UIClickCircle : Component
{
    public TweenScale tweenScale = null!;

    public void Show() => tweenScale.ForceIn();
}

/// <summary>Shows its circle wherever it is pressed.</summary>
public sealed class UIClickCircleArea : Component, IPointerDown
{
    public UIClickCircle clickCircle = null!;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (((UiRect)Transform).LocalPoint(pointer.Position) is not { } point)
            return;

        clickCircle.Transform.LocalPosition = new Vector3(point, 0);
        clickCircle.Show();
    }
}
