using System.Numerics;
using Engine;
using MiniGames.Tests;

namespace Client.Tests;

/// <summary>
/// Whatever else fingers, dialogs and new starts do in the middle of a stroke, a game bears it. STORM=3 plays each level three
/// times, STORM=7/3 the seventh level by the chance of the third time; GAME names the only game to be played.
/// </summary>
public sealed class StormTests
{
    private const int Length = 400; // frames

    public static IEnumerable<TheoryDataRow<string, int, int>> Storms =>
        from game in Environment.GetEnvironmentVariable("GAME") is { Length: > 0 } one ? [one] : Content.Games
        let levels = Content.CardOf(game).Levels
        from storm in Choose(levels, Environment.GetEnvironmentVariable("STORM") ?? "")
        select new TheoryDataRow<string, int, int>(game, storm.Level, storm.Seed);

    [Theory]
    [MemberData(nameof(Storms))]
    public void After_a_storm_a_game_starts_over_as_ever(string game, int level, int seed)
    {
        using var client = new PlayedClient("/Playing", "--game", game, "--level", level.ToString());
        var strokes = new List<Vector2[]>();
        var (before, answered) = StartOver(client, strokes);
        var storm = new Storm(client, seed);
        while (storm.Frame < Length && client.Errors.Count == 0)
            storm.Step();

        var last = storm.Last;
        if (client.Errors.Count == 0)
            storm.Calm();
        if (client.Errors.Count == 0 && !PlayedClient.Shows("/Playing"))
            return; // Escape has met a result, and led to the lobby

        var faults = client.Errors;
        if (faults.Count == 0)
        {
            var (after, answers) = StartOver(client, strokes);
            faults.AddRange(Traces.Compare(before, after));
            if (answered && !answers)
                faults.Add("Strokes that did something at first do nothing any more.");
        }

        if (faults.Count > 0)
            Assert.Fail($"GAME={game} STORM={level}/{seed}\n{string.Join('\n', faults.Take(10))}\nin frame {storm.Frame}, after {last}");
    }

    private static IEnumerable<(int Level, int Seed)> Choose(int levels, string asked)
    {
        if (asked == "")
            return [((levels + 1) / 2, 1)];
        if (asked.Split('/') is [var level, var seed])
            return [(int.Parse(level), int.Parse(seed))];
        return from one in Enumerable.Range(1, levels) from time in Enumerable.Range(1, int.Parse(asked)) select (one, time);
    }

    /// <summary>Begins the level anew, and tells what it is like, and whether a few strokes change anything.</summary>
    /// <param name="strokes">Those of the first time.</param>
    private static (List<string> Level, bool Answers) StartOver(PlayedClient client, List<Vector2[]> strokes)
    {
        Uncover(client);
        client.Tap("/Playing/Header/Again");
        Uncover(client);
        var yes = Scene.FindAll<Button>().Select(static button => button.Object.Path).FirstOrDefault(static path => path.EndsWith("/Question/Yes"));
        if (yes != null)
        {
            client.Tap(yes); // the game asks before it takes away what was built
            Uncover(client);
        }

        var level = Traces.Read();
        var player = new RandomPlayer(seed: 1);
        for (var i = 0; i < 3; i++)
        {
            if (strokes.Count == i)
                strokes.Add([player.PickPoint(), player.PickPoint(), player.PickPoint()]);
            client.Drag(strokes[i]);
        }

        client.Run(0.5f);
        return (level, Traces.Compare(level, Traces.Read()).Count > 0);
    }

    private static void Uncover(PlayedClient client)
    {
        for (var frame = 0; frame < 90 || PlayedClient.Shows("/Playing/Cover"); frame++)
        {
            Assert.True(frame < 6000, "The level never begins.");
            Chance.State = 0; // some levels look different each time
            client.RunFrames();
        }
    }
}
