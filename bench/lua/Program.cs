using System.Diagnostics;
using Lua.Bench;

// What calls between C# and scripts cost, each against the peer in the same run, and without managed memory.
const int calls = 10_000;
const int rounds = 200;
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

    var before = GC.GetAllocatedBytesForCurrentThread();
    our(calls);
    var allocated = GC.GetAllocatedBytesForCurrentThread() - before;

    // Of many short rounds, the quickest are those that nothing else on the machine has disturbed.
    var (ourTime, ourLoopTime, theirTime, theirLoopTime) = (double.MaxValue, double.MaxValue, double.MaxValue, double.MaxValue);
    for (var i = 0; i < rounds; i++)
    {
        ourTime = Math.Min(ourTime, Time(our));
        ourLoopTime = Math.Min(ourLoopTime, Time(ourLoop));
        theirTime = Math.Min(theirTime, Time(their));
        theirLoopTime = Math.Min(theirLoopTime, Time(theirLoop));
    }

    var (ourCall, theirCall) = (ourTime - ourLoopTime, theirTime - theirLoopTime);
    isKept &= theirCall / ourCall >= least && allocated == 0;
    Console.WriteLine($"{name}: {ourCall:F0} ns and {allocated} bytes, NLua: {theirCall:F0} ns, ratio {theirCall / ourCall:F1} (promised: {least}, without managed memory)");
}

static double Time(Action<int> action)
{
    var start = Stopwatch.GetTimestamp();
    action(calls);
    return Stopwatch.GetElapsedTime(start).TotalNanoseconds / calls;
}
