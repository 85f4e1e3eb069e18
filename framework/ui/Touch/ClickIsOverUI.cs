using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Tells whether a finger, the mouse or a point of the screen is over UI.</summary>
public class ClickIsOverUI
{
    private readonly PointerEvent pointer = new();

    private protected ClickIsOverUI()
    {
    }

    public static ClickIsOverUI Instance => Statics<ClickIsOverUI>.Now;

    /// <summary>What was found last.</summary>
    public List<RaycastHit> results { get; } = [];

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

    public static bool IsOverUI() => IsTouchBeginning ? Instance.IsPointerOverUIObject(Input.AllTouches[0].Position) : Pointers.IsOverUi();

    public static bool IsOverUICanvas(Canvas canvas) => IsTouchBeginning ? Instance.IsPointerOverUIObject(canvas, Input.AllTouches[0].Position) : Pointers.IsOverUi();
}
