using System.Numerics;

namespace Engine.Tests;

public sealed class ScrollViewTests : UiTest
{
    private readonly ScrollView view;
    private readonly UiRect content;
    private int clicks;

    public ScrollViewTests()
    {
        view = AddImage("View", 0, 0, 300, 400).Add<ScrollView>();
        view.Horizontal = false;
        content = AddRect("Content", 0, 200, 300, 1000, view.Object);
        content.Pivot = new Vector2(0.5f, 1);
        view.Content = content;
        AddImage("Entry", 0, 450, 200, 90, content.Object).Add<Button>().Clicked.Add(() => clicks++);
        Play.RunFrames();
    }

    private float Scrolled => content.AnchorOffset.Y - 200;

    [Fact]
    public void The_content_follows_the_finger_and_the_entry_under_it_is_not_clicked()
    {
        var moves = 0;
        view.Moved.Add(_ => moves++);
        Play.Press(Play.PointOf("Entry"));
        Play.MoveTo(Play.PointOf("Entry") + new Vector2(30, 20)); // begins the drag
        Play.MoveTo(Play.PointOf("Entry") + new Vector2(0, 80));
        Assert.Equal((0, 60), (content.AnchorOffset.X, Scrolled));
        Assert.Equal(1 - (60 / 600f), view.NormalizedPosition.Y, 0.001f);
        Play.Release();
        Assert.Equal((0, true), (clicks, moves > 0));
    }

    [Theory]
    [InlineData(ScrollMovement.Free, -270, -270)]
    [InlineData(ScrollMovement.Elastic, -108, 0)]
    [InlineData(ScrollMovement.Clamped, 0, 0)]
    public void Beyond_its_end_it_does_as_it_is_told(ScrollMovement movement, float held, float later)
    {
        (view.Movement, view.Inertia) = (movement, false);
        Drag(-300);
        Assert.Equal(held, Scrolled, 1f);
        Play.Release();
        Play.Run(seconds: 1);
        Assert.Equal(later, Scrolled, 0.2f);
    }

    [Fact]
    public void It_glides_on_until_it_is_touched()
    {
        Drag(200);
        Play.Release();
        var before = Scrolled;
        Play.RunFrames(10);
        Assert.True(Scrolled > before + 10);

        Play.Press(Middle);
        before = Scrolled;
        Play.RunFrames(10);
        Assert.Equal(before, Scrolled);
        Play.Release();
        Play.Run(seconds: 2);
        Assert.Equal(before, Scrolled);
    }

    [Fact]
    public void A_touch_that_stops_it_clicks_nothing()
    {
        view.Velocity = new Vector2(0, 1000);
        Play.Tap("Entry");
        Play.Run(seconds: 1);
        Assert.Equal(0, clicks);

        Play.Tap("Entry");
        Play.RunFrames();
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Of_two_fingers_the_last_one_moves_it()
    {
        Drag(50);
        Input.Post(new InputEvent(InputKind.Down, Middle - new Vector2(0, 100), Finger: 1));
        Play.RunFrames();
        Input.Post(new InputEvent(InputKind.Move, Middle - new Vector2(0, 70), Finger: 1));
        Play.RunFrames();
        var before = Scrolled;
        Play.MoveTo(Middle + new Vector2(0, 60));
        Assert.Equal(before, Scrolled);
    }

    [Fact]
    public void It_comes_to_rest_at_whole_pages()
    {
        view.PageSize = new Vector2(0, 250);
        Drag(140);
        Play.Run(seconds: 1); // held until it has no speed
        Play.Release();
        Play.Run(seconds: 2);
        Assert.Equal(250, Scrolled, 0.2f);
    }

    [Fact]
    public void A_page_without_content_can_be_dragged()
    {
        (view.Content, view.PageSize) = (null, new Vector2(0, 400));
        Drag(100);
        Play.Release();
        Play.RunFrames();
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Wheel_bar_and_code_move_it_too()
    {
        view.VerticalBar = AddImage("Bar", 200, 0, 20, 400).Add<Scrollbar>();
        view.VerticalBar.Direction = Direction.BottomToTop;
        Play.MoveTo(Middle);
        Input.Post(new InputEvent(InputKind.Wheel, new Vector2(0, -1)));
        Play.RunFrames();
        Assert.Equal(view.ScrollSensitivity, Scrolled);
        Assert.Equal(0.4f, view.VerticalBar.Size, 0.001f);
        Assert.Equal(view.NormalizedPosition.Y, view.VerticalBar.Value);

        view.VerticalBar.Value = 0;
        Assert.Equal(600, Scrolled, 0.01f);
        view.NormalizedPosition = new Vector2(0, 0.5f);
        Assert.Equal(300, Scrolled, 0.01f);

        content.Size = new Vector2(300, 200);
        Play.Run(seconds: 2);
        Assert.Equal((0, false), (MathF.Round(Scrolled), view.VerticalBar.Object.Active));
    }

    private void Drag(float y)
    {
        Play.Press(Middle);
        for (var i = 1; i <= 10; i++)
            Play.MoveTo(Middle + new Vector2(0, y * i / 10));
    }
}
