/*
 * Packs the content, publishes the client and starts it again and again on a virtual display. Play
 * hands each process its list of games and files the waits that the Visitor prints in times, under
 * names such as "start" or "first" and a game. Report then takes the median of each name and
 * compares the middle and the longest of these with the promises; one miss makes the exit code 1.
 */
using System.Diagnostics;
using System.Globalization;
using Client.Bench;
using Drawing.Bench;

// How long a player waits for the client: the one that "./play" builds at first, in a window of its own, played by a Visitor
// inside. "At first" means in a new process that hasn't opened this game yet; the system may have its files in memory.
const int starts = 11;
const int visits = 3;

Run("tools/pack/bin/Release/net10.0/Pack", ["out/bench", "content"]);
Run("dotnet", ["publish", "client", "-c", "Release", "--no-self-contained", "-o", "out/bench-client", "-v", "q", "-nologo"]);
// A game is named by its folder. The names travel in one variable, parted by spaces, so none may
// contain a space.
var games = Directory.GetFiles("content/casualgame", "game.json", SearchOption.AllDirectories).Select(static file => Path.GetFileName(Path.GetDirectoryName(file)!)).Order().ToArray();
using var display = VirtualDisplay.Start();
var data = Directory.CreateTempSubdirectory("client-bench").FullName;
var times = new Dictionary<string, List<double>>(); // by what was waited for
// The visits below print "start" as well, so its median is that of 14 values.
for (var i = 0; i < starts; i++)
    Play([]);
for (var i = 0; i < visits; i++)
    Play(games);

Directory.Delete(data, recursive: true);
var isKept = true;
Report("from the start of the process to a lobby that hears", ["start"], middle: 1, worst: 1);
Report($"from a tap on a level to a game that hears, {games.Length} games, at first", games.Select(static game => "first " + game), middle: 0.3, worst: 0.8);
Report("the same game again", games.Select(static game => "again " + game), middle: 0.3, worst: 0.8);
Report("from a tap back to a lobby that hears", games.Select(static game => "back " + game), middle: 0.2, worst: 0.3);
return isKept ? 0 : 1;

void Report(string what, IEnumerable<string> waits, double middle, double worst)
{
    // Pairs are ordered by time first, so the last one is the longest wait and still knows its
    // game.
    var medians = waits.Select(wait => (Time: Median(times[wait]), Wait: wait)).Order().ToList();
    var (usual, longest) = (medians[medians.Count / 2].Time, medians[^1]);
    isKept &= usual <= middle && longest.Time <= worst;
    Console.WriteLine(medians.Count == 1 ? $"{what}: {usual:F2} s (promised: at most {middle} s)"
        : $"{what}: {usual:F2} s in the middle, {longest.Time:F2} s at worst ({longest.Wait.Split(' ')[1]}) (promised: at most {middle} and {worst} s)");
}

void Play(string[] visited)
{
    var start = new ProcessStartInfo("out/bench-client/Client", ["--content", "out/bench", "--data", data]) { RedirectStandardOutput = true, RedirectStandardError = true };
    start.Environment["DISPLAY"] = display.Name;
    // Makes .NET load this program in the client and call StartupHook there.
    start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(Visitor).Assembly.Location;
    start.Environment["VISITED"] = string.Join(' ', visited);
    // Taken before the process exists, so its creation is part of the wait.
    start.Environment["BEGUN"] = Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture); // one clock for all processes
    // Left in place, these two could lead the client away from the virtual display.
    start.Environment.Remove("SDL_VIDEO_DRIVER");
    start.Environment.Remove("WAYLAND_DISPLAY");
    using var client = Process.Start(start)!;
    client.ErrorDataReceived += static (_, _) => { };
    // Unread errors could fill their pipe and block the client while the loop below waits for its
    // output.
    client.BeginErrorReadLine();
    while (client.StandardOutput.ReadLine() is { } line)
    {
        // The name may have a space itself, so the last one parts it from the time: "first x
        // 0.250" becomes "first x" and "0.250".
        var (wait, time) = (line[..line.LastIndexOf(' ')], line[(line.LastIndexOf(' ') + 1)..]);
        if (!times.TryGetValue(wait, out var known))
            times[wait] = known = [];
        known.Add(double.Parse(time, CultureInfo.InvariantCulture));
    }

    client.WaitForExit();
}

static void Run(string program, string[] arguments)
{
    // The variable is added to the inherited ones and doesn't replace them.
    using var running = Process.Start(new ProcessStartInfo(program, arguments) { Environment = { ["Ahead"] = "true" } })!;
    running.WaitForExit();
    if (running.ExitCode != 0)
        throw new InvalidOperationException($"{program} has failed.");
}

static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);
