using System.Numerics;

namespace Engine.Tests;

/// <summary>A test with a canvas of 720 × 1280 units, one for each pixel.</summary>
public abstract class UiTest : EngineTest
{
    protected UiTest()
    {
        Canvas = Scene.Create("Canvas");
        Canvas.Add<GraphicRaycaster>();
    }

    protected SceneObject Canvas { get; }

    protected static Vector2 Middle { get; } = new(360, 640);

    /// <summary>Adds a rectangle, with its middle so far from the parent's.</summary>
    protected UiRect AddRect(string name, float x, float y, float width, float height, SceneObject? parent = null)
    {
        var rect = Scene.Create(name, parent != null ? parent : Canvas).Add<UiRect>();
        (rect.AnchorOffset, rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        return rect;
    }

    protected Image AddImage(string name, float x, float y, float width, float height, SceneObject? parent = null) =>
        AddRect(name, x, y, width, height, parent).Add<Image>();
}
