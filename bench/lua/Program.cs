using System.Diagnostics;
using Lua.Bench;

// What calls between C# and scripts cost, each against the peer in the same run, and without managed memory.
const int calls = 50_000;
const int rounds = 41;
var isKept = true;
using var ours = new Ours();
using var peer = new Peer();

(string Name, string Code, double Least)[] promises =
[
    ("a method with two numbers", "r = thing:Add(i, 2)", 8),
    ("a property read", "r = thing.Health", 6),
    ("a struct argument", "r = thing:Total(v)", 6),
];
foreach (var (name, code, least) in promises)
    Compare(name, ours.Loop(code), ours.Loop(""), peer.Loop(code), peer.Loop(""), least);
Compare("a script's function called from C#", ours.CallBack, _ => { }, peer.CallBack, _ => { }, least: 3);
return isKept ? 0 : 1;

void Compare(string name, Action<int> our, Action<int> ourLoop, Action<int> their, Action<int> theirLoop, double least)
{
    for (var i = 0; i < 4; i++)
    {
        Time(our);
        Time(their);
        Thread.Sleep(100); // the runtime compiles the better code meanwhile
    }

    var (ourTimes, theirTimes, ratios) = (new List<double>(), new List<double>(), new List<double>());
    var before = GC.GetAllocatedBytesForCurrentThread();
    our(calls);
    var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
    for (var i = 0; i < rounds; i++)
    {
        ourTimes.Add(Time(our) - Time(ourLoop));
        theirTimes.Add(Time(their) - Time(theirLoop));
        ratios.Add(theirTimes[^1] / ourTimes[^1]);
    }

    var ratio = Median(ratios);
    isKept &= ratio >= least && allocated == 0;
    Console.WriteLine($"{name}: {Median(ourTimes):F0} ns and {allocated} bytes, NLua: {Median(theirTimes):F0} ns, ratio {ratio:F1} (promised: {least}, without managed memory)");
}

static double Time(Action<int> action)
{
    var start = Stopwatch.GetTimestamp();
    action(calls);
    return Stopwatch.GetElapsedTime(start).TotalNanoseconds / calls;
}

static double Median(List<double> values)
{
    var sorted = values.Order().ToList();
    return sorted[sorted.Count / 2];
}
