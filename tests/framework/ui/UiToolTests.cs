using System.Numerics;
using Engine;
using Engine.Tests;

namespace Framework.Tests;

public sealed class UiToolTests : EngineTest
{
    [EmbbedUI]
    private readonly Text root_title_lbl = null!;

    [EmbbedUI("title")]
    private readonly SceneObject byKey = null!;

    [EmbbedUI]
    private readonly Text missing = null!;

    [Fact]
    public void Marked_fields_are_filled_from_the_ui()
    {
        var canvas = Scene.Create("Canvas");
        var title = Scene.Create("title", Scene.Create("root", canvas)).Add<Text>();
        title.Object.Active = false;
        EmbbedUI.MakeEmbbedUI(this, canvas);

        Assert.Same(title, root_title_lbl);
        Assert.Same(title.Object, byKey);
        Assert.Null(missing);
        Assert.Equal(("a", "plain"), (EmbbedUI.EscapePath("a_b"), EmbbedUI.EscapePath("plain")));
    }

    [Fact]
    public void Points_are_over_ui_or_beside_it()
    {
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        canvas.Add<GraphicRaycaster>();
        Scene.Create("Image", canvas.Object).Add<Image>().UiRect.Position = new Vector3(100, 100, 0);
        Play.RunFrames();
        foreach (var (point, isOver) in new[] { (new Vector2(110, 90), true), (new Vector2(300, 90), false) })
        {
            Assert.Equal(isOver, PointIsOverUI.Instance.IsPointerOverUIObject(point));
            Assert.Equal(isOver, PointIsOverUI.Instance.IsPointerOverUIObject(canvas, point));
            Play.Press(point);
            Assert.Equal(isOver, PointIsOverUI.IsOverUI());
            Play.Release();
        }
    }
}
