using System.Numerics;
using Engine;
using Vesk.MergeDinosaur;

namespace MiniGames.Tests.DinoMerge;

public sealed class DinoMergeTests
{
    [Theory]
    [Levels(1, 10)]
    public void Whoever_merges_what_he_can_wins(int level)
    {
        using var game = new PlayedLevel("dinomerge", level).Load();
        game.Save("start");
        MergeAll(game);
        var strongest = Scene.FindAll<ItemContain>().Where(static one => one.Object.Name.StartsWith("dino")).MaxBy(static one => one.Object.Name)!;
        game.Draw(PointOf(strongest), PlayedLevel.PointOf(new Vector3(0, 0.6f, -1.4f)));
        game.Run(0.6f);
        game.Save("merged");
        game.Tap("Fight");
        game.Run(3);
        game.Save("fight");
        game.RunToEnd(60);
        game.Run(0.8f);
        game.Save("end");
        Assert.Empty(game.Errors);
        Assert.True(game.Won);
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(4, false)]
    [InlineData(5, false)]
    [InlineData(6, false)]
    [InlineData(10, false)]
    public void Whoever_merges_nothing_wins_only_at_first(int level, bool won)
    {
        using var game = new PlayedLevel("dinomerge", level).Load();
        game.Tap("Fight");
        game.RunToEnd(65);
        game.Run(0.8f);
        game.Save("unmerged");
        Assert.Empty(game.Errors);
        Assert.Equal(won, game.Won);
    }

    [Fact]
    public void No_stone_that_still_flies_fells_who_has_won()
    {
        using var game = new PlayedLevel("dinomerge", 5).Load();
        MergeAll(game);
        Chance.State = 0; // then the last caveman throws one
        game.Tap("Fight");
        game.RunToEnd(60);
        var winners = Scene.FindAll<ItemContain>().FindAll(IsCheering);
        game.Run(0.8f);
        Assert.All(winners, static winner => Assert.True(IsCheering(winner)));

        static bool IsCheering(ItemContain one) => one.Get<Animation>().Clip!.Name == "cheer";
    }

    private static void MergeAll(PlayedLevel game)
    {
        while (FindPair() is var (one, other))
        {
            game.Draw(PointOf(one), PointOf(other));
            game.Run(0.1f);
        }
    }

    /// <summary>Two equal dinosaurs that can become a larger one, the smallest first.</summary>
    private static (ItemContain One, ItemContain Other)? FindPair()
    {
        var pair = Scene.FindAll<ItemContain>().Where(static one => one.item_obj != null).GroupBy(static one => one.Object.Name).Where(static kind => kind.Count() > 1).MinBy(static kind => kind.Key);
        return pair == null ? null : (pair.First(), pair.Last());
    }

    private static Vector2 PointOf(ItemContain dinosaur) => PlayedLevel.PointOf(dinosaur.Transform.Position + new Vector3(0, 0.6f, 0));
}
