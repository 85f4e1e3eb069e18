/*
 * Finds animals by place, and passes events and timer calls on to their handlers. Ground sorts the
 * animals into squares, and each search goes through Look, which visits just the squares that the
 * circle may touch and leaves its finds in the shared list nearest. Walking doesn't update the
 * squares, so InvalidateKdTree has to run again after moves, or searches look in old squares.
 * Bells keeps sinks by event and source, and handlers that ring in each frame.
 */
using BattleInterface;

namespace Showcase.Pasture;

/// <summary>Who is where: in squares, so that nobody has to look at everybody.</summary>
internal sealed class Ground(int width, int height) : IBattleMap
{
    private const int Square = 100;
    private const int Attempts = 12;

    /// <summary>
    /// One more than fits, because Keep allows the far edge: at width 1000, x = 1000 falls in
    /// column 10 of 0 to 10.
    /// </summary>
    private readonly int columns = (width / Square) + 1;
    private readonly List<Animal>[] squares = [.. Enumerable.Range(0, ((width / Square) + 1) * ((height / Square) + 1)).Select(static _ => new List<Animal>())];
    /// <summary>
    /// Filled anew by each search, so a filter must not start another search on the same ground.
    /// </summary>
    private readonly List<(int Distance, IMapUnit Unit)> nearest = [];

    public List<Animal> All { get; } = [];

    /// <summary>
    /// The place must lie inside the field, as Keep would leave it, or there is no square for it.
    /// </summary>
    public void Add(Animal animal)
    {
        All.Add(animal);
        squares[SquareOf(animal.Place)].Add(animal);
    }

    /// <summary>
    /// The only place where the gone leave All, and where those who moved change squares.
    /// </summary>
    public void InvalidateKdTree()
    {
        All.RemoveAll(static animal => animal.IsGone);
        foreach (var square in squares)
            square.Clear();
        foreach (var animal in All)
            squares[SquareOf(animal.Place)].Add(animal);
    }

    public Vector2 Keep(Vector2 place) => new(Math.Clamp(place.x, 0, width), Math.Clamp(place.y, 0, height));

    public void GetUnitsByCircle(Vector2 ptCenter, int nRadius, ref List<IMapUnit> listResult, EntityFilterDelegate filter)
    {
        Look(ptCenter, nRadius, filter);
        foreach (var (_, unit) in nearest)
            listResult.Add(unit);
    }

    public IMapUnit? GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate filter)
    {
        Look(ptCenter, nRange, filter);
        var (least, found) = (int.MaxValue, default(IMapUnit));
        // Of two equally near, the first found wins; with nobody in reach the result is null.
        foreach (var (distance, unit) in nearest)
            if (distance < least)
                (least, found) = (distance, unit);
        return found;
    }

    /// <summary>
    /// Appends the nearest, at most nFindNum. The answer looks at the whole list, so pass an empty
    /// one to learn whether this search found somebody.
    /// </summary>
    public bool GetNearestUnit(Vector2 ptCenter, int nRange, EntityFilterDelegate filter, List<IMapUnit> listResult, int nFindNum)
    {
        Look(ptCenter, nRange, filter);
        nearest.Sort(static (one, other) => one.Distance.CompareTo(other.Distance));
        for (var i = 0; i < nearest.Count && i < nFindNum; i++)
            listResult.Add(nearest[i].Unit);
        return listResult.Count > 0;
    }

    /// <summary>
    /// Tries twelve points on the circle of nMinDist, 30 degrees apart from +x on, and takes the
    /// first inside the field. From the right edge the first three fall outside, and the fourth,
    /// straight along y, may fit. On false, ptPos is left as it was.
    /// </summary>
    public bool GetNearestSuitablePos(Vector2 ptCenter, int nMaxDist, int nMinDist, int nFlag, ref Vector2 ptPos)
    {
        for (var i = 0; i < Attempts; i++)
        {
            var (sin, cos) = Math.SinCos(i * Math.Tau / Attempts);
            var place = new Vector2(ptCenter.x + (int)(cos * nMinDist), ptCenter.y + (int)(sin * nMinDist));
            if (place != Keep(place))
                continue;

            ptPos = place;
            return true;
        }

        return false;
    }

    /// <summary>
    /// Row by row: with 11 columns, (250, 430) is 4 * 11 + 2 = 46.
    /// </summary>
    private int SquareOf(Vector2 place) => (place.y / Square * columns) + (place.x / Square);

    private void Look(Vector2 center, int radius, EntityFilterDelegate filter)
    {
        nearest.Clear();
        // Both corners are clamped, so a circle over the edge asks for no square outside the grid.
        var (low, high) = (Keep(new Vector2(center.x - radius, center.y - radius)), Keep(new Vector2(center.x + radius, center.y + radius)));
        for (var row = low.y / Square; row <= high.y / Square; row++)
        {
            for (var column = low.x / Square; column <= high.x / Square; column++)
            {
                foreach (var animal in squares[(row * columns) + column])
                {
                    var distance = center.DistanceTo(animal.Place);
                    // The squares cover more than the circle, so each distance is checked. A
                    // filter that returns true leaves the animal out.
                    if (distance <= radius && !filter(animal))
                        nearest.Add((distance, animal));
                }
            }
        }
    }
}

/// <summary>Events, and short timers.</summary>
internal sealed class Bells : IEventDispatcher, ITimerManager_
{
    private readonly Dictionary<(BattleEventType Type, uint Source), List<IEventSink>> sinks = [];
    private readonly HashSet<ITimerHandler> timers = [];

    public void Subscribe(IEventSink oSink, BattleEventType nEventID, EnEventSourceType enSrcType, uint uiSrcSid)
    {
        if (!sinks.TryGetValue((nEventID, uiSrcSid), out var list))
            sinks[(nEventID, uiSrcSid)] = list = [];
        // A sink that subscribes twice still hears each event once.
        if (!list.Contains(oSink))
            list.Add(oSink);
    }

    public void UnSubscribe(IEventSink oSink, BattleEventType nEventID, EnEventSourceType enSrcType, uint uiSrcSid)
    {
        // Drops the empty list too, or keys of the long dead would pile up.
        if (sinks.TryGetValue((nEventID, uiSrcSid), out var list) && list.Remove(oSink) && list.Count == 0)
            sinks.Remove((nEventID, uiSrcSid));
    }

    public void Tell(IBattleField field, uint source, IEventContext context)
    {
        if (!sinks.TryGetValue((context.GetEventType(), source), out var list))
            return;

        // Goes over a copy, since a sink may subscribe or unsubscribe while it is called. One
        // removed on the way still hears this event.
        foreach (var sink in list.ToArray())
            sink.OnExecute(EnEventSourceType.ENTITY, source, field, context);
    }

    /// <summary>
    /// The interval and the count are not kept: a handler rings in every frame until it is removed,
    /// and only once a frame however often it was added.
    /// </summary>
    public void AddTimer(ITimerHandler handler, int timerId, int interval, int callCount, string desc) => timers.Add(handler);

    public void RemoveTimer(ITimerHandler handler) => timers.Remove(handler);

    public void Ring()
    {
        if (timers.Count == 0)
            return;

        // A copy again, as handlers may add or remove timers; a new one first rings in the next
        // frame.
        foreach (var handler in timers.ToArray())
            handler.OnTimer(0);
    }
}
