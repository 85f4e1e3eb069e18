using System.Diagnostics;
using Crowds.Bench;
using Engine;

// The largest crowds of some mini-games, frame by frame. Nothing is drawn.
const double Promised = 8;
const int Least = 40; // frames that tell something

var isKept = true;
foreach (var gather in new Func<Crowd>[] { static () => new Jellies(), static () => new Monsters(), static () => new Marbles(), static () => new Things() })
{
    using var crowd = gather(); // one after the other
    isKept &= Measure(crowd);
}

return isKept ? 0 : 1;

static bool Measure(Crowd crowd)
{
    crowd.Gather();
    var times = new List<double>();
    var count = crowd.Count;
    for (var frame = 0; frame < 350; frame++)
    {
        crowd.KeepUp();
        if (crowd.Count < crowd.Promised)
            break; // some have been eaten

        count = crowd.Count;
        var start = Stopwatch.GetTimestamp();
        Game.RunFrame(1f / 60);
        if (frame >= 20)
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }

    var usual = times.Count < Least ? double.PositiveInfinity : times.Chunk(Least).Min(static part => part.Order().ElementAt(part.Length / 2)); // others may use the machine
    Console.WriteLine($"a frame of {count} {crowd.Name}: {usual:F1} ms in {times.Count} frames (promised: under {Promised} for {crowd.Promised})");
    return usual < Promised;
}
