using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>The ground on which the player draws the path, from the crowd to the enemies.</summary>
public sealed class DrawLine : Component, IBeginDrag, IDrag, IEndDrag
{
    private const float Depth = 10; // of the points before the camera
    private const float Widest = 250; // the crowd needs room on both sides

    public Camera UI_camera = null!;
    public LineType lineType;
    public GuideMng? guideMng;

    // The ends of every path, in units of this object.
    public Vector3 playerPos = new(0, -487, 0);
    public Vector3 enmeyPos = new(0, 397, 0);

    private LineBase? line;
    private float longestStep;
    private Vector3? lastPoint;
    private bool isDone;

    public enum LineType
    {
        /// <summary>Drawn on the canvas, in units of this object. The crowd walks along it.</summary>
        Mesh,

        /// <summary>Drawn in the world, where it falls down like a thing.</summary>
        Render,
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (isDone || line == null)
            return;

        line.InitLine();
        line.AddPoint(playerPos);
        lastPoint = null;
        if (guideMng != null)
            guideMng.isPlayAni = false;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (isDone || line == null)
            return;

        if (IsOverEnemies(pointer))
        {
            line.AddPoint(enmeyPos);
            Finish(line);
            return;
        }

        var point = PointAt(pointer.Position);
        if (Vector3.Distance(lastPoint ?? point, point) > longestStep)
            return; // the finger has to come back to the line's end

        line.AddPoint(point);
        lastPoint = point;
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (isDone || line == null)
            return;

        if (!Input.IsCanceled && IsOverEnemies(pointer))
        {
            Finish(line);
            return;
        }

        line.ClearPoint();
        if (!Input.IsCanceled)
            Refusal.Show(Scene.Get<PlayerCtrl>().Object);
        if (guideMng != null)
        {
            guideMng.isPlayAni = true;
            guideMng.PlayGuideAni();
        }
    }

    protected override void OnStart()
    {
        if (lineType == LineType.Mesh)
        {
            (line, longestStep) = (Scene.FindAll<LineByMesh>().FirstOrDefault(), 1000);
        }
        else if (lineType == LineType.Render)
        {
            (line, longestStep) = (Scene.FindAll<LineByRenderer>().FirstOrDefault(), 2);
            (playerPos, enmeyPos) = (Transform.PointToWorld(playerPos), Transform.PointToWorld(enmeyPos));
        }
    }

    private static bool IsOverEnemies(PointerEvent pointer)
    {
        var target = pointer.Hit.Object;
        return target != null && target.Name.Contains("enmey");
    }

    private Vector3 PointAt(Vector2 screenPoint)
    {
        var point = UI_camera.ScreenToWorld(screenPoint, Depth);
        if (lineType != LineType.Mesh)
            return point;

        var place = Transform.PointToLocal(point);
        return place with { X = Math.Clamp(place.X, -Widest, Widest) };
    }

    private void Finish(LineBase line)
    {
        isDone = true;
        line.AddPoint(enmeyPos);
        line.StartGame();
    }
}
