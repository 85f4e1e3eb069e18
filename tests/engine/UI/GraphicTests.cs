using System.Numerics;

namespace Engine.Tests;

public sealed class GraphicTests : UiTest
{
    [Fact]
    public void A_shape_is_filled_only_when_something_has_changed()
    {
        var graphic = AddRect("Graphic", 0, 0, 100, 100).Add<CountsFills>();
        Play.RunFrames(3);
        Assert.Equal(1, graphic.Fills);

        Action[] changes =
        [
            () => graphic.Color = Color.Black,
            () => graphic.UiRect.Size = new Vector2(50),
            () => graphic.Add<Shadow>(),
            () => graphic.Get<Shadow>().Offset = new Vector2(3),
            () => graphic.Get<Shadow>().Enabled = false,
            () => graphic.SetDirty(),
        ];
        foreach (var change in changes)
        {
            graphic.Fills = 0;
            change();
            Play.RunFrames(2);
            Assert.Equal(1, graphic.Fills);
        }

        graphic.Fills = 0;
        graphic.UiRect.AnchorOffset = new Vector2(10);
        graphic.Tint = Color.Black;
        Play.RunFrames();
        Assert.Equal(0, graphic.Fills);
    }

    [Fact]
    public void A_quiet_canvas_makes_no_garbage()
    {
        for (var i = 0; i < 10; i++)
        {
            var row = AddImage("Row", 0, i * 100, 500, 90);
            row.Add<RectMask>().Add<HorizontalLayout>();
            row.Add<CanvasGroup>();
            AddImage("Button", 0, 0, 50, 50, row.Object).Add<Button>();
        }

        AddImage("List", 0, 0, 100, 100).Add<ScrollView>().Content = AddRect("Content", 0, 0, 100, 300);
        Play.MoveTo(Middle);
        Play.RunFrames(200);
        Assert.Equal(0, Play.BytesOfFrames(100));
    }

    [Fact]
    public void Effects_work_on_the_shape_one_after_another()
    {
        var image = AddImage("Image", 0, 0, 10, 10);
        image.Color = new Color(1, 0, 0, 0.5f);
        var shadow = image.Add<Shadow>();
        (shadow.Color, shadow.Offset) = (Color.White, new Vector2(2, -2));
        image.Add<TwoColors>();

        var corners = image.Shape.Corners;
        Assert.Equal(8, corners.Count);
        Assert.Equal(new Vector3(-3, -7, 0), corners[0].Position); // the shadow comes first, and is behind
        Assert.Equal(new Vector3(-5, -5, 0), corners[4].Position);
        Assert.Equal(new Color(0, 0, 0, 0.5f).ToBytes(), corners[0].Color); // the lowest corner is black
        Assert.Equal(new Color(1, 0, 0, 0.5f).ToBytes(), corners[7].Color);
    }

    [Fact]
    public void Rectangles_and_shapes_cut_what_is_in_them()
    {
        using var window = new Window("Masks");
        Screen.Fit(720, 1280);
        Play.Drawing = window;

        // From the left: a row of bars, each 100 wide and 300 high, in a mask of a third of the height.
        var clip = AddRect("Clip", -300, 0, 100, 100);
        clip.Add<RectMask>();
        AddBar("Clipped", clip.Object, 0);
        AddBar("Free", clip.Object, 100).Maskable = false;

        var outer = AddImage("Outer", 0, 0, 200, 100);
        outer.Color = new Color(0, 0, 1);
        outer.Add<Mask>();
        var inner = AddImage("Inner", 0, 0, 100, 300, outer.Object);
        inner.Add<Mask>().ShowGraphic = false;
        AddBar("InBoth", inner.Object, 0).UiRect.Size = new Vector2(300);
        AddBar("AfterInner", outer.Object, 100);
        var above = AddBar("Above", outer.Object, 200);
        above.Add<Canvas>().OverrideSorting = true;
        AddBar("After", Canvas, 300);
        Play.RunFrames();

        var picture = window.Capture();
        bool IsRed(int x, int y) => picture[360 + x, 640 + y].R > 0.5f;
        Assert.Equal((true, false), (IsRed(-300, 0), IsRed(-300, 100)));
        Assert.True(IsRed(-200, 100));
        Assert.Equal((true, false, false), (IsRed(0, 0), IsRed(0, 100), IsRed(-60, 0)));
        Assert.Equal((true, false, true), (IsRed(90, 0), IsRed(90, 100), IsRed(300, 100)));
        Assert.True(IsRed(200, 100));
    }

    [Fact]
    public void Pointers_find_only_what_is_seen_and_let_in()
    {
        var mask = AddRect("Window", 0, 0, 100, 100);
        mask.Add<RectMask>();
        var image = AddImage("Image", 0, 50, 100, 100, mask.Object);
        AddImage("Back", 0, 0, 700, 700).Object.MoveToBack();
        Play.RunFrames();
        Assert.Equal(("Image", "Back"), (Under(0, 25), Under(0, 75)));

        image.RaycastPadding = new Vector4(0, 30, 0, 0);
        Assert.Equal(("Back", "Image"), (Under(0, 25), Under(0, 35)));

        var group = mask.Add<CanvasGroup>();
        group.BlocksRaycasts = false;
        Play.RunFrames();
        Assert.Equal("Back", Under(0, 35));
        image.Add<CanvasGroup>().IgnoreParents = true;
        Play.RunFrames();
        Assert.Equal("Image", Under(0, 35));

        image.Add<RightHalf>();
        Assert.Equal(("Back", "Image"), (Under(-10, 35), Under(10, 35)));
        image.Transform.Angles = new Vector3(0, 180, 0); // shows its back
        Assert.Equal("Back", Under(-10, 35));
    }

    [Fact]
    public void A_mask_makes_a_plain_object_one_of_the_ui()
    {
        var plain = Scene.Create("Plain", AddRect("Window", 0, 0, 100, 100).Object);
        plain.Add<Mask>();
        AddImage("Image", 0, 0, 50, 50, plain);
        Play.RunFrames();
        Assert.Equal("Image", Under(0, 0));
    }

    [Fact]
    public void Who_moves_to_the_front_is_there_also_below_a_plain_object()
    {
        var plain = Scene.Create("Plain", Canvas);
        var first = AddImage("First", 0, 0, 100, 100, plain);
        AddImage("Second", 0, 0, 100, 100, plain);
        Play.RunFrames();
        Assert.Equal("Second", Under(0, 0));
        first.Object.MoveToFront();
        Play.RunFrames();
        Assert.Equal("First", Under(0, 0));
    }

    [Fact]
    public void An_inner_canvas_with_an_order_of_its_own_is_in_front()
    {
        var inner = AddImage("Inner", 0, 0, 100, 100);
        AddImage("Later", 0, 0, 100, 100);
        var canvas = inner.Add<Canvas>();
        inner.Add<GraphicRaycaster>();
        Play.RunFrames();
        Assert.Equal("Later", Under(0, 0));

        (canvas.OverrideSorting, canvas.SortingOrder) = (true, 1);
        Play.RunFrames();
        Assert.Equal("Inner", Under(0, 0));
        canvas.Enabled = false;
        Play.RunFrames();
        Assert.Equal("Later", Under(0, 0));
    }

    [Fact]
    public void A_tint_fades_in_real_time()
    {
        var image = AddImage("Image", 0, 0, 100, 100);
        Time.Scale = 0;
        image.FadeAlpha(0, 0.5f);
        Play.Run(seconds: 0.25f);
        Assert.Equal(0.5f, image.Tint.A, 0.01f);
        Play.Run(seconds: 0.5f);
        Assert.Equal(0, image.Tint.A);
    }

    private static string? Under(float x, float y)
    {
        var hits = new List<RaycastHit>();
        Pointers.RaycastAll(new PointerEvent { Position = Middle + new Vector2(x, y) }, hits);
        return hits.Count > 0 ? hits[0].Object!.Name : null;
    }

    private Image AddBar(string name, SceneObject parent, float x)
    {
        var bar = AddImage(name, x, 0, 100, 300, parent);
        bar.Color = new Color(1, 0, 0);
        return bar;
    }

    public sealed class CountsFills : Graphic
    {
        [NotStored]
        public int Fills;

        protected override void Fill(Shape shape) => Fills++;
    }

    public sealed class RightHalf : Component, IRaycastFilter
    {
        public bool Accepts(Vector2 screenPoint) => screenPoint.X > Middle.X;
    }
}
