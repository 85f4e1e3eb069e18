using System.Numerics;
using Engine;

namespace Showcase.Physics2D;

/// <summary>Hangs links from its own body to another one.</summary>
public sealed class Chain : Component
{
    public SceneObject Link = null!;
    public SceneObject End = null!;
    public float LinkLength = 0.4f;

    /// <summary>How much longer it is than the way.</summary>
    public float Slack = 1;

    protected override void OnStart()
    {
        Layers.Collisions2D[Link.Layer, Link.Layer] = false;
        var way = End.Transform.Position - Transform.Position;
        var count = (int)MathF.Round(way.Length() * Slack / LinkLength);
        var step = way / count;
        var last = Get<Body2D>();
        for (var i = 0; i < count; i++)
        {
            var link = Scene.Create(Link);
            link.Transform.Position = Transform.Position + (step * (i + 0.5f));
            link.Transform.Angles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
            link.Transform.LocalScale = link.Transform.LocalScale with { X = LinkLength };
            Join(link.Get<HingeJoint2D>(), last, i == 0 ? Vector2.Zero : new Vector2(0.5f, 0));
            last = link.Get<Body2D>();
        }

        var end = last.Add<HingeJoint2D>();
        end.Anchor = new Vector2(0.5f, 0);
        Join(end, End.Get<Body2D>(), Vector2.Zero);
    }

    /// <summary>The links are longer than there is room at first; the joints pull them into place.</summary>
    private static void Join(HingeJoint2D joint, Body2D to, Vector2 anchor)
    {
        joint.ConnectedBody = to;
        joint.ConnectedAnchor = anchor;
    }
}
