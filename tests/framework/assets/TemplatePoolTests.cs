using Engine;
using GenericObjectPool;
using War.Base;
using War.Common;

namespace Framework.Tests;

public class TemplatePoolTests : PoolTest
{
    private readonly SceneObject template;

    public TemplatePoolTests() => template = Scene.Create("Arrow");

    [Fact]
    public void Copies_are_lent_again()
    {
        var (first, second) = (TemplateObjectPool.Get(template)!, TemplateObjectPool.Get(template)!);
        TemplateObjectPool.Release(first, destroy: false);
        TemplateObjectPool.Release(first, destroy: false);
        TemplateObjectPool.Release(template, destroy: true);
        Assert.True(template != null);
        Assert.Same(first, TemplateObjectPool.Get(template));
        Assert.NotSame(first, TemplateObjectPool.Get(template));

        TemplateObjectPool.Release(second, destroy: true);
        TemplateObjectPool.Release(first, destroy: false);
        TemplateObjectPool.Clear();
        Play.RunFrames(1);
        Assert.True(first == null && second == null);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Copies_outlive_the_loading_of_scenes()
    {
        var lent = new[] { new TemplatePool<SceneObject>(template).Get(), (SceneObject?)TemplateObjectPool.Get(template) };
        LoadNext();
        Assert.True(template == null);
        Assert.DoesNotContain(lent, static copy => copy == null);
    }

    /// <summary>The screen in which a copy was used goes all the same.</summary>
    [Fact]
    public void A_copy_that_is_lent_again_keeps_no_tree_in_which_it_stands()
    {
        var pool = new TemplatePool<SceneObject>(template);
        var (screen, copy) = (Scene.Create("Screen"), pool.Get()!);
        copy.SetParent(screen);
        pool.Release(copy, destroy: false);
        Assert.Same(copy, pool.Get());
        LoadNext();
        Assert.True(screen == null);
    }

    [Fact]
    public void Counts_are_right_though_others_destroy_copies()
    {
        var pool = new TemplatePool<EngineObject>(template);
        var copies = Enumerable.Range(0, 3).Select(_ => pool.Get()!).ToList();
        pool.Release(copies[0], destroy: false);
        pool.Release(copies[1], destroy: false);
        Assert.Equal((3, 2, 1), (pool.countAll, pool.countInactive, pool.countActive));

        copies[1].DestroyNow();
        Assert.Same(copies[0], pool.Get());
        copies[0].DestroyNow();
        pool.Release(copies[0], destroy: false);
        Assert.False(pool.Clear());
        pool.Release(copies[2], destroy: false);
        Assert.True(pool.Clear());
        Assert.Equal(0, pool.countAll);
    }

    [Fact]
    public void Effects_are_kept_once_that_is_switched_on()
    {
        var place = Scene.Create("Place").Transform;
        var once = Show()!;
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffFx, once);
        Play.RunFrames(1);
        Assert.True(once == null);

        SceneObjectPool.GetTemplatePool()!.SetActive(PoolType.BuffFx, true);
        var effects = Enumerable.Range(0, 21).Select(_ => Show()!).ToList();
        Assert.All(effects, effect => Assert.Same(place.Object, effect.Parent));
        foreach (var effect in effects)
            SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffFx, effect);
        Assert.True(effects[0] == null && effects[1] != null);

        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffFx, effects[20]);
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffFx, template);
        Assert.Equal(["Object released to its pool twice."], TakeErrors());
        Assert.True(template != null);

        effects[19].DestroyNow();
        Assert.Same(effects[20], Show());
        Assert.Same(effects[18], Show());
        Assert.True(effects[18].ActiveInScene);

        SceneObjectPool.Destroy();
        SceneObjectPool.Initialize();
        Assert.True(effects[1] == null && effects[18] != null);
        Assert.NotNull(Show());
        Assert.Empty(Play.Errors);

        SceneObject? Show() => SceneObjectPool.GetTemplatePoolSceneObject(template, PoolType.BuffFx, place, false);
    }

    [Fact]
    public void Effects_begin_anew()
    {
        var spark = Template("""{ "name": "Spark", "ParticleSystem": { "Loop": false, "Duration": 9, "Rate": 100, "Lifetime": 9 } }""");
        var pool = new SceneObjectPool<PoolType>(Copies.MakeRoot("Root").Transform);
        Assert.True(pool.GetElement(PoolType.HudEffect, spark, null, false, out var effect));
        Play.Run(1);
        var particles = effect.Get<ParticleSystem>();
        Assert.InRange(particles.ParticleCount, 90, 110);

        pool.ReleaseElement(PoolType.HudEffect, effect);
        Assert.False(pool.GetElement(PoolType.HudEffect, spark, null, false, out effect));
        effect.SetParent(null);
        Assert.Equal(0, particles.ParticleCount);
        Play.Run(0.5f);
        Assert.InRange(particles.ParticleCount, 40, 60);
    }

    [Fact]
    public void What_a_script_gives_back_by_mistake_is_lent_to_nobody()
    {
        var pool = new CorePool<object>();
        pool.ReleaseElement(null, null);
        Assert.NotNull(pool.GetElement());
        Assert.StartsWith("GetElement Null element", Assert.Single(Play.Errors));
    }

    [Fact]
    public void A_class_pool_lends_nothing_twice()
    {
        var pool = new ClassPool<List<int>>(null, static list => list.Clear());
        var (first, second) = (pool.Get(), pool.Get());
        first.Add(1);
        pool.Release(first);
        pool.Release(second);
        pool.Release(first);

        Assert.Equal((2, 2, 0), (pool.countAll, pool.countInactive, pool.countActive));
        Assert.NotSame(pool.Get(), pool.Get());
        Assert.Empty(first);
        Assert.Equal("Object released to its pool twice.||", Assert.Single(Play.Errors));
    }

    private void LoadNext()
    {
        Write("next.scene", "{}");
        Scene.Files.Add("next.scene");
        Scene.Load("next");
        Play.RunFrames();
    }
}
