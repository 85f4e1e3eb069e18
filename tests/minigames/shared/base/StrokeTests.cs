using System.Numerics;
using Engine;

namespace MiniGames.Tests.Every;

/// <summary>What a finger has begun when a dialog takes it away never was.</summary>
public sealed class StrokeTests
{
    private const int Strokes = 4;

    // There a finger acts as soon as it presses, or all along its way.
    private static readonly string[] actingAtOnce =
    [
        "boxrunner", "castleraid", "doganddog", "duckcrossing", "fendrjujijuren", "holeboss", "hookdemolition", "levelrunner",
        "platescrews", "ropetangle", "ropetangledoll", "trampolinerace", "veskextremehole", "wexoshadowtrick",
    ];

    public static IEnumerable<TheoryDataRow<string>> Games => EveryGameTests.Games.Select(static game => new TheoryDataRow<string>(game));

    [Theory]
    [MemberData(nameof(Games))]
    public void A_stroke_that_is_called_off_leaves_nothing(string game)
    {
        if (actingAtOnce.Contains(game))
            return;

        var level = (Content.CardOf(game).Levels + 1) / 2;
        var points = new List<Vector2>();
        var untouched = Play(touches: false);
        Assert.DoesNotContain(Traces.Compare(untouched, Play(touches: true)), static trace => trace[0] == '+');

        // In both cases with the same dialogs, so that the same time passes.
        List<string> Play(bool touches)
        {
            using var played = new PlayedLevel(game, level, isFilmed: touches).Load();
            var player = new RandomPlayer(seed: 1);
            for (var i = 0; i < Strokes; i++)
            {
                if (!touches)
                    points.AddRange([player.PickPoint(), player.PickPoint()]);
                played.RunFrames(20);
                Draw(played, points[2 * i], points[(2 * i) + 1], touches);
            }

            played.Run(0.5f);
            Assert.Empty(played.Errors);
            return Traces.Read();
        }
    }

    /// <summary>Begins a short stroke, which takes little ink, and lifts the finger over a dialog.</summary>
    private static void Draw(PlayedLevel played, Vector2 from, Vector2 to, bool touches)
    {
        const float step = 12;
        const int steps = 12;
        var way = step * Vector2.Normalize(to - from + Vector2.One);
        Touch(InputKind.Down, from);
        for (var i = 1; i <= steps; i++)
            Touch(InputKind.Move, from + (i * way));

        var scale = Time.Scale;
        played.Game.Pause();
        Time.Scale = 0;
        Touch(InputKind.Move, to);
        Touch(InputKind.Up, to);
        played.RunFrames(5);
        Time.Scale = scale;
        played.Game.Resume();

        void Touch(InputKind kind, Vector2 place)
        {
            if (touches)
                Input.Post(new InputEvent(kind, place));
            played.RunFrames();
        }
    }
}
