using System.Numerics;
using Engine;
using Races;
using Vesk.MiniGameBase;

namespace CartScribble;

/// <summary>The finger draws on a plane beside the cart. When the race begins, the strokes become wheels.</summary>
public sealed class DrawLine : Component, IPointerDown, IDrag, IPointerUp
{
    private const float InkLength = 0.5f; // that one drop lasts for
    private const float Spacing = 0.24f; // of the points of a line
    private const float Piece = 0.3f;
    private const float Hub = 0.3f; // an axle is caught from so near
    private const float LowestPoint = -1.2f;
    private const float FarthestPoint = 3.4f;
    private const float HighestPoint = 2.6f;

    private readonly List<Line> lineList = [];
    private Line? drawn;
    private float undrawn; // length that hasn't cost any ink yet
    private int inkBefore;

    /// <summary>Copied for each stroke.</summary>
    public SceneObject item = null!;
    public PlayerCtrl Cart = null!;

    /// <summary>Where wheels sit, beside the middle of the cart.</summary>
    public float Side = 0.98f;

    /// <summary>When a line was drawn, or an axle caught.</summary>
    public event Action? Changed;

    /// <summary>Those that are finished.</summary>
    public ListView<Line> Lines => new(lineList);

    private static GameManager Game => GameManager.instance;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (drawn != null)
            return;

        if (Game.CarCount < 1)
        {
            Refuse();
            return;
        }

        drawn = Scene.Create(item, Cart.chair.Object).Get<Line>();
        (undrawn, inkBefore) = (0, Game.CarCount);
        Continue(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (drawn != null)
            Continue(pointer);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (drawn != null)
            Continue(pointer);
        if (drawn != null)
            End();
    }

    /// <summary>Makes wheels of all lines, and lets fall what hangs on no axle.</summary>
    public void StartRace()
    {
        if (drawn != null)
            End();
        while (lineList.Count > 0)
            Build(TakeGroup());
        Object.Active = false;
    }

    protected override void OnTouchCancel()
    {
        if (drawn != null)
            Drop();
    }

    /// <returns>How large the wheel is that an axle has so far.</returns>
    public float ReachOf(Axis axis)
    {
        var reach = axis.Reach;
        foreach (var line in lineList)
        {
            if (line.axisList.Contains(axis))
                reach = Math.Max(reach, line.ReachFrom(PlaceOf(axis)));
        }

        return reach;
    }

    /// <summary>The ink comes back, and what the line has caught is free again.</summary>
    private void Drop()
    {
        drawn!.axisList.ForEach(static axis => axis.Free());
        drawn.Object.Destroy();
        drawn = null;
        Game.CarCount = inkBefore;
        AudioManager.instance.StopEffectAC("Drawing");
        Changed?.Invoke();
    }

    private void End()
    {
        if (drawn!.posList.Count < 2) // a tap
        {
            Drop();
            return;
        }

        var line = drawn;
        drawn = null;
        line.Close();
        if (undrawn > 0.02f && Game.CarCount > 0)
            Game.CarCount--;
        if (line.axisList.Count == 0)
            CatchSurrounded(line);
        if (line.axisList.Count == 1 && line.Surrounds(PlaceOf(line.axisList[0])))
            line.Center(PlaceOf(line.axisList[0]));
        line.Finish();
        lineList.Add(line);
        AudioManager.instance.StopEffectAC("Drawing");
        AudioManager.instance.PlayEffectAC("Wood");
        Changed?.Invoke();
    }

    /// <summary>In short pieces, so that a quick finger misses no axle.</summary>
    private void Continue(PointerEvent pointer)
    {
        if (FindPoint(pointer.Position) is not { } point)
            return;

        var from = drawn!.posList.Count == 0 ? point : drawn.posList[^1];
        var pieces = Math.Max(1, (int)(Vector2.Distance(from, point) / Piece));
        for (var i = 1; i <= pieces && drawn != null; i++)
            Continue(Vector2.Lerp(from, point, (float)i / pieces));
    }

    private void Continue(Vector2 point)
    {
        foreach (var axis in (ReadOnlySpan<Axis>)[Cart.Front, Cart.Back])
        {
            var place = PlaceOf(axis);
            if (axis.IsConnected || Vector2.Distance(place, point) > Hub)
                continue;

            Catch(drawn!, axis, place, point);
            Changed?.Invoke();
            return;
        }

        var way = drawn!.posList.Count == 0 ? 0 : Vector2.Distance(drawn.posList[^1], point);
        if (drawn.posList.Count > 0 && way < Spacing)
            return;

        drawn.Add(point);
        undrawn += way;
        for (; undrawn > InkLength && Game.CarCount > 0; undrawn -= InkLength)
            Game.CarCount--;
        if (Game.CarCount > 0)
            return;

        End();
        Refuse();
    }

    /// <summary>A wheel drawn round a bare axle gets a spoke.</summary>
    private void CatchSurrounded(Line line)
    {
        foreach (var axis in (ReadOnlySpan<Axis>)[Cart.Front, Cart.Back])
        {
            var place = PlaceOf(axis);
            if (!axis.IsConnected && line.Surrounds(place))
                Catch(line, axis, place, line.posList[^1]);
        }
    }

    private static void Catch(Line line, Axis axis, Vector2 place, Vector2 point)
    {
        line.Connect(axis, place, point);
        axis.ConnectEffect();
    }

    private static void Refuse() => Refusal.Show(UIGame.instance.areaInk.Object);

    /// <returns>The point of the plane that the finger is on, seen from the cart. A line begins only where there is room for it.</returns>
    private Vector2? FindPoint(Vector2 screen)
    {
        var ray = Camera.Main!.RayThrough(screen);
        var cart = Cart.chair.Transform.Position;
        var distance = (cart.X + Side - ray.Origin.X) / ray.Direction.X;
        if (!(distance > 0))
            return null;

        var place = ray.Origin + (ray.Direction * distance) - cart;
        var point = new Vector2(Math.Clamp(place.Z, -FarthestPoint, FarthestPoint), Math.Clamp(place.Y, LowestPoint, HighestPoint));
        return drawn!.posList.Count > 0 || point == new Vector2(place.Z, place.Y) ? point : null;
    }

    private Vector2 PlaceOf(Axis axis)
    {
        var place = axis.Transform.Position - Cart.chair.Transform.Position;
        return new Vector2(place.Z, place.Y);
    }

    /// <summary>Takes a line and those that hang on it. Wheels on different axles stay apart, though they may touch.</summary>
    private List<Line> TakeGroup()
    {
        var first = Math.Max(0, lineList.FindIndex(static line => line.axisList.Count > 0));
        List<Line> group = [lineList[first]];
        lineList.RemoveAt(first);
        for (var i = 0; i < group.Count; i++)
        {
            var touching = lineList.FindAll(line => line.axisList.Count == 0 && line.Touches(group[i]));
            group.AddRange(touching);
            lineList.RemoveAll(touching.Contains);
        }

        return group;
    }

    private void Build(List<Line> group)
    {
        var axes = group[0].axisList;
        var bars = group.SelectMany(static line => line.Bars.ToArray()).ToList();
        if (axes.Count == 1)
        {
            var place = PlaceOf(axes[0]);
            axes[0].Glue(bars.Select(bar => new Bar(bar.From - place, bar.To - place)));
        }
        else if (axes.Count > 1)
        {
            var runner = Cart.chair.Get<DrawnWheel>();
            runner.Bend(bars);
            axes.ForEach(axis => axis.Runner = runner);
        }
        else
        {
            bars.ForEach(bar => Cart.Lose(Cart.chair.Transform, bar));
        }

        group.ForEach(static line => line.Object.Destroy());
    }
}
