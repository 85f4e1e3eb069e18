using ElasticRings;
using Engine;
using Side = ElasticRings.E_HeadOrEnd;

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
            var free = Find(IsFree);
            if (free != null)
                Release(game, free);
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
        var below = Scene.FindAll<Ring>().Single(static ring => ring.pedestalHead.isCollider || ring.pedestalEnd.isCollider);
        Release(game, below.pedestalHead);
        Assert.True(below.IsAtRest(Side.Head));

        Release(game, Scene.FindAll<Ring>()[^1].pedestalEnd); // the one above
        Assert.False(below.pedestalHead.isCollider);
        Assert.True(below.pedestalEnd.Object.ActiveInScene);
    }

    /// <summary>Two moles are tapped almost together: the band above is still there when that from below arrives.</summary>
    [Fact]
    public void Nobody_leans_on_a_band_that_runs_away()
    {
        using var game = Play<ElasticRingsEnter>(level: 8);
        var (below, above) = (Scene.FindAll<Ring>().Find(static ring => ring.Object.Parent!.Name == "Tang")!, Scene.FindAll<Ring>().Find(static ring => ring.Object.Parent!.Name == "Berry")!);
        below.pedestalHead.OcclusionDetectionEnable();
        game.RunFrames(8);
        above.pedestalEnd.OcclusionDetectionEnable();
        game.Run(1);
        Assert.False(above.IsLocked);
        Assert.Equal(0, below.LookAhead(Side.Head).Distance, 0.01f);
    }

    [Fact]
    public void A_band_that_is_not_pulled_back_snaps_to_the_one_above_it()
    {
        using var game = Play<ElasticRingsEnter>(level: 2);
        var (above, below) = (Scene.FindAll<Ring>()[0], Scene.FindAll<Ring>()[1]);
        var rest = below.HeadPos.X;
        Release(game, below.pedestalHead);
        var stop = below.HeadPos.X;
        Assert.True(above.IsLocked);
        Release(game, above.pedestalHead); // it says no
        Assert.False(above.IsGone);

        game.Press(PlayedLevel.PointOf(below.dragBoxHead.Transform.Position));
        game.MoveTo(PlayedLevel.PointOf(below.pedestalHead.Transform.Position));
        game.RunFrames(4);
        Assert.InRange(below.HeadPos.X, stop + 0.02f, rest - 0.02f);
        game.Release();
        game.Run(seconds: 0.5f);
        Assert.Equal(stop, below.HeadPos.X, 0.001f);
        Assert.True(above.IsLocked);
    }

    [Fact]
    public void A_band_is_heard_once_while_a_finger_pulls_it_to_and_fro()
    {
        using var game = Play<ElasticRingsEnter>(level: 2);
        var band = Scene.FindAll<Ring>()[1];
        Release(game, band.pedestalHead);
        game.Press(PlayedLevel.PointOf(band.dragBoxHead.Transform.Position));
        foreach (var mole in (ReadOnlySpan<Pedestal>)[band.pedestalHead, band.pedestalEnd, band.pedestalHead])
        {
            game.MoveTo(PlayedLevel.PointOf(mole.Transform.Position));
            game.RunFrames(4);
        }

        var sounds = PlayAudios.Instance;
        Assert.Single(sounds.FindAll<SoundSource>(), source => source.Clip == sounds.allClips[SoundKind.Stretch]);
    }

    [Fact]
    public void Of_ends_that_lie_side_by_side_the_finger_takes_the_nearest()
    {
        using var game = Play<ElasticRingsEnter>(level: 3);
        var (berry, sun) = (Scene.FindAll<Ring>()[1], Scene.FindAll<Ring>()[2]);
        Release(game, sun.pedestalEnd);
        Release(game, berry.pedestalHead);
        Release(game, berry.pedestalEnd);
        PullBack(game, berry.pedestalHead);
        PullBack(game, sun.pedestalEnd);
    }

    [Fact]
    public void A_thumb_that_covers_two_ends_takes_the_one_along_whose_way_it_goes()
    {
        using var game = Play<ElasticRingsEnter>(level: 3);
        var (berry, sun) = (Scene.FindAll<Ring>()[1], Scene.FindAll<Ring>()[2]);
        Release(game, sun.pedestalEnd);
        Release(game, berry.pedestalHead);
        PullBack(game, sun.pedestalEnd, from: berry.dragBoxHead);
        Assert.False(berry.IsAtRest(Side.Head));
    }

    private static bool IsFree(Pedestal end) => end.ring.LookAhead(SideOf(end)).Stopper == null;

    private static Side SideOf(Pedestal end) => end.isHead ? Side.Head : Side.End;

    private static Pedestal? Find(Predicate<Pedestal> fits) => Scene.FindAll<Ring>()
        .Where(static ring => !ring.IsGone && !ring.IsLocked)
        .SelectMany(static ring => new[] { ring.pedestalHead, ring.pedestalEnd })
        .FirstOrDefault(end => end.ring.IsAtRest(SideOf(end)) && fits(end));

    private static void Release(PlayedLevel game, Pedestal end)
    {
        game.Tap(PlayedLevel.PointOf(end.ring.DragBoxOf(SideOf(end)).Transform.Position));
        game.Run(seconds: 0.7f);
    }

    /// <summary>Each band lies over the next: one has to lean for a while, so that another comes free.</summary>
    private static void OpenRing(PlayedLevel game)
    {
        foreach (var ring in Scene.FindAll<Ring>())
        {
            foreach (var end in new[] { ring.pedestalHead, ring.pedestalEnd })
            {
                Release(game, end);
                var free = Find(IsFree);
                if (free != null)
                    Release(game, free);
                PullBack(game, end);
                if (Find(IsFree) != null)
                    return;
            }
        }
    }

    /// <param name="from">Where the finger presses, if not on that end.</param>
    private static void PullBack(PlayedLevel game, Pedestal end, DragBox? from = null)
    {
        game.Press(PlayedLevel.PointOf((from != null ? from : end.ring.DragBoxOf(SideOf(end))).Transform.Position));
        game.MoveTo(PlayedLevel.PointOf(end.Transform.Position));
        game.Run(seconds: 1);
        game.Release();
        Assert.True(end.ring.IsAtRest(SideOf(end)));
    }
}
