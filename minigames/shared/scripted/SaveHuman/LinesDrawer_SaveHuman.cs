using System.Numerics;
using Engine;

namespace Vesk.SaveHuman;

/// <summary>The pen: draws lines that can't go through things.</summary>
public sealed class LinesDrawer_SaveHuman : Component
{
    private const string LineName = "Line(Clone)";

    public SceneObject lineTemplate = null!;
    public int jiange = 2;
    public LayerSet cantDrawOverLayer;
    public Gradient lineColor = new();
    public float linePointsMinDistance = 0.1f;
    public float lineWidth = 0.1f;

    private readonly List<Collider2D> met = [];

    [NotStored]
    public LineA_SaveHuman? currentLine;

    [NotStored]
    public Camera cam = null!;

    public int cantDrawOverLayerIndex { get; private set; }

    public void BeginDraw()
    {
        var line = Scene.Create(lineTemplate, Object).Get<LineA_SaveHuman>();
        line.UsePhysics(false);
        line.SetLineColor(lineColor);
        line.SetPointsMinDistance(linePointsMinDistance);
        line.SetLineWidth(lineWidth);
        currentLine = line;
    }

    public void Draw()
    {
        var world = cam.ScreenToWorld(Input.Pointer, 0);
        var point = new Vector2(world.X, world.Y);
        if (!IsBlocked(point))
            currentLine!.AddPoint(point);
    }

    public void EndDraw()
    {
        if (currentLine == null)
            return;

        if (currentLine.pointCount < 2)
        {
            currentLine.Object.Destroy();
        }
        else
        {
            currentLine.Object.Layer = cantDrawOverLayerIndex;
            currentLine.UsePhysics(true);
        }

        currentLine = null;
    }

    protected override void OnStart()
    {
        cantDrawOverLayerIndex = Layers.Find("L12");
        cam = (Object.Parent != null ? Object.Parent : Object).Get<Camera>(In.Children);
    }

    protected override void OnTouchCancel()
    {
        if (currentLine != null)
            currentLine.Object.DestroyNow();
        currentLine = null;
    }

    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.MouseLeft))
            BeginDraw();
        if (currentLine != null)
            Draw();
        if (Input.WasReleased(Key.MouseLeft))
            EndDraw();
    }

    /// <summary>Looks along the whole way from the line's end, or a quick finger would get through.</summary>
    private bool IsBlocked(Vector2 point)
    {
        if (IsOnThing(point))
            return true;
        if (currentLine!.pointCount == 0)
            return false;

        var last = currentLine.GetLastPoint();
        var steps = (int)(Vector2.Distance(last, point) / (currentLine.pointsMinDistance * jiange));
        for (var i = 1; i <= steps; i++)
            if (IsOnThing(Vector2.Lerp(last, point, i / (float)steps)))
                return true;
        return false;
    }

    private bool IsOnThing(Vector2 point)
    {
        met.Clear();
        Physics2D.FindIn(Area2D.Circle(point, lineWidth / 3), met);
        foreach (var collider in met)
            if (collider.Object.Name != LineName)
                return true;
        return false;
    }
}
