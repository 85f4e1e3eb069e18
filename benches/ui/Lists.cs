/*
 * Times frames in which a table of 10,000 rows scrolls against the same with 100 rows, and tells
 * whether the ratio of the medians stays within 1.2. AreShort makes both tables in one game and
 * measures them in turn, and at the end checks that they did scroll. Make fills a table with
 * records built in Lua; Measure scrolls it, runs a frame and reads the shapes of its row texts.
 */
using System.Diagnostics;
using Engine;
using Scripting;
using War.Script;
using War.UI;

namespace Ui.Bench;

/// <summary>A long list that scrolls, beside a short one of which just as much is seen.</summary>
internal static class Lists
{
    private const int Frames = 500;
    private const double MostRatio = 1.2;

    public static bool AreShort()
    {
        using var play = new PlayedGame();
        // Has to come before Make, which runs its Lua in LuaEnvironment.LuaState.
        Scene.Create("Main").Add<LuaEnvironment>().Add<MainLoop>();
        var (large, small) = (Make(10_000), Make(100));
        var (largeTimes, smallTimes) = (new double[Frames], new double[Frames]);
        // Frames below zero warm up: they are measured but not kept.
        for (var i = -Frames; i < Frames; i++)
        {
            // Each call runs a frame of the whole game, with both tables in it; only the one
            // passed has just been told to scroll.
            var (ours, theirs) = (Measure(play, large, i), Measure(play, small, i));
            if (i >= 0)
                (largeTimes[i], smallTimes[i]) = (ours, theirs);
        }

        // The last frame is 499, and 499 % 80 = 19, so row 19 must be the first.
        if (large.repositionTileList.Count != 10 || large.currFirstIndex != (Frames - 1) % 80)
            throw new InvalidOperationException("The list doesn't scroll.");

        var (time, usual) = (largeTimes.Order().ElementAt(Frames / 2), smallTimes.Order().ElementAt(Frames / 2));
        Console.WriteLine($"a frame in which a list of 10,000 rows scrolls: {time:F3} ms, one of 100 rows: {usual:F3} ms, ratio {time / usual:F2} (promised: {MostRatio})");
        return time / usual <= MostRatio;
    }

    private static ScrollTable Make(int rows)
    {
        var canvas = Scene.Create("Canvas");
        canvas.Add<Canvas>();
        var table = Scene.Create("Table", canvas).Add<ScrollTable>();
        (table.columns, table.pageSize, table.renderPerFrames) = (1, 10, 10);
        var item = Scene.Create("Row", table.Object).Add<ScrollItem>();
        item.Add<Text>();
        table.tileItem = item;

        var records = LuaEnvironment.LuaState!.Run($"local rows = {{}}; for i = 1, {rows} do rows[i] = {{ name = 'Row ' .. i }} end; return rows");
        table.onItemRender = static (row, _, record) => row.Get<Text>().Content = record!.Find<string>("name")!;
        table.data = (ScriptTable)records[0]!;
        Game.RunFrame(1 / 60f);
        return table;
    }

    /// <summary>The milliseconds of a frame in which a table scrolls by a row.</summary>
    private static double Measure(PlayedGame play, ScrollTable table, int frame)
    {
        // Even the short table has room for this: 79 plus ten rows stays under 100. Abs keeps the
        // index positive during the warm-up. The call itself isn't timed, only the frame that
        // follows.
        table.ScrollTo(Math.Abs(frame) % 80);
        var start = Stopwatch.GetTimestamp();
        play.RunFrames();
        foreach (var item in table.repositionTileList)
            _ = item.Get<Text>().Shape; // as it is drawn
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
