using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Finds the graphics of its canvas under a pointer. Scripts can switch off all of its kind at once.</summary>
public sealed class GRaycaster : Raycaster
{
    /// <summary>Kept for scripts: nothing of physics hides graphics.</summary>
    public enum BlockingObjects
    {
        None = 0,
        TwoD = 1,
        ThreeD = 2,
        All = 3,
    }

    private readonly List<Graphic> m_RaycastResults = [];
    private Canvas? found;

    /// <summary>Whether graphics that face away from the viewer are left out.</summary>
    public bool m_SkipReversed = true;

    /// <inheritdoc cref="BlockingObjects"/>
    public BlockingObjects m_BlockingObjects;
    public LayerSet m_BlockingMask = LayerSet.All;

    /// <summary>Whether none of them finds anything.</summary>
    public static bool BlockAll { get => Now.BlockAll; set => Now.BlockAll = value; }

    public bool skipReversed
    {
        get => m_SkipReversed;
        set => m_SkipReversed = value;
    }

    public BlockingObjects blockingObjects
    {
        get => m_BlockingObjects;
        set => m_BlockingObjects = value;
    }

    /// <summary>The camera that sees the canvas, if it isn't on the screen.</summary>
    public Camera? eventCamera => canvas.EventCamera;

    /// <summary>The canvas's order, if it is on the screen.</summary>
    public int sortOrderPriority => eventCamera == null ? canvas.SortingOrder : int.MinValue;

    public int renderOrderPriority => eventCamera == null ? canvas.Root.SortingOrder : int.MinValue;

    public Canvas canvas => found != null ? found : found = Get<Canvas>();

    public override void Raycast(PointerEvent eventData, List<RaycastHit> resultAppendList)
    {
        if (BlockAll || eventData.Position != Vector2.Clamp(eventData.Position, Vector2.Zero, new Vector2(Screen.Width, Screen.Height)))
            return;

        var camera = eventCamera;
        m_RaycastResults.Clear();
        Raycast(canvas, camera, eventData.Position, canvas.Graphics, m_RaycastResults);
        if (m_RaycastResults.Count == 0)
            return;

        var ray = canvas.RayThrough(eventData.Position);
        foreach (var graphic in m_RaycastResults)
        {
            var forward = graphic.Transform.Forward;
            var facing = Vector3.Dot(forward, ray.Direction);
            if (skipReversed && facing <= 0)
                continue;

            var distance = Vector3.Dot(forward, graphic.Transform.Position - ray.Origin) / facing;
            if (distance >= 0)
                resultAppendList.Add(new RaycastHit(graphic.Object, this, graphic.Depth, ray.PointAt(distance), camera == null ? 0 : distance));
        }
    }

    /// <summary>Adds the graphics at a point of the screen, the front one first.</summary>
    public static void Raycast(Canvas canvas, Camera? eventCamera, Vector2 pointerPosition, ListView<Graphic> foundGraphics, List<Graphic> results)
    {
        var first = results.Count;
        foreach (var graphic in foundGraphics)
        {
            if (graphic.Depth < 0 || !graphic.IsRunning || !graphic.RaycastTarget || graphic.IsCulled || !graphic.IsTouchedAt(pointerPosition))
                continue;
            if (eventCamera == null || eventCamera.WorldToScreen(graphic.Transform.Position).Z <= eventCamera.FarPlane)
                results.Add(graphic);
        }

        results.Sort(first, results.Count - first, Now.FrontFirst);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public readonly IComparer<Graphic> FrontFirst = Comparer<Graphic>.Create(static (a, b) => b.Depth.CompareTo(a.Depth));
        public bool BlockAll;
    }
}
