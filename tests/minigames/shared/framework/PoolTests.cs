using System.Numerics;
using BraskG;
using BraskG.Pool;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class NorthPools : BraskPoolMgr<North>;

public sealed class NorthSounds : BraskSfxMgr<North>;

public sealed class NorthEffects : VfxMgr<North>;

public sealed class PoolTests : EngineTest
{
    private readonly SceneObject ball;

    public PoolTests()
    {
        Games.Open<North, NorthEntry>().Object.Add<NorthPools>();
        ball = Template("""{ "name": "Ball", "SoundSource": {} }""");
        Play.RunFrames(3);
        North.WarmPool("Ball", ball, 2);
    }

    [Fact]
    public void Objects_go_round()
    {
        var first = North.PoolObject("Ball", Vector3.One, Quaternion.Identity)!;
        var second = North.PoolObject("Ball")!;
        Assert.True(first.ActiveInScene);
        Assert.Equal(Vector3.One, first.Transform.Position);
        Assert.NotSame(first, second);

        North.ReturnObject(first);
        Assert.False(first.ActiveInScene);
        Assert.Same(first, North.PoolObject<SoundSource>("Ball")!.Object);
        Assert.NotNull(North.PoolObject("Ball")); // a third one is made
        Assert.Null(North.PoolObject("Bat"));
        Assert.Equal(["no pool : Bat"], Play.Errors);
    }

    [Fact]
    public void Destroyed_objects_are_replaced()
    {
        var (idle, used) = (North.PoolObject("Ball")!, North.PoolObject("Ball")!);
        North.ReturnObject(idle);
        idle.DestroyNow();
        used.DestroyNow();
        Assert.True(North.PoolObject("Ball")!.ActiveInScene);
        Assert.True(North.PoolObject("Ball")!.ActiveInScene);
        Assert.Equal(2, Scene.FindAll<SoundSource>(hidden: true).Count);
    }

    [Fact]
    public void What_comes_from_no_pool_or_goes_for_good_is_destroyed()
    {
        var (stranger, used) = (Scene.Create(ball), North.PoolObject("Ball")!);
        North.ReturnObject(stranger);
        North.ReturnObject(used, returnToPool: false);
        var others = new[] { North.PoolObject("Ball")!, North.PoolObject("Ball")! };
        Play.RunFrames();
        Assert.DoesNotContain(others, static other => other == null);
        Assert.True(stranger == null);
        Assert.True(used == null);
    }

    [Fact]
    public void Sounds_and_effects_come_back_after_their_time()
    {
        var sounds = Scene.Create("Sounds").Add<NorthSounds>();
        sounds.template = ball.Get<SoundSource>();
        sounds.dict["hit"] = new SoundClip(new short[SoundClip.UsualRate * 10]);
        Assert.Null(sounds.PlaySfxForAWhile("hit", 2)); // not ready yet
        Play.RunFrames();

        var once = sounds.PlaySfxForAWhile("hit", 2, 1.5f)!;
        var looped = sounds.PlaySfx("hit")!;
        Assert.Null(sounds.PlaySfx("miss"));
        Assert.Equal((1, 1.5f, "as:hit"), (once.Volume, once.Pitch, once.Object.Name));

        var effects = Scene.Create("Effects").Add<NorthEffects>();
        Assert.Null(effects.PlayVfxForAWhile("Ball", 1, Vector3.One, scaler: new Vector3(2)));
        var effect = effects.Object.Children[0];
        Assert.Equal(new Vector3(2), effect.Transform.LocalScale);

        Play.Run(1.1f);
        Assert.False(effect.ActiveInScene);
        Assert.Equal(Vector3.One, effect.Transform.LocalScale);
        Assert.True(once.IsPlaying);

        Play.Run(1);
        Assert.False(once.Object.ActiveInScene);
        Assert.True(looped.IsPlaying);
        sounds.BackSfx(looped);
        Assert.False(looped.IsPlaying);

        effects.PlayVfxForAWhile("Ball", 1, Vector3.One, scaler: new Vector3(2));
        var returned = effects.Object.Children[^1];
        North.ReturnObject(returned); // before its time
        while (!returned.Active)
            effects.PlayVfxForAWhile("Ball", 3, Vector3.One);
        Play.Run(1.5f);
        Assert.Equal((true, Vector3.One), (returned.ActiveInScene, returned.Transform.LocalScale));

        sounds.Object.Active = false;
        Assert.True(sounds.PlaySfxForAWhile("hit", 1)!.IsPlaying);
        sounds.Object.Active = true;

        var early = sounds.PlaySfxForAWhile("hit", 1, 1.5f)!;
        sounds.BackSfx(early);
        for (var i = 0; i < 5; i++) // one of these gets the same player
            sounds.PlaySfx("hit");
        Play.Run(2);
        Assert.True(early.IsPlaying);
        Assert.Equal(["Sound not found: miss"], Play.Errors);
    }

    /// <summary>The manager goes with each level that starts over.</summary>
    [Fact]
    public void Sounds_stay_as_loud_as_the_host_wants_them()
    {
        BraskSfxMgr<North>.effectVolume = 0.5f;
        Scene.Create("Sounds").Add<NorthSounds>().Object.DestroyNow();
        Assert.Equal(0.5f, BraskSfxMgr<North>.effectVolume);
        BraskSfxMgr<North>.effectVolume = 1;
    }

    [Fact]
    public void Collections_are_used_again_but_never_by_another_game()
    {
        var list = XListPool<North>.ToListPooled([1, 2, 3]);
        Assert.Equal([1, 2, 3], list);
        Assert.Throws<ArgumentException>("list", () => XListPool<South>.Free(list));
        XListPool<North>.Free(list);
        Assert.Throws<ArgumentException>("list", () => XListPool<North>.Free(list));
        Assert.Same(list, BraskListPool<North, int>.New());
        Assert.Empty(list);

        var array = XArrayPool<North>.ToArrayPooled([1, 2]);
        XArrayPool<North>.Free(array);
        Assert.Equal(3, ArrayPool<North, int>.New(3).Length);
        Assert.Same(array, ArrayPool<North, int>.New(2));
        Assert.Equal([0, 0], array);
        Assert.Throws<ArgumentException>("array", () => ArrayPool<North, int>.Free(null!));
        Assert.Equal(3, XStackPool<North>.ToStackPooled([1, 2, 3]).Pop());
        Assert.Equal(1, XQueuePool<North>.ToQueuePooled([1, 2, 3]).Dequeue());
    }
}
