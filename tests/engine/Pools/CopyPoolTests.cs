using System.Numerics;

namespace Engine.Tests;

public sealed class CopyPoolTests : EngineTest
{
    [Fact]
    public void Copies_come_back_as_the_template_is_but_never_one_that_is_gone_or_going()
    {
        var template = Template("""{ "name": "Coin", "Transform": { "LocalScale": [2, 2, 2] } }""");
        var home = Scene.Create("Home");
        var pool = new CopyPool(template, home);
        pool.Warm(1);
        Assert.False(home.Children[0].Active);

        var first = pool.Take(Vector3.One);
        Assert.Equal((true, Vector3.One, 1), (first.ActiveInScene, first.Transform.Position, pool.Count));
        first.Transform.LocalScale = Vector3.Zero;
        pool.Return(first);
        pool.Return(first);
        Assert.False(first.Active);
        Assert.Same(first, pool.Take());
        Assert.Equal((new Vector3(2), Vector3.Zero), (first.Transform.LocalScale, first.Transform.Position));

        var second = pool.Take();
        Assert.NotSame(first, second);
        first.Destroy(); // at the end of the frame
        pool.ReturnAll();
        Assert.Same(second, pool.Take());
        var third = pool.Take();
        Assert.NotSame(first, third);
        third.DestroyNow();
        Assert.True(pool.Take().ActiveInScene);
        Assert.Equal(2, pool.Count);
    }

    [Fact]
    public void No_tween_follows_a_copy_into_its_next_use()
    {
        var pool = new CopyPool(Template("""{ "name": "Coin", "children": [{ "name": "Shine" }] }"""));
        var coin = pool.Take();
        var shine = coin.Children[0].Transform;
        var told = 0;
        coin.Transform.MoveXTo(1, 0.5f).OnComplete(() => told++);
        var endless = Tweens.Sequence().Append(shine.ScaleTo(2, 0.1f)).Append(shine.ScaleTo(1, 0.1f)).Loops(-1);
        Tweens.Sequence().Append(coin.Transform.MoveYTo(1, 0.1f)).Call(() => told += 10);
        Play.RunFrames(2);
        pool.Return(coin);
        Assert.Same(coin, pool.Take());
        shine.LocalScale = Vector3.One;
        Play.Run(1);
        Assert.Equal((Vector3.Zero, Vector3.One, 10), (coin.Transform.Position, shine.LocalScale, told));
        Assert.True(endless.IsDone);
    }

    [Fact]
    public void A_rectangle_that_a_layout_has_moved_comes_back_in_its_size_and_place()
    {
        var canvas = Scene.Create("Canvas").Add<Canvas>().Object;
        var list = Scene.Create("List", canvas).Add<VerticalLayout>();
        (list.ControlWidth, list.ExpandWidth) = (true, true);
        var pool = new CopyPool(Template("""{ "name": "Entry", "UiRect": { "SizeDelta": [40, 20] } }"""));
        var entry = pool.Take(list.Object).Get<UiRect>();
        Play.RunFrames();
        Assert.Equal((100, 40), (entry.Size.X, entry.LocalPosition.Y));

        entry.LocalPosition += Vector3.UnitZ;
        pool.Return(entry.Object);
        pool.Take(canvas);
        Assert.Equal((new Vector2(40, 20), Vector3.Zero), (entry.Size, entry.LocalPosition));
    }

    [Fact]
    public void What_a_destroyed_screen_gives_back_goes_with_it_if_its_end_was_told()
    {
        Diary.Lines.Clear();
        var pool = new CopyPool(Template("""{ "namespace": "Engine.Tests", "name": "Entry", "Diary": {} }"""));
        pool.Warm(1);
        var screen = Scene.Create("Screen").Add<Borrower>();
        var entry = pool.Take(screen.Object);
        screen.Pool = pool;
        screen.Object.DestroyNow();
        Assert.True(entry == null);
        Assert.True(pool.Take().Get<Diary>().IsRunning);
        Assert.Equal(["create", "enable", "disable", "destroy", "create", "enable"], Diary.Lines.Select(static line => line["Entry(Clone) ".Length..]));
    }

    [Fact]
    public void There_is_one_of_a_service_until_it_is_destroyed()
    {
        var one = Scene.One<SoundListener>();
        Assert.Same(one, Scene.One<SoundListener>());
        one.Object.DestroyNow();
        var authored = Scene.Create("Ears").Add<SoundListener>();
        Assert.Same(authored, Scene.One<SoundListener>());
    }

    private sealed class Borrower : Component
    {
        public CopyPool? Pool;

        protected override void OnDestroy() => Pool!.ReturnAll();
    }
}
