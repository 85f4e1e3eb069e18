using RopeBoard;

namespace MiniGames.Tests.RopeBoard;

/// <summary>Finds the fewest moves that free all ropes of the board that is there. Ropes are numbered as they hang above.</summary>
internal sealed class Untangler
{
    private const int Gone = -1;

    private readonly Rope[] ropes = [.. RopeManager.instance.ropes.Values.OrderBy(rope => rope.ID)];
    private readonly int[] wanted; // the place that a rope must have, or -1
    private readonly int[] keys; // the rope that opens it, or -1
    private readonly PlugPlace[] places = [.. PlugPlacesManager.instance.Row];

    public Untangler()
    {
        wanted = [.. ropes.Select(rope => Array.FindIndex(places, place => place.colorID == rope.colorID))];
        keys = [.. ropes.Select(rope => Array.FindIndex(ropes, key => key.ropeLock.indexs.Contains(rope.ID)))];
    }

    public List<(Rope Rope, PlugPlace Place)> Solve()
    {
        var queue = new Queue<(int[] At, int[] Bombs, List<(Rope, PlugPlace)> Way)>();
        queue.Enqueue(([.. ropes.Select(rope => Array.IndexOf(places, rope.curPlugPlace))], [.. ropes.Select(rope => rope.ExplosionCountdownCurrent)], []));
        var seen = new HashSet<string>();
        while (queue.TryDequeue(out var now))
        {
            if (now.At.All(place => place == Gone))
                return now.Way;
            for (var rope = 0; rope < ropes.Length; rope++)
                for (var place = 0; place < places.Length && now.At[rope] != Gone; place++)
                    if (!now.At.Contains(place) && Move(now.At, now.Bombs, rope, place) is { } next && seen.Add(string.Join(" ", next.At.Concat(next.Bombs))))
                        queue.Enqueue((next.At, next.Bombs, [.. now.Way, (ropes[rope], places[place])]));
        }

        throw new InvalidOperationException("This board can't be untangled.");
    }

    /// <summary>Finds a move that frees nothing.</summary>
    public (Rope Rope, PlugPlace Place) FindWaste()
    {
        int[] at = [.. ropes.Select(rope => rope.isFree ? Gone : Array.IndexOf(places, rope.curPlugPlace))];
        for (var rope = 0; rope < ropes.Length; rope++)
            for (var place = 0; place < places.Length; place++)
                if (at[rope] != Gone && !at.Contains(place))
                {
                    int[] next = [.. at];
                    next[rope] = place;
                    if (!Settle(next).Contains(Gone))
                        return (ropes[rope], places[place]);
                }

        throw new InvalidOperationException("Whatever is moved, something comes free.");
    }

    /// <returns>Null if a bomb goes off.</returns>
    private (int[] At, int[] Bombs)? Move(int[] before, int[] bombsBefore, int rope, int place)
    {
        int[] at = [.. before], bombs = [.. bombsBefore];
        at[rope] = place;
        return bombs[rope] > 0 && --bombs[rope] == 0 && Crosses(at, rope) ? null : (Settle(at), bombs);
    }

    private int[] Settle(int[] before)
    {
        int[] at = [.. before];
        while (true)
        {
            var free = Enumerable.Range(0, at.Length).Where(i => at[i] != Gone && (wanted[i] < 0 || wanted[i] == at[i]) && (keys[i] < 0 || at[keys[i]] == Gone) && !Crosses(at, i)).ToList();
            if (free.Count == 0)
                return at;
            free.ForEach(i => at[i] = Gone);
        }
    }

    private static bool Crosses(int[] at, int rope) => Enumerable.Range(0, at.Length).Any(i => i != rope && at[i] != Gone && (i < rope) != (at[i] < at[rope]));
}
