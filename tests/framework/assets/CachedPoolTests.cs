using Engine;
using War.Base;

namespace Framework.Tests;

public class CachedPoolTests : PoolTest
{
    [Fact]
    public void What_came_back_first_goes_out_first_and_at_once()
    {
        var (first, second) = (Borrow()!, Borrow()!);
        SceneObjectPool.ReleaseWithCache("card", second);
        SceneObjectPool.ReleaseWithCache("card", first);
        Assert.False(first.ActiveInScene);
        Assert.Equal([first, second], SceneObjectPool.GetUnusedCachedSceneObjectPool().Select(static info => info.sceneObject));

        SceneObject? again = null;
        SceneObjectPool.GetAsyncWithCache("card", "peg", null, obj => again = (SceneObject?)obj, false);
        Assert.Same(second, again);
        Assert.Same(second, Assert.Single(SceneObjectPool.GetUsedCachedSceneObjectPool()).sceneObject);

        SceneObjectPool.ClearAllCachePool();
        Assert.Same(first, Lend());
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_full_cache_gives_back_what_lay_there_longest()
    {
        var objects = Enumerable.Range(0, 22).Select(_ => Borrow()!).ToList();
        foreach (var obj in objects)
            SceneObjectPool.ReleaseWithCache("card", obj);

        Assert.Equal(20, SceneObjectPool.GetUnusedCachedSceneObjectPool().Count);
        Assert.Equal([objects[0], objects[1]], Scene.Roots.First(static root => root.Name == "Pool").Children);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Nothing_is_idle_in_two_places()
    {
        var (a, b, c) = (Borrow()!, Borrow()!, Borrow()!);
        SceneObjectPool.ReleaseWithCache("card", a);
        SceneObjectPool.ReleaseWithCache("card", a);
        SceneObjectPool.Release(b); // straight to the pool
        SceneObjectPool.ReleaseWithCache("card", b);
        c.DestroyNow();
        SceneObjectPool.ReleaseWithCache("card", c);
        Assert.Equal(4, TakeErrors().Length);

        Assert.Equal(3, new[] { Borrow(), Borrow(), Borrow() }.Distinct().Count());
        SceneObjectPool.Release(a);
        SceneObjectPool.Release(b);
        SceneObjectPool.Clear(false);
        Assert.Equal(1, LoadsOf("peg")); // the third is still out
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Without_an_object_the_answer_is_none()
    {
        Assert.Null(Borrow("nowhere"));
        Assert.Empty(SceneObjectPool.GetUsedCachedSceneObjectPool());
    }

    private SceneObject? Borrow(string bundle = "peg")
    {
        SceneObject? lent = null;
        SceneObjectPool.GetAsyncWithCache("card", bundle, null, obj => lent = (SceneObject?)obj, false);
        Play.RunFrames(lent == null ? 5 : 0);
        return lent;
    }
}
