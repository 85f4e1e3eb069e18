using System.Numerics;

namespace Engine.Tests;

public sealed class LayoutGroupTests : UiTest
{
    private readonly UiRect group;

    public LayoutGroupTests() => group = AddRect("Group", 0, 0, 400, 100);

    public static TheoryData<string, string> Lines => new()
    {
        // the layout's settings, and each member's left edge and width
        { "{}", "0+50 50+100" },
        { "{ 'Spacing': 10, 'Padding': [20, 0, 0, 0] }", "20+50 80+100" },
        { "{ 'Alignment': [1, 1] }", "250+50 300+100" },
        { "{ 'Alignment': [0.5, 1], 'Reverse': true }", "225+50 125+100" },
        { "{ 'ExpandWidth': true }", "0+50 175+100" },
        { "{ 'ControlWidth': true }", "0+60 60+340" },
        { "{ 'ControlWidth': true, 'Padding': [0, 0, 280, 0] }", "0+40 40+80" }, // too little room: both between least and preferred
        { "{ 'ControlWidth': true, 'Padding': [0, 0, 390, 0] }", "0+20 20+40" }, // not even for the least
    };

    [Theory]
    [MemberData(nameof(Lines))]
    public void A_line_gives_its_members_places_and_sizes(string settings, string expected)
    {
        var template = Template($$"""
            {
                "name": "Line", "UiRect": { "SizeDelta": [400, 100] }, "HorizontalLayout": {{settings.Replace('\'', '"')}},
                "children": [
                    { "name": "A", "UiRect": { "SizeDelta": [50, 20] }, "LayoutElement": { "Least": [20, -1], "Preferred": [60, -1] } },
                    { "name": "Hidden", "active": false, "UiRect": {} },
                    { "name": "Ignored", "UiRect": {}, "LayoutElement": { "IgnoreLayout": true } },
                    { "name": "B", "UiRect": { "SizeDelta": [100, 20] }, "LayoutElement": { "Least": [40, -1], "Preferred": [120, -1], "Share": [1, -1] } },
                ],
            }
            """);
        var line = (UiRect)Scene.Create(template, Canvas).Transform;
        line.RebuildLayout();
        Assert.Equal(expected, string.Join(' ', new[] { "A", "B" }.Select(name => Describe(line, name))));
    }

    [Fact]
    public void Members_are_placed_anew_when_one_comes_goes_grows_or_moves()
    {
        group.Add<HorizontalLayout>();
        var (a, b) = (AddRect("A", 0, 0, 50, 50, group.Object), AddRect("B", 0, 0, 50, 50, group.Object));
        Action[] changes = [() => { }, () => a.Size = new Vector2(80, 50), () => a.Object.Active = false, () => a.Object.Active = true, () => b.Object.MoveToBack(), () => a.Object.Destroy()];
        float[] places = [50, 80, 0, 80, 0, 0];
        foreach (var (change, place) in changes.Zip(places))
        {
            change();
            Play.RunFrames();
            Assert.Equal(place, LeftOf(b, group));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_makes_something_when_asked_for_a_wish_holds_up_no_layout(bool besideIt)
    {
        group.Add<ScrollView>();
        var maker = AddRect("Maker", 0, 0, 10, 10, group.Object);
        maker.Add<Maker>().IsBesideIt = besideIt;
        maker.Add<ContentSize>().Width = SizeFit.Preferred;
        Play.RunFrames();
        Assert.Equal(60, maker.Size.X);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Cells_stand_in_rows()
    {
        var grid = group.Add<GridLayout>();
        (grid.CellSize, grid.Spacing) = (new Vector2(90, 20), new Vector2(10, 5));
        group.Add<ContentSize>().Height = SizeFit.Preferred;
        for (var i = 0; i < 6; i++)
            AddRect("Cell" + i, 0, 0, 1, 1, group.Object);
        group.RebuildLayout();
        Assert.Equal(("300+90", "0+90"), (Describe(group, "Cell3"), Describe(group, "Cell4")));
        Assert.Equal(new Vector2(400, 45), group.Size);

        grid.Columns = 2;
        group.RebuildLayout();
        Assert.Equal(("0+90", 70), (Describe(group, "Cell4"), group.Size.Y));
        (grid.Columns, grid.Rows, grid.StartAxis) = (0, 3, Axis.Vertical);
        group.RebuildLayout();
        Assert.Equal(("0+90", "100+90"), (Describe(group, "Cell2"), Describe(group, "Cell3")));
    }

    [Fact]
    public void Heights_follow_widths_through_layouts_in_layouts()
    {
        var column = group.Add<VerticalLayout>();
        (column.ControlWidth, column.ControlHeight, column.ExpandWidth, column.Spacing) = (true, true, true, 10);
        group.Add<ContentSize>().Height = SizeFit.Preferred;
        var panel = AddRect("Panel", 0, 0, 0, 0, group.Object).Add<VerticalLayout>();
        (panel.ControlWidth, panel.ControlHeight, panel.ExpandWidth, panel.Padding) = (true, true, true, new Vector4(50, 0, 50, 0));
        AddRect("Words", 0, 0, 0, 0, panel.Object).Add<Words>();
        AddRect("Square", 0, 0, 40, 0, group.Object).Add<LayoutElement>().Preferred = new Vector2(-1, 30);

        Play.RunFrames();
        Assert.Equal((900 / 300) + 10 + 30, group.Size.Y);
        group.Size = new Vector2(200, 0);
        Play.RunFrames();
        Assert.Equal((900 / 100) + 10 + 30, group.Size.Y);
    }

    [Theory]
    [InlineData(AspectMode.WidthControlsHeight, 50, 25)]
    [InlineData(AspectMode.HeightControlsWidth, 160, 80)]
    [InlineData(AspectMode.FitInParent, 200, 100)]
    [InlineData(AspectMode.CoverParent, 400, 200)]
    public void Proportions_are_kept(AspectMode mode, float width, float height)
    {
        var aspect = AddRect("Child", 0, 0, 50, 80, group.Object).Add<AspectRatio>();
        (aspect.Mode, aspect.Ratio) = (mode, 2);
        Play.RunFrames();
        Assert.Equal(new Vector2(width, height), aspect.Get<UiRect>().Size);
    }

    private static string Describe(UiRect parent, string name)
    {
        var member = (UiRect)parent.Object.GetChild(name).Transform;
        return $"{MathF.Round(LeftOf(member, parent))}+{MathF.Round(member.Size.X)}";
    }

    private static float LeftOf(UiRect member, UiRect parent) => member.LocalPosition.X + member.Rect.X - parent.Rect.X;

    /// <summary>Needs an area, like a text.</summary>
    public sealed class Words : Component, ILayoutElement
    {
        public Wish WishFor(Axis axis) => axis == Axis.Horizontal ? new Wish(0, 900) : new Wish(0, 900 / ((UiRect)Transform).Size.X);
    }

    private sealed class Maker : Component, ILayoutElement
    {
        public bool IsBesideIt;

        public Wish WishFor(Axis axis)
        {
            _ = Get<ScrollView>(In.Parents).NormalizedPosition; // which wants all layouts done
            if (!IsBesideIt)
                GetOrAdd<Shadow>();
            else if (Object.Parent!.Children.Count == 1)
                Scene.Create("Made", Object.Parent);
            return new Wish(60);
        }
    }
}
