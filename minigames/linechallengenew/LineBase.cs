using System.Numerics;
using Engine;

namespace LineChallengeNew;

/// <summary>A way to show the path, and what happens when it is complete.</summary>
public abstract class LineBase : Graphic
{
    public virtual void InitLine()
    {
    }

    public virtual void AddPoint(Vector3 point)
    {
    }

    public virtual void ClearPoint()
    {
    }

    public virtual void StartGame()
    {
    }

    protected static Vector2 Flat(Vector3 point) => new(point.X, point.Y);

    /// <summary>The direction, of length 1, that lies to the left of a way.</summary>
    protected static Vector2 SideOf(Vector2 way) => way == Vector2.Zero ? way : Vector2.Normalize(new Vector2(-way.Y, way.X));

    protected override void Fill(Shape shape)
    {
    }
}
