using System.Numerics;
using Engine;
using Engine.Tests;
using War.UI;
using Gradient = War.UI.Gradient;

namespace Framework.Tests;

public sealed class LookTests : EngineTest
{
    [Theory]
    [InlineData(0.5f, 0.2f, new[] { 0f, 1, 0.4f, 0.6f })]
    [InlineData(0.95f, 0.2f, new[] { 0, 0.75f, 0.85f, 1, 0.75f, 1, 0, 0.05f })]
    public void A_compass_shows_a_part_of_a_strip_that_goes_round(float offset, float range, float[] expected)
    {
        var compass = Make<CompassImage>();
        (compass.Sprite, compass.offset, compass.range) = (new Sprite(), offset, range);
        var seen = new List<float>();
        for (var i = 0; i < compass.Shape.Corners.Count; i += 4)
        {
            var (left, right) = (compass.Shape.Corners[i], compass.Shape.Corners[i + 1]);
            seen.AddRange([(left.Position.X + 50) / 100, (right.Position.X + 50) / 100, left.Uv.X, right.Uv.X]);
        }

        Assert.Equal(expected.Length, seen.Count);
        Assert.All(seen.Zip(expected), pair => Assert.Equal(pair.Second, pair.First, 0.001f));
    }

    [Fact]
    public void A_gradient_replaces_colours_from_top_to_bottom()
    {
        var image = Make<Image>();
        image.Color = new Color(1, 0, 0);
        image.Add<Gradient>();
        image.Shape.AddCorner(Vector3.Zero, Vector2.Zero, Color.Black);
        image.Get<Gradient>().ModifyMesh(image.Shape);
        Assert.Equal([0xFF000000, 0xFF000000, 0xFFFFFFFF, 0xFFFFFFFF, 0xFF7F7F7F], image.Shape.Corners.Select(corner => corner.Color));

        image.UiRect.SizeDelta = new Vector2(100, 0);
        Assert.All(image.Shape.Corners, corner => Assert.Equal(0xFFFFFFFF, corner.Color));
    }

    [Fact]
    public void An_image_with_a_polygon_is_touched_only_there()
    {
        var image = Make<IrregularImage>();
        Assert.False(ClickIsOverUI.Instance.IsPointerOverUIObject(new Vector2(360, 640)));
        image.Add<PolygonCollider2D>().Points = [new(-50, -50), new(50, -50), new(-50, 50)];
        image.polygon = image.Get<PolygonCollider2D>();
        foreach (var (x, y, isHit) in new[] { (330, 610, true), (390, 670, false), (359, 639, true), (300, 640, false) })
            Assert.Equal(isHit, ClickIsOverUI.Instance.IsPointerOverUIObject(new Vector2(x, y)));
    }

    [Fact]
    public void What_is_selected_moves_and_comes_back()
    {
        var animation = Make<Image>().Add<ImageSelectAnimation>();
        (animation.m_PosOffset, animation.m_ScaleFactor) = (new Vector3(0, 40, 0), new Vector3(2));
        Play.RunFrames();
        animation.Select();
        Play.Run(0.05f);
        Assert.InRange(animation.Transform.LocalPosition.Y, 10, 30);
        Play.Run(0.1f);
        Assert.Equal((40, 2), (animation.Transform.LocalPosition.Y, animation.Transform.LocalScale.X));
        animation.UnSelect();
        Play.Run(0.2f);
        Assert.Equal((0, 1), (animation.Transform.LocalPosition.Y, animation.Transform.LocalScale.X));
    }

    [Fact]
    public void A_crosshair_spreads_with_shots_and_hides_at_once()
    {
        var crosshair = Make<Image>().Add<Crosshair>();
        (crosshair.m_CrosshairSprite, crosshair.fadeInSpeed, crosshair.m_CrosshairCount) = (new Sprite(), 100, 3);
        crosshair.CreateImgs();
        crosshair.Show();
        Play.RunFrames(60);
        var place = crosshair.images[0].Transform.LocalPosition;
        crosshair.spaceMultiplierPerShot = 40;
        crosshair.OnWeaponFire();
        Play.RunFrames();
        Assert.Equal((3, 1), (crosshair.images.Count, crosshair.images[0].Color.A));
        Assert.Equal([90, 210, 330], crosshair.images.Select(image => MathF.Round((image.Transform.LocalAngles.Z + 360) % 360)));
        Assert.Equal(20, crosshair.images[0].Transform.LocalPosition.Length() - place.Length(), 0.5f);
        crosshair.Hide();
        Play.RunFrames();
        Assert.Equal(0, crosshair.images[0].Color.A);
    }

    [Fact]
    public void Extra_children_are_told_once()
    {
        var checker = Scene.Create("Screens").Add<ChildCountChecker>();
        var camera = Scene.Create("Camera");
        var told = "";
        checker.m_OnHasExtraChild.Add(has => told += has ? "+" : "-");
        var (first, second) = (Scene.Create("First", checker.Object), Scene.Create("Second", checker.Object));
        second.Active = false;
        Play.RunFrames(2);
        second.Active = true;
        Play.RunFrames(2);
        first.Destroy();
        Play.RunFrames(2);
        Assert.Equal("-+-", told);

        var orders = new[] { 0, 5, 7 }.Select(order =>
        {
            var renderer = Scene.Create("Part", camera).Add<SpriteRenderer>();
            renderer.SortingOrder = order;
            return renderer;
        }).ToList();
        var sorter = camera.Add<ParticalOrder>();
        sorter.SetUseIncrement(true);
        sorter.SetOrder(10);
        sorter.SetOrder(20);
        Assert.Equal([20, 25, 27], orders.Select(renderer => renderer.SortingOrder));
    }

    [Fact]
    public void A_plain_background_stands_in_for_the_main_camera()
    {
        var checker = Scene.Create("Checker").Add<BackGroundCameraChecker>();
        var background = checker.m_SolidCamera = Scene.Create("Background", checker.Object).Add<Camera>();
        Scene.Keep(checker.Object);
        Play.RunFrames(2);
        Write("next.scene", """{ "children": [{ "name": "Eye", "tag": "MainCamera", "Camera": {} }] }""");
        Scene.Files.Add("next.scene");
        Scene.Load("next");
        Play.RunFrames(5);
        Assert.False(background.Object.Active);

        Scene.Find("/Eye")!.Active = false;
        Play.RunFrames(2);
        Assert.True(background.Object.Active);
    }

    [Fact]
    public void A_book_closes_after_its_rounds()
    {
        var book = Scene.Create("Book").Add<FlipBookController>();
        (book.minLoop, book.page_material) = (2, [new Material(), new Material(), new Material()]);
        var ends = 0;
        book.OnFlipLast();
        book.Stop(() => ends++);
        for (var i = 0; i < 3; i++)
        {
            Play.RunFrames(2);
            Assert.Equal(0, ends);
            book.OnFlipLast();
        }

        Play.RunFrames(2);
        Assert.Equal((1, FlipBookController.FlippingState.Flipping), (ends, book.state));
    }

    private T Make<T>() where T : Component
    {
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        canvas.Add<GRaycaster>();
        ((UiRect)canvas.Transform).Position = new Vector3(360, 640, 0);
        var made = Scene.Create("Made", canvas.Object).Add<T>();
        ((UiRect)made.Transform).AnchorOffset = Vector2.Zero;
        Play.RunFrames(2);
        return made;
    }
}
