using System.Numerics;
using Engine;

/// <summary>Tells whether a finger or the mouse is over UI.</summary>
public sealed class PointIsOverUI
{
    private readonly PointerEvent pointer = new();
    private readonly List<RaycastHit> results = [];

    private PointIsOverUI()
    {
    }

    public static PointIsOverUI Instance => Statics<PointIsOverUI>.Now;

    private static bool IsTouchBeginning => Input.AllTouches.Count > 0 && Input.AllTouches[0].Phase == TouchPhase.Began;

    public bool IsPointerOverUIObject(int fingerID) => Pointers.IsOverUi(fingerID);

    public bool IsPointerOverUIObject(Vector2 screenPosition)
    {
        pointer.Position = screenPosition;
        Pointers.RaycastAll(pointer, results);
        return results.Count > 0;
    }

    public bool IsPointerOverUIObject(Canvas canvas, Vector2 screenPosition)
    {
        pointer.Position = screenPosition;
        results.Clear();
        canvas.Get<Raycaster>().Raycast(pointer, results);
        return results.Count > 0;
    }

    public bool IsOverUI() => IsTouchBeginning ? IsPointerOverUIObject(Input.AllTouches[0].Position) : Pointers.IsOverUi();

    public bool IsOverUICanvas(Canvas canvas) => IsTouchBeginning ? IsPointerOverUIObject(canvas, Input.AllTouches[0].Position) : Pointers.IsOverUi();
}
