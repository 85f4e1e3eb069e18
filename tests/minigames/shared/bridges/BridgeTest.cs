using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using BraskG;
using Bridges;
using Engine;
using Vesk;
using BraskGame = Bridges.BraskGame;

namespace MiniGames.Tests.Bridges;

/// <summary>Builds bridges by finger, from "designs": a line for each, with its level, its name and its bars.</summary>
public abstract class BridgeTest : GameTest
{
    protected static SupportsMgr Bridge => BraskGame.GetMgr<SupportsMgr>()!;

    protected static IEnumerable<TheoryDataRow<int, string>> DesignsOf(string game) =>
        File.ReadLines(Path.Combine(Folder(), "designs", $"{game}.txt")).Select(static line => line.Split(':')[0].Split(' ')).Select(static name => new TheoryDataRow<int, string>(int.Parse(name[0]), name[1]));

    /// <summary>Opens a level and makes its bridge the one of that name.</summary>
    protected static PlayedLevel Build<T>(string folder, int level, string name, string? without = null) where T : IFGame =>
        BuildPlan<T>(level, string.Join(' ', ReadDesign(folder, level, name).Where(bar => bar != without)));

    /// <param name="design">Its bars.</param>
    protected static PlayedLevel BuildPlan<T>(int level, string design) where T : IFGame
    {
        var game = Play<T>(level);
        SkipTutorial(game);
        var toggle = BraskGame.GetMgr<SpanUIMgr>()!.autoConnectToggle!;
        if (toggle.Object.Active && toggle.isOn)
            game.Tap(toggle.Object.Path);

        var bars = design.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Plan.Read).ToList();
        foreach (var (pair, _) in Bridge.connections.ToList())
            if (!bars.Exists(bar => bar.Joins(pair.a.posInGrid, pair.b.posInGrid)))
                TapTwice(game, (pair.a.posInGrid + pair.b.posInGrid) / 2);
        bars.RemoveAll(bar => IsBuilt(bar));
        for (var tries = 0; bars.Count > 0 && tries < 60; tries++)
        {
            var bar = bars[0];
            bars.RemoveAt(0);
            if (!Pull(game, bar))
                bars.Add(bar);
        }

        Assert.Empty(bars);
        return game;
    }

    /// <summary>Whether one habit wins a level: trusses of wood, above the road or below it.</summary>
    protected static bool DoesHabitWin<T>(int level) where T : IFGame
    {
        foreach (var rise in (ReadOnlySpan<float>)[2, -2])
        {
            using var game = BuildByHabit<T>(level, piece: 4, rise);
            Start(game);
            game.Run(seconds: 0.5f);
            if (BraskGame.GetMgr<ProgressMgr>()!.curState == "drawing") // it is too dear
                continue;

            game.RunToEnd(seconds: 15);
            if (game.Won == true)
                return true;
        }

        return false;
    }

    /// <summary>Builds without a thought: a straight road in equal pieces, and for each of them one pull of wood, which connects with all around it.</summary>
    /// <param name="rise">How far above the road the wood meets; below it, if it is negative.</param>
    protected static PlayedLevel BuildByHabit<T>(int level, float piece, float rise) where T : IFGame
    {
        var game = Play<T>(level);
        SkipTutorial(game);
        var (controls, pins) = (BraskGame.GetMgr<SpanUIMgr>()!, BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!.gridPointPos);
        var (start, end) = (pins[0], pins[1]);
        var pieces = (int)MathF.Ceiling((end.X - start.X) / piece);
        var joints = Enumerable.Range(0, pieces + 1).Select(i => GridMgr.Snap(Vector2.Lerp(start, end, i / (float)pieces))).ToList();
        game.Tap(controls.roadBtn!.Object.Path);
        for (var i = 0; i < pieces; i++)
            Pull(game, joints[i], joints[i + 1]);

        var toggle = controls.autoConnectToggle!;
        if (toggle.Object.Active && !toggle.isOn)
            game.Tap(toggle.Object.Path);
        game.Tap(controls.woodBtn!.Object.Path);
        for (var i = 0; i < pieces; i++)
            Pull(game, joints[i], GridMgr.Snap(((joints[i] + joints[i + 1]) / 2) + new Vector2(0, rise)));
        return game;
    }

    protected static void SkipTutorial(PlayedLevel game)
    {
        game.Run(seconds: 0.5f);
        var tutorial = BraskGame.GetMgr<ProgressMgr>()!.tutorialMgr;
        if (tutorial != null)
            tutorial.Finished(skip: true);
        game.Run(seconds: 1.2f);
    }

    /// <summary>Does what the tutorial's hand shows, until it leaves.</summary>
    /// <param name="isQuick">Whether a bar is pulled so fast that the finger is seen nowhere between its ends.</param>
    protected static void FollowHand(PlayedLevel game, bool isQuick = false)
    {
        game.Run(seconds: 0.8f);
        var tutorial = BraskGame.GetMgr<ProgressMgr>()!.tutorialMgr!;
        for (var steps = 0; !tutorial.isFinished && steps < 12; steps++)
        {
            var (step, next) = (tutorial.curStep!, tutorial.curTutorial![tutorial.curTutorial.currentStepIndex + 1]);
            var place = tutorial.targetUvPos * new Vector2(Screen.Width, Screen.Height);
            switch (step.actionType)
            {
                case TutorialActonTpe.DragBegin when isQuick:
                    game.Press(place);
                    game.MoveTo(Seen(next!.position));
                    game.Release();
                    break;
                case TutorialActonTpe.DragBegin:
                    game.Draw(place, Seen(next!.position));
                    break;
                case TutorialActonTpe.PressBegin:
                    game.Press(place);
                    game.Run(seconds: 1.05f);
                    game.MoveTo(Seen(next!.position));
                    game.Run(seconds: 0.2f);
                    game.Release();
                    break;
                case TutorialActonTpe.DoubleClick:
                    game.Tap(place);
                    game.Tap(place);
                    break;
                default:
                    game.Tap(place);
                    break;
            }

            game.Run(seconds: 0.6f);
        }

        Assert.True(tutorial.isFinished);
    }

    protected static void Start(PlayedLevel game) => game.Tap(BraskGame.GetMgr<SpanUIMgr>()!.StartBtn.Object.Path);

    /// <summary>Where a place of the bridge is seen.</summary>
    protected static Vector2 Seen(Vector2 place) => PlayedLevel.PointOf(new Vector3(place, BraskGame.GetMgr<BarCreatorUIMgr>()!.depth));

    protected static void Pull(PlayedLevel game, Vector2 from, Vector2 to) => game.Draw(Seen(from), Seen(to));

    protected static void TapTwice(PlayedLevel game, Vector2 place)
    {
        game.Tap(Seen(place));
        game.Tap(Seen(place));
        game.Run(seconds: 0.5f);
    }

    private static bool IsBuilt(Plan bar) => Bridge.connections.Any(known => bar.Joins(known.Key.a.posInGrid, known.Key.b.posInGrid));

    /// <returns>False if there is no point yet at which it could begin.</returns>
    private static bool Pull(PlayedLevel game, Plan bar)
    {
        var points = BraskGame.GetMgr<GridMgr>()!.allPoints;
        if (!points.ContainsKey(bar.From) && !points.ContainsKey(bar.To))
            return false;

        var controls = BraskGame.GetMgr<SpanUIMgr>()!;
        var button = bar.Kind switch { "Road" => controls.roadBtn, "Wood" => controls.woodBtn, "Rope" => controls.ropeBtn, _ => controls.steelBtn };
        game.Tap(button!.Object.Path);
        var starts = points.ContainsKey(bar.From);
        Pull(game, starts ? bar.From : bar.To, starts ? bar.To : bar.From);
        Assert.True(IsBuilt(bar), $"{bar} can't be built.");
        return true;
    }

    protected static string[] ReadDesign(string game, int level, string name)
    {
        var line = File.ReadLines(Path.Combine(Folder(), "designs", $"{game}.txt")).First(line => line.StartsWith($"{level} {name}:"));
        return line[(line.IndexOf(':') + 1)..].Split(' ', StringSplitOptions.RemoveEmptyEntries);
    }

    protected static Vector2 ReadPlace(string text)
    {
        var parts = text.Split(',');
        return new Vector2(float.Parse(parts[0], CultureInfo.InvariantCulture), float.Parse(parts[1], CultureInfo.InvariantCulture));
    }

    private static string Folder([CallerFilePath] string file = "") => Path.GetDirectoryName(file)!;

    private sealed record Plan(string Kind, Vector2 From, Vector2 To)
    {
        public static Plan Read(string text)
        {
            var parts = text.Split(':');
            return new Plan(parts[0], ReadPlace(parts[1]), ReadPlace(parts[2]));
        }

        public bool Joins(Vector2 a, Vector2 b) => (a == From && b == To) || (a == To && b == From);

        public override string ToString() => $"{Kind}:{From.X},{From.Y}:{To.X},{To.Y}";
    }
}
