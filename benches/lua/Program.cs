using System.Diagnostics;
using Lua.Bench;

// What calls between C# and scripts cost, each against the peer in the same run, and without managed memory; and a scene that
// is written in Lua.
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
CompareUnpatched(most: 0.5);
isKept &= Scenes.AreAsQuickInLua(most: 1.5);
return isKept ? 0 : 1;

void Compare(string name, Action<int> our, Action<int> ourLoop, Action<int> their, Action<int> theirLoop, double least)
{
    var times = Fastest(our, ourLoop, their, theirLoop);
    var (ourCall, theirCall) = (times[0] - times[1], times[2] - times[3]);

    var before = GC.GetAllocatedBytesForCurrentThread();
    our(calls);
    var allocated = GC.GetAllocatedBytesForCurrentThread() - before;

    isKept &= theirCall / ourCall >= least && allocated == 0;
    Console.WriteLine($"{name}: {ourCall:F0} ns and {allocated} bytes, NLua: {theirCall:F0} ns, ratio {theirCall / ourCall:F1} (promised: {least}, without managed memory)");
}

// Where code happens to lie in memory changes single kinds of call by as much, so this is the mean of several.
void CompareUnpatched(double most)
{
    var times = Fastest([.. Unpatched.Woven, .. Unpatched.Plain]);
    var (woven, plain) = (times[..Unpatched.Woven.Length].Average(), times[Unpatched.Woven.Length..].Average());
    isKept &= woven - plain < most;
    Console.WriteLine($"an unpatched call of a woven method: {woven:F2} ns, of a plain one: {plain:F2} ns, {woven - plain:F2} ns more (promised: under {most})");
}

// Of many short rounds, the quickest are those that nothing else on the machine has disturbed.
static double[] Fastest(params Action<int>[] actions)
{
    for (var i = 0; i < 4; i++)
    {
        foreach (var action in actions)
            Time(action);
        Thread.Sleep(200); // the runtime compiles the better code meanwhile
    }

    var times = Enumerable.Repeat(double.MaxValue, actions.Length).ToArray();
    for (var round = 0; round < rounds; round++)
    {
        for (var i = 0; i < actions.Length; i++)
            times[i] = Math.Min(times[i], Time(actions[i]));
    }

    return times;
}

static double Time(Action<int> action)
{
    var start = Stopwatch.GetTimestamp();
    action(calls);
    return Stopwatch.GetElapsedTime(start).TotalNanoseconds / calls;
}
