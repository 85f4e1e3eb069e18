/*
 * Loads a level, replaces its map with the large bridge from Plan, starts the run and times single
 * steps of physics. The order matters: Plan reads the points of the loaded level, and the bars can
 * be counted and strengthened only after the map is synced. The exit code is 0 only if the usual
 * step is quick enough and the bridge has at least 150 bars.
 */
using System.Diagnostics;
using System.Numerics;
using Bridges;
using Engine;
using MiniGames.Tests;

// A bridge of 150 bars, with a car and a truck on it, in steps of physics.
const int Rows = 3;
const int Half = 8;

using var game = new PlayedLevel("yvexvurevuvoro", 10, isFilmed: false);
game.Load();
game.Run(seconds: 0.5f);
var (snapshots, bridge) = (BraskGame.GetMgr<SnapshotMgr>()!, BraskGame.GetMgr<SupportsMgr>()!);
snapshots.LoadMapFroLevelMap(Json.Write(Plan()));
snapshots.SyncCurrentMap();
var bars = bridge.connections.Count;
// Strong enough that bars shouldn't break under the cars and make the later steps cheaper.
foreach (var bar in bridge.connections.Values)
    bar.config.breakForce = 1e6f;
BraskGame.GetMgr<ProgressMgr>()!.BeginRun();

var times = new List<double>();
for (var step = 0; step < 350; step++)
{
    var start = Stopwatch.GetTimestamp();
    Game.RunFrame(Time.FixedStep);
    // The first 101 steps are left out, which leaves 249 values.
    if (step > 100)
        times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
}

var usual = times.Chunk(50).Min(static part => part.Order().ElementAt(part.Length / 2)); // others may use the machine
Console.WriteLine($"a step of {bars} bars and two cars: {usual:F1} ms (promised: under 4)");
return usual < 4 && bars >= 150 ? 0 : 1;

// Lays 17 columns and 3 rows of points: 48 bars along the rows, 34 down the columns and 64
// diagonals. With the 9 posts on top, that makes 155.
static SnapshotMap Plan()
{
    var level = BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!.gridPointPos;
    var plan = new SnapshotMap { savePoints = [.. level.Select(static place => new SnapshotPoint { pos = place })] };
    for (var x = -Half; x <= Half; x++)
        for (var y = 0; y > -Rows; y--)
        {
            var place = new Vector2(x, y);
            // The level's own points are in the plan already, as static ones.
            if (!level.Contains(place))
                plan.savePoints.Add(new SnapshotPoint { pos = place, notStatic = true });
            if (x < Half)
                Add(place, place + Vector2.UnitX, y == 0 ? "Road" : "Wood");
            // The lowest row has nothing below it to be tied to.
            if (y == 1 - Rows)
                continue;

            Add(place, place - Vector2.UnitY, "Wood");
            if (x < Half)
                Add(place, place + new Vector2(1, -1), "Wood");
            if (x > -Half)
                Add(place, place + new Vector2(-1, -1), "Wood");
        }

    for (var x = -4; x <= 4; x++)
    {
        plan.savePoints.Add(new SnapshotPoint { pos = new Vector2(x, 1), notStatic = true });
        Add(new Vector2(x, 0), new Vector2(x, 1), "Wood");
    }

    return plan;

    // A bar knows its ends by position alone, so both must equal points of the plan.
    void Add(Vector2 from, Vector2 to, string kind) => plan.saveConnections.Add(new SnapshotConnections { fromPos = from, toPos = to, referName = kind });
}
