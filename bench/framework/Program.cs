using System.Diagnostics;
using Engine;
using War.Script;

// What a frame costs in which a thousand objects of scripts are called, each by its component and by two timers of its own.
const int objects = 1_000;
const double most = 2;

using var play = new PlayedGame();
Scene.Create("Main").Add<LuaEnvironment>().Add<MainLoop>();
var scripts = LuaEnvironment.LuaState!;
scripts.Run("""
    local Thing = {}
    function Thing:Update(bound) self.frames = self.frames + 1 end

    function Bind(bound)
        local thing = setmetatable({ frames = 0, time = 0, calls = 0 }, { __index = Thing })
        bound:BindLuaTable(thing)
        thing.frame = Client.War.Script.BaseObject()
        thing.frame:SetUpdateTimer(function(step) thing.time = thing.time + step end)
        thing.frame:AddTimer(0, function() thing.calls = thing.calls + 1; return 0 end)
    end
    """);
var bind = scripts.Globals.Find<Action<GameLuaBehaviour>>("Bind")!;
for (var i = 0; i < objects; i++)
{
    var bound = Scene.Create("Thing").Add<GameLuaBehaviour>();
    (bound.isStaticType, bound.isUpdate) = (false, true);
    bind(bound);
}

for (var i = 0; i < 5; i++)
{
    play.RunFrames(200);
    Thread.Sleep(200); // the runtime compiles the better code meanwhile
}

var times = new double[1_000];
var before = GC.GetAllocatedBytesForCurrentThread();
for (var i = 0; i < times.Length; i++)
{
    var start = Stopwatch.GetTimestamp();
    play.RunFrames();
    times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}

var allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / times.Length;
Array.Sort(times);
var time = times[times.Length / 2];
Console.WriteLine($"{objects} objects of scripts with timers: {time:F2} ms and {allocated} bytes a frame (promised: under {most}, without managed memory)");
return time < most && allocated == 0 ? 0 : 1;
