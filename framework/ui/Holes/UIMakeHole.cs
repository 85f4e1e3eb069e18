using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>A cover with a hole, through which the player sees and touches what lies below: the one thing to press in a tutorial.</summary>
public class UIMakeHole : Graphic, IRaycastFilter
{
    /// <summary>Where the hole is: its place and size are taken as if it were the cover's child.</summary>
    public UiRect? arrow;

    [NotStored]
    public Vector2 center;

    [NotStored]
    public Vector2 size;

    public void SetArrow(UiRect rt) => arrow = rt;

    public void RemoveArrow() => arrow = null;

    /// <summary>Brings the hole to its place. Runs in every frame.</summary>
    public void DoUpdate()
    {
        var hole = arrow != null ? (arrow.AnchorOffset, arrow.SizeDelta) : default;
        if (hole == (center, size))
            return;

        (center, size) = hole;
        SetDirty();
    }

    public bool Accepts(Vector2 screenPoint) => arrow == null || !arrow.Contains(screenPoint);

    protected override void OnLateUpdate() => DoUpdate();

    protected override void Fill(Shape shape)
    {
        var (outer, hole) = (UiRect.Rect, new Rect(center - (size / 2), size));
        Add(outer.X, outer.Y, hole.X, outer.Max.Y);
        Add(hole.X, hole.Max.Y, hole.Max.X, outer.Max.Y);
        Add(hole.Max.X, outer.Y, outer.Max.X, outer.Max.Y);
        Add(hole.X, outer.Y, hole.Max.X, hole.Y);

        void Add(float left, float bottom, float right, float top) => shape.AddQuad(new Rect(left, bottom, right - left, top - bottom), default, Color);
    }
}
