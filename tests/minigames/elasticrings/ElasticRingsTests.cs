using ElasticRings;
using Engine;

namespace MiniGames.Tests.ElasticRings;

public sealed class ElasticRingsTests : GameTest
{
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5), InlineData(6), InlineData(7), InlineData(8), InlineData(9), InlineData(10)]
    public void Every_level_can_be_won(int level)
    {
        using var game = Play<ElasticRingsEnter>(level);
        for (var taps = 0; taps < 20 && game.Won == null; taps++)
        {
            if (Find(IsFree) is { } end)
                Release(game, end);
            else
                OpenRing(game);
        }

        Assert.True(game.Won);
        game.Run(seconds: 1.5f);
    }

    [Fact]
    public void A_mole_below_another_one_cannot_let_go()
    {
        using var game = Play<ElasticRingsEnter>(level: 10);
        var below = Scene.FindAll<Ring>().Single(static ring => ring.Head.Pedestal.isCollider || ring.End.Pedestal.isCollider);
        Release(game, below.Head);
        Assert.True(below.Head.IsAtRest);

        Release(game, Scene.FindAll<Ring>()[^1].End); // the one above
        Assert.False(below.Head.Pedestal.isCollider);
        Assert.True(below.End.Pedestal.Object.ActiveInScene);
    }

    [Fact]
    public void A_band_that_is_not_pulled_back_snaps_to_the_one_above_it()
    {
        using var game = Play<ElasticRingsEnter>(level: 2);
        var (above, below) = (Scene.FindAll<Ring>()[0], Scene.FindAll<Ring>()[1]);
        Release(game, below.Head);
        var stop = below.Head.Pull;
        Assert.True(above.IsLocked);
        Release(game, above.Head); // it says no
        Assert.False(above.IsGone);

        game.Press(PlayedLevel.PointOf(below.Head.Handle.Transform.Position));
        game.MoveTo(PlayedLevel.PointOf(below.Head.Pedestal.Transform.Position));
        game.RunFrames(4);
        Assert.InRange(below.Head.Pull, below.Head.RestPull + 1, stop - 1);
        game.Release();
        game.Run(seconds: 0.5f);
        Assert.Equal(stop, below.Head.Pull, 0.01f);
        Assert.True(above.IsLocked);
    }

    private static bool IsFree(RingEnd end) => end.Handle.Get<Ring>(In.Parents).LookAhead(end).Stopper == null;

    private static RingEnd? Find(Predicate<RingEnd> fits) => Scene.FindAll<Ring>()
        .Where(static ring => !ring.IsGone && !ring.IsLocked)
        .SelectMany(static ring => new[] { ring.Head, ring.End })
        .FirstOrDefault(end => end.IsAtRest && fits(end));

    private static void Release(PlayedLevel game, RingEnd end)
    {
        game.Tap(PlayedLevel.PointOf(end.Handle.Transform.Position));
        game.Run(seconds: 0.7f);
    }

    /// <summary>Each band lies over the next: one has to lean for a while, so that another comes free.</summary>
    private static void OpenRing(PlayedLevel game)
    {
        foreach (var ring in Scene.FindAll<Ring>())
        {
            foreach (var end in new[] { ring.Head, ring.End })
            {
                Release(game, end);
                if (Find(IsFree) is { } free)
                    Release(game, free);
                PullBack(game, end);
                if (Find(IsFree) != null)
                    return;
            }
        }
    }

    private static void PullBack(PlayedLevel game, RingEnd end)
    {
        game.Press(PlayedLevel.PointOf(end.Handle.Transform.Position));
        game.MoveTo(PlayedLevel.PointOf(end.Pedestal.Transform.Position));
        game.Run(seconds: 1);
        game.Release();
        Assert.True(end.IsAtRest);
    }
}
