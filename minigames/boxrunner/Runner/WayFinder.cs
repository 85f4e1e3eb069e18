using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>Thinks ahead for the hand: which swipe leads on, over the next bridge or to more bricks.</summary>
internal sealed class WayFinder(PlayerControl player)
{
    private const int MostTurns = 8; // in one slide

    private readonly List<Hit3D> met = [];

    /// <summary>The first swipe of the shortest way to a bridge that the bricks reach over; without one, to the nearest bricks; else forward.</summary>
    public int FindDirection()
    {
        var (best, mostWorth) = (2, float.MinValue);
        var seen = new HashSet<Vector3> { Round(player.moveObj.Position) };
        var open = new Queue<(Vector3 Place, int First, int Swipes)>([(player.moveObj.Position, -1, 0)]);
        while (open.TryDequeue(out var from))
        {
            for (var i = 0; i < PlayerControl.direction.Length; i++)
            {
                if (Slide(from.Place, i) is not { } way)
                    continue;

                var first = from.First < 0 ? i : from.First;
                var worth = (way.Gaps > 0 && way.End.Z > from.Place.Z ? 2000 : way.Bricks > 0 ? 1000 : way.End.Z) - from.Swipes;
                if (worth > mostWorth)
                    (best, mostWorth) = (first, worth);
                if (seen.Add(Round(way.End)))
                    open.Enqueue((way.End, first, from.Swipes + 1));
            }
        }

        return best;
    }

    /// <returns>Null if he would stay, run out of bricks, or be hurt.</returns>
    private (Vector3 End, int Bricks, int Gaps)? Slide(Vector3 place, int direction)
    {
        var (bricks, gaps) = (0, 0);
        for (var turn = 0; turn < MostTurns; turn++)
        {
            if (player.FindStop(place, direction) is not { } stop)
                return turn > 0 ? (place, bricks, gaps) : null;

            player.FindMet(place, stop.End, met);
            place = stop.End;
            foreach (var contact in met)
            {
                var thing = contact.Collider.Object;
                if (thing.Tag == PlayerTrigger.Brick)
                    bricks++;
                else if (thing.Find<CubeHoleNEW>() is var gap && gap != null && !gap.isHave)
                {
                    if (++gaps > player.showCount + bricks)
                        return null;
                }
                else if (thing.Find<CubeTeleport>() is var teleporter && teleporter != null)
                    return (teleporter.GetGlobalPos(), bricks, gaps);
                else if (thing.Tag == PlayerTrigger.LastLine)
                    return (place, bricks, Math.Max(gaps, 1)); // from there on, nothing can go wrong
            }

            if (stop.Object.Find<CubeDanger>() != null)
                return null; // no teleporter lies before it
            if (stop.Object.Find<CubeCorner>(In.Parents) is var corner && corner != null)
                direction = corner.Turn(direction);
            else if (stop.Object.Find<CubeArrow>() is var arrow && arrow != null)
                direction = arrow.dir;
            else
                break;
        }

        return (place, bricks, gaps);
    }

    private static Vector3 Round(Vector3 place) => new(MathF.Round(place.X), 0, MathF.Round(place.Z));
}
