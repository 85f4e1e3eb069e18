/*
 * Without an argument, this packs the content, starts itself anew for each run and holds the
 * numbers against the promises. With one argument it is such a run: it plays the battle and prints
 * its numbers in one line.
 */
using System.Diagnostics;
using System.Globalization;
using Battle.Bench;

// The battle with all kinds of skills, as the client plays it. Each run is a process of its own.
if (args is [var side])
{
    Console.WriteLine(string.Join(' ', (side == "drawn" ? PlayedBattle.Drawn() : PlayedBattle.Bare()).Select(static value => value.ToString(CultureInfo.InvariantCulture))));
    return 0;
}

// The runs read out/bench, so packing has to end first.
using (var packing = Process.Start("tools/pack/bin/Release/net10.0/Pack", ["out/bench", "content"]))
    packing.WaitForExit();

var isKept = true;
var runs = new[] { Run("bare"), Run("bare"), Run("bare") };
Report("loading a battle", runs.Min(static run => run[0]), "s", most: 1);
Report("a frame with all fighters and effects, without drawing", runs.Min(static run => run[1]), "ms", most: 4);
Report("managed memory in a quiet frame", runs[0][2], "bytes", most: 0);
Report("a drawn frame, compared to its drawing alone", Run("drawn")[0], "times", most: 1.2);
return isKept ? 0 : 1;

void Report(string what, double value, string unit, double most)
{
    // Once false, it stays false, yet the later lines are still printed.
    isKept &= value <= most;
    Console.WriteLine($"{what}: {value:0.##} {unit} (promised: at most {most})");
}

static double[] Run(string side)
{
    var start = new ProcessStartInfo(Environment.ProcessPath!, side) { RedirectStandardOutput = true };
    start.Environment["SDL_VIDEO_DRIVER"] = "offscreen";
    using var process = Process.Start(start)!;
    // Read before waiting: a process whose output nobody takes can block and never exit.
    var lines = process.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
    process.WaitForExit();
    // Only the last line holds the numbers, three for "bare" and one for "drawn".
    return [.. lines[^1].Split(' ').Select(static value => double.Parse(value, CultureInfo.InvariantCulture))];
}
