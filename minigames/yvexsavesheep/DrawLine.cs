using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace YvexSaveSheep;

/// <summary>Where no stroke begins or runs. The rope may.</summary>
public sealed class EnterCollision : Component;

/// <summary>The player's one stroke. It stops at whatever stands in its way.</summary>
public sealed class DrawLine : Component
{
    private const float UsualHeight = 1280;
    private const float Shaking = 0.6f;
    private const float Shortest = 4; // no rope is laid for a stray touch

    /// <summary>How far the finger has to go for another point: pixels of a window 1280 high, squared.</summary>
    public float Distance = 100;

    /// <summary>The most points.</summary>
    public int maxIndex = 400;

    /// <summary>Points for each curve.</summary>
    public int segement = 3;

    /// <summary>The stroke itself, and the way home from its end.</summary>
    public LineRenderer Stroke = null!;
    public LineRenderer WayHome = null!;

    private readonly List<Vector2> drawPointList = []; // as the finger went
    private readonly List<Vector2> points = []; // smoothed
    private readonly List<Vector2> loop = [];
    private readonly HashSet<Animals> noticed = [];
    private SaveSheepLevel level = null!;
    private Vector2 lastpoint;
    private bool isRefused;

    /// <summary>There is only one stroke.</summary>
    public bool CanDraw { get; private set; } = true;

    protected override void OnStart() => level = SaveSheepLevel.Instance;

    protected override void OnUpdate()
    {
        if (!CanDraw || level.GameEnd)
            return;

        if (Input.Touches.Count > 0)
            Draw(Input.Touches[0].Position);
        if (Input.IsHeld(Key.MouseLeft) || points.Count == 0)
            return;

        if (IsStray())
            Forget();
        else
            Finish();
    }

    protected override void OnTouchCancel()
    {
        if (CanDraw && points.Count > 0)
            Forget();
    }

    private static Vector3 Deep(Vector2 point) => new(point, 0);

    private bool IsStray()
    {
        foreach (var point in drawPointList)
            if (Vector2.Distance(drawPointList[0], point) > Shortest)
                return false;
        return true;
    }

    private void Forget()
    {
        level.ShowHint();
        drawPointList.Clear();
        points.Clear();
        Stroke.Points.Clear();
        WayHome.Points.Clear();
        foreach (var animal in level.Animals)
            if (noticed.Contains(animal))
                Notice(animal, false);
    }

    private void Draw(Vector2 pixel)
    {
        if (points.Count > 0 && Vector2.Distance(pixel, lastpoint) <= MathF.Sqrt(Distance) * Screen.Height / UsualHeight)
            return;

        var place = Camera.Main!.ScreenToWorld(pixel, 0);
        var point = new Vector2(place.X, place.Y);
        var obstacle = FindObstacle(point);
        if (obstacle != null)
        {
            Refuse(obstacle);
            return;
        }

        if (points.Count >= maxIndex)
            return;

        isRefused = false;
        lastpoint = pixel;
        AddPoint(point);
        ShowStroke();
    }

    private Collider2D? FindObstacle(Vector2 point)
    {
        var there = Physics2D.FindAt(point);
        if (there != null && there.Find<EnterCollision>() != null)
            return there;

        return points.Count > 0 && Physics2D.CastLine(drawPointList[^1], point) is { } hit ? hit.Collider : null;
    }

    private void Refuse(Collider2D obstacle)
    {
        if (isRefused)
            return;

        isRefused = true;
        Refusal.Show(obstacle.Object.Children[0], Shaking);
    }

    /// <summary>Every second point closes a curve over the last three.</summary>
    private void AddPoint(Vector2 point)
    {
        MiniVibration.PlayPreset(MiniVibration.PresetType.LightImpact);
        drawPointList.Add(point);
        if (drawPointList.Count < 3 || drawPointList.Count % 2 == 0)
        {
            points.Add(point);
            return;
        }

        points.RemoveAt(points.Count - 1);
        points.AddRange(BezierUtils.GetCubicBeizerList(drawPointList[^3], drawPointList[^2], point, segement));
    }

    private void ShowStroke()
    {
        Stroke.Points.Clear();
        Stroke.Points.Add(Deep(level.Root));
        foreach (var point in points)
            Stroke.Points.Add(Deep(point));
        WayHome.Points.Clear();
        WayHome.Points.Add(Deep(points[^1]));
        WayHome.Points.Add(Deep(level.Root));

        loop.Clear();
        loop.AddRange(points);
        loop.Add(level.Root);
        foreach (var animal in level.Animals)
        {
            var isCaught = animal.IsIn(loop);
            if (isCaught != noticed.Contains(animal))
                Notice(animal, isCaught);
        }
    }

    private void Notice(Animals animal, bool isCaught)
    {
        if (isCaught)
            noticed.Add(animal);
        else
            noticed.Remove(animal);
        if (animal.AnimalsType != AnimalsType.Yang)
            return;

        animal.Notice(isCaught);
        if (isCaught)
            animal.Get<SoundSource>().Play();
    }

    private void Finish()
    {
        CanDraw = false;
        Stroke.Object.Active = WayHome.Object.Active = false;
        level.InitLine(bStart: true, points[0]);
        for (var i = 1; i < points.Count; i++)
            level.AddPhysicLine(points[i - 1], points[i]);
        level.InitLine(bStart: false, points[^1]);
        level.GetRangeObj([.. points, level.Root]);
    }
}

public static class BezierUtils
{
    /// <summary>A place on the curve from one point to another that a third one draws towards itself.</summary>
    public static Vector2 CalculateCubicBezierPoint(float t, Vector2 start, Vector2 control, Vector2 end) =>
        Vector2.Lerp(Vector2.Lerp(start, control, t), Vector2.Lerp(control, end, t), t);

    /// <summary>So many places on such a curve; the last one is its end.</summary>
    public static Vector2[] GetCubicBeizerList(Vector2 startPoint, Vector2 controlPoint, Vector2 endPoint, int segmentNum)
    {
        var places = new Vector2[Math.Max(segmentNum, 0)];
        for (var i = 0; i < places.Length; i++)
            places[i] = CalculateCubicBezierPoint((i + 1) / (float)segmentNum, startPoint, controlPoint, endPoint);
        return places;
    }
}
