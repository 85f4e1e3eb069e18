using System.Numerics;
using Engine;
using Engine.Tests;
using War.UI;

namespace Framework.Tests;

public sealed class DraggingTests : EngineTest
{
    private const string Table = """
        {
            "namespace": "War.UI", "name": "Table", "Canvas": {}, "GRaycaster": {},
            "children": [
                { "name": "Left", "UiRect": { "AnchorOffset": [100, 300] }, "children": [{ "name": "A", "UiRect": {}, "Image": {}, "Draggable": {} }] },
                { "name": "Right", "UiRect": { "AnchorOffset": [300, 300] }, "children": [{ "name": "B", "UiRect": {}, "Image": {}, "Draggable": {} }] },
                { "name": "Zone", "UiRect": { "AnchorOffset": [500, 300] }, "Image": {}, "DropZone": {} },
                { "name": "Stamp", "UiRect": { "AnchorOffset": [100, 600] }, "Image": {}, "DraggableImage": {} },
                { "name": "Free", "UiRect": { "AnchorOffset": [300, 600] } },
                { "name": "Panel", "UiRect": { "AnchorOffset": [500, 600] }, "Image": {}, "DragUIController": {}, "children": [{ "name": "Label", "UiRect": { "AnchorOffset": [30, 0], "SizeDelta": [20, 20] }, "Image": {} }] },
            ],
        }
        """;

    private readonly List<string> asked = [];

    [Theory]
    [InlineData("Right/B", true, "Table/Right/A", "Table/Left/B")]
    [InlineData("Right/B", false, "Table/Left/A", "Table/Right/B")]
    [InlineData("Zone", true, "Table/Zone/A", "Table/Right/B")]
    [InlineData("Zone", false, "Table/Left/A", "Table/Right/B")]
    [InlineData("Free", true, "Table/Left/A", "Table/Right/B")]
    public void What_is_dropped_stays_or_goes_back(string target, bool accepted, string placeOfA, string placeOfB)
    {
        var (a, b) = Make(accepted);
        Play.Drag("Table/Left/A", "Table/" + target);

        Assert.Equal((placeOfA, placeOfB), (PathOf(a), PathOf(b)));
        Assert.Equal((Vector3.Zero, Vector3.Zero), (a.Transform.LocalPosition, b.Transform.LocalPosition));
        Assert.Equal(target == "Free" ? [] : ["A"], asked);
        Assert.Null(Draggable.curDraggable);

        asked.Clear();
        Play.Drag(PathOf(a), "Table/Free"); // can be found again
        Assert.Equal(placeOfA, PathOf(a));

        a.onEndDrag = a.Object.DestroyNow;
        Play.Drag(placeOfA, "Table/Free");
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_refused_or_cancelled_drag_moves_nothing()
    {
        var (a, _) = Make(accepted: true);
        a.getDragEnable = () => false;
        Play.Drag("Table/Left/A", "Table/Zone");
        Assert.Equal("Table/Left/A", PathOf(a));

        a.getDragEnable = null;
        foreach (var dragged in new[] { a, Scene.Find("Table/Stamp")!.Get<Draggable>() })
        {
            var path = PathOf(dragged);
            Play.Press(Play.PointOf(path));
            Play.MoveTo(Play.PointOf("Table/Free"));
            Assert.Same(dragged, Draggable.curDraggable);
            Draggable.CancelDragging(null);
            Play.MoveTo(Play.PointOf("Table/Zone"));
            Play.Release();
            Play.RunFrames();
            Assert.Equal(path, PathOf(dragged));
            Assert.Equal(6, Scene.Find("Table")!.Children.Count);
        }

        Assert.Empty(asked);
    }

    [Fact]
    public void Copies_and_panels_follow_the_finger()
    {
        Make(accepted: false);
        Play.Press(new Vector2(100, 600));
        Play.MoveTo(new Vector2(180, 500));
        Assert.Equal(new Vector3(180, 500, 0), Scene.Find("Table/Stamp_drag_replace")!.Transform.Position);
        Play.Release();
        Play.RunFrames();
        Assert.Null(Scene.Find("Table/Stamp_drag_replace"));

        foreach (var (start, x) in new[] { (480f, 520f), (550f, 520f) }) // the second one is on the label
        {
            Play.Press(new Vector2(start, 600));
            Play.MoveTo(new Vector2(start + 20, 600));
            Play.Release();
            Assert.Equal(x, Scene.Find("Table/Panel")!.Transform.Position.X);
        }
    }

    private static string PathOf(Component component) => component.Object.Path[1..];

    private (Draggable A, Draggable B) Make(bool accepted)
    {
        var table = Scene.Create(Template(Table));
        table.Name = "Table";
        ((UiRect)table.Transform).Pivot = Vector2.Zero;
        foreach (var child in table.Children)
            ((UiRect)child.Transform).AnchorMin = ((UiRect)child.Transform).AnchorMax = Vector2.Zero;
        Play.RunFrames(2);

        var (a, b) = (table.GetChild("Left/A").Get<Draggable>(), table.GetChild("Right/B").Get<Draggable>());
        a.getUserData = () => "A";
        b.onAccept = Accept;
        table.GetChild("Zone").Get<DropZone>().onAccept = Accept;
        return (a, b);

        bool Accept(object? data)
        {
            asked.Add((string)data!);
            return accepted;
        }
    }
}
