using MiniGames.Tests.ThiefBoard;
using ThiefBoard;

namespace MiniGames.Tests.Filmed;

/// <summary>For ./film: how a level looks when nobody plays it, and when somebody plays it without a thought.</summary>
public sealed class FilmTests
{
    private const int Tries = 10;
    private const float Patience = 45;

    public static IEnumerable<TheoryDataRow<string, int>> Levels()
    {
        if (Film.Folder == null || Environment.GetEnvironmentVariable("GAME") is not { Length: > 0 } game)
            yield break;

        var asked = Environment.GetEnvironmentVariable("FILMED_LEVEL");
        var card = Content.CardOf(game);
        for (var level = 1; level <= card.Levels; level++)
            if (string.IsNullOrEmpty(asked) || asked == level.ToString())
                yield return new TheoryDataRow<string, int>(game, level);
    }

    [Theory(SkipTestWithoutData = true)]
    [MemberData(nameof(Levels))]
    public void Nobody_plays(string game, int level)
    {
        using var played = new PlayedLevel(game, level).Load();
        played.RunToEnd(15);
    }

    [Theory(SkipTestWithoutData = true)]
    [MemberData(nameof(Levels))]
    public void Random_play(string game, int level)
    {
        int won = 0, lost = 0;
        for (var seed = 1; seed <= Tries; seed++)
        {
            using var played = new PlayedLevel(game, level, isFilmed: seed == 1).Load();
            var result = ChessManager.Instance != null ? BoardTest.PlayAtRandom(played, seed, Patience) : new RandomPlayer(seed).Play(played, Patience);
            won += result == true ? 1 : 0;
            lost += result == false ? 1 : 0;
        }

        File.AppendAllText(Path.Combine(Film.Folder!, game + ".txt"), $"level {level}: random play wins {won} and loses {lost} of {Tries}\n");
    }
}
