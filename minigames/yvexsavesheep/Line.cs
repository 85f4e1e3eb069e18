using System.Numerics;
using Engine;

namespace YvexSaveSheep;

/// <summary>A piece of the rope. It hangs on the one before it.</summary>
[Needs(typeof(Body2D))]
public sealed class Line : Component
{
    private HingeJoint2D? hinge;

    public Body2D Body { get; private set; } = null!;

    internal void Follow(Line before)
    {
        var way = before.Transform.Position - Transform.Position;
        hinge = Add<HingeJoint2D>();
        hinge.Anchor = new Vector2(way.X, way.Y);
        hinge.ConnectedBody = before.Body;
    }

    /// <summary>The piece before it is gone.</summary>
    internal void LetGo()
    {
        if (hinge != null)
            hinge.DestroyNow();
    }

    protected override void OnCreate()
    {
        Body = Get<Body2D>();
        Object.Layer = LayerName.Line;
    }
}
