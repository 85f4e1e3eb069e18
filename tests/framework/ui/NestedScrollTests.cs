using System.Numerics;
using Engine;
using Engine.Tests;
using War.UI;

namespace Framework.Tests;

public sealed class NestedScrollTests : EngineTest
{
    private static readonly Vector2 middle = new(360, 640);

    [Theory]
    [InlineData(0, 60, true)] // at its top, and pulled down
    [InlineData(0, -60, false)]
    [InlineData(100, 60, false)]
    [InlineData(300, -60, true)] // at its bottom, and pushed up
    public void A_list_hands_over_what_it_cannot_scroll(float scrolled, float way, bool isForParent)
    {
        var (outer, inner) = Make<CScrollView, CScrollView>();
        inner.Content!.AnchorOffset = new Vector2(0, scrolled);
        var ends = 0;
        inner.onEndDrag = (_, _, _) => ends++;
        Play.RunFrames();

        Play.Press(middle);
        for (var i = 1; i <= 4; i++)
            Play.MoveTo(middle - new Vector2(0, way * i / 4));
        var (moved, movedOuter) = (inner.Content.AnchorOffset.Y != scrolled, outer.Content!.AnchorOffset.Y != 150);
        Play.Release();
        Assert.Equal((!isForParent, isForParent), (moved, movedOuter));
        Assert.Equal((1, false, false), (ends, inner.IsDragging, outer.IsDragging));
    }

    [Theory]
    [InlineData(-250, 0, -309)]
    [InlineData(250, 0, 206)]
    [InlineData(50, 50, 0)]
    public void A_row_tells_its_next_page(float end, float start, float page)
    {
        var (_, row) = Make<CScrollView, CScrollView>();
        row.Movement = ScrollMovement.Free;
        var told = float.NaN;
        row.onEndDrag = (_, _, target) => told = target;
        row.m_nBeginXPos = start;
        row.SetContentAnchoredPosition(end);
        row.OnEndDrag(new PointerEvent());
        Assert.Equal(page, told);
    }

    [Theory]
    [InlineData(0, 30, true)]
    [InlineData(30, 5, false)]
    [InlineData(20, 20, false)]
    public void The_first_movement_decides_who_scrolls(float right, float up, bool isSelf)
    {
        var (outer, inner) = Make<ScrollView, VHScrollView>();
        (inner.isVertical, inner.parentScroll) = (true, outer);
        Play.Press(middle);
        Play.MoveTo(middle + new Vector2(right, up));
        Assert.Equal((isSelf, isSelf, !isSelf), (inner.isSelf, inner.IsDragging, outer.IsDragging));
        Play.Release();
        Assert.False(outer.IsDragging);
    }

    private (TOuter Outer, TInner Inner) Make<TOuter, TInner>() where TOuter : ScrollView where TInner : ScrollView
    {
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        canvas.Add<GRaycaster>();
        var outer = Add<TOuter>(canvas.Object, 300);
        ((UiRect)outer.Transform).Position = new Vector3(middle, 0);
        outer.Content!.AnchorOffset = new Vector2(0, 150);
        var inner = Add<TInner>(outer.Content.Object, 200);
        Play.RunFrames(2);
        return (outer, inner);

        static T Add<T>(SceneObject parent, float size) where T : ScrollView
        {
            var view = Scene.Create("View", parent).Add<T>();
            view.Add<Image>();
            (((UiRect)view.Transform).SizeDelta, ((UiRect)view.Transform).AnchorOffset) = (new Vector2(size), Vector2.Zero);
            view.Content = (UiRect)Scene.Create("Content", view.Object).Add<Image>().Transform;
            view.Content.SizeDelta = new Vector2(size, size + 300);
            (view.Content.AnchorMin, view.Content.AnchorMax, view.Content.Pivot) = (new Vector2(0.5f, 1), new Vector2(0.5f, 1), new Vector2(0.5f, 1));
            return view;
        }
    }
}
