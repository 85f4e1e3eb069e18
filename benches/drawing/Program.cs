using System.Diagnostics;
using Drawing.Bench;

// 10,000 moving sprites, each a scene object of its own, against a plain loop over as many of Raylib's.
const double promised = 0.9;
const int runs = 7;

if (args is [var side])
{
    Console.WriteLine(side == "ours" ? Sprites.OurFrameRate() : Sprites.TheirFrameRate());
    return 0;
}

using var display = VirtualDisplay.Start();
var ours = new List<double>();
var theirs = new List<double>();
for (var run = 0; run < runs; run++)
{
    ours.Add(Measure("ours"));
    theirs.Add(Measure("theirs"));
}

var (our, their) = (Median(ours), Median(theirs));
Console.WriteLine($"10,000 moving sprites: {our:F1} frames a second, Raylib: {their:F1}, ratio {our / their:F2} (promised: at least {promised})");
return our / their >= promised ? 0 : 1;

// Each run is a process of its own, so that neither finds the other's leftovers.
double Measure(string side)
{
    var start = new ProcessStartInfo(Environment.ProcessPath!, side) { RedirectStandardOutput = true };
    start.Environment["DISPLAY"] = display.Name;
    start.Environment.Remove("SDL_VIDEO_DRIVER");
    start.Environment.Remove("WAYLAND_DISPLAY");
    using var process = Process.Start(start)!;
    var lines = process.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
    process.WaitForExit();
    return double.Parse(lines[^1]);
}

static double Median(List<double> values)
{
    values.Sort();
    return values[values.Count / 2];
}
