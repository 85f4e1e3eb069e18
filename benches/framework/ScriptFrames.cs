/*
 * Measures the time and managed memory of a frame that calls into Lua three times for each of
 * 1,000 objects. MakeObjects starts the script environment, defines the function Bind in it and
 * calls that from C# for each new component. AreShort then runs 1,000 frames to warm up and
 * another 1,000 that count; the median time and the mean memory must both keep the promise.
 */
using System.Diagnostics;
using Engine;
using War.Script;

namespace Framework.Bench;

/// <summary>Frames in which a thousand objects of scripts are called: each by its component, by a frame function and by a timer.</summary>
internal static class ScriptFrames
{
    private const int Objects = 1_000;
    private const double Most = 2;

    public static bool AreShort()
    {
        using var play = new PlayedGame();
        MakeObjects();
        for (var i = 0; i < 5; i++)
        {
            play.RunFrames(200);
            Thread.Sleep(200); // the runtime compiles the better code meanwhile
        }

        // The array is made before the memory is first read, so it is not counted as the frames'
        // own.
        var times = new double[1_000];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            play.RunFrames();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        // A whole-number division: fewer than 1,000 bytes over all the frames come out as 0.
        var allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / times.Length;
        Array.Sort(times);
        var time = times[times.Length / 2];
        Console.WriteLine($"a frame of {Objects} objects of scripts: {time:F2} ms and {allocated} bytes (promised: under {Most}, without managed memory)");
        return time < Most && allocated == 0;
    }

    private static void MakeObjects()
    {
        // The environment has to exist first, since the next line takes its state from a static
        // property.
        Scene.Create("Main").Add<LuaEnvironment>().Add<MainLoop>();
        var scripts = LuaEnvironment.LuaState!;
        // Bind makes a table for each object. Update is found through the metatable, while the
        // frame function and the timer are closures of that one table, so no two objects share a
        // counter.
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
        for (var i = 0; i < Objects; i++)
        {
            var bound = Scene.Create("Thing").Add<GameLuaBehaviour>();
            (bound.isStaticType, bound.isUpdate) = (false, true);
            bind(bound);
        }
    }
}
