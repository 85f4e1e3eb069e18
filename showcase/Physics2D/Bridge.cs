using System.Numerics;
using Engine;

namespace Showcase.Physics2D;

/// <summary>
/// A bridge of triangles, from here to the right. Each node is a body, and each bar hangs on two of them; a bar's scale is
/// its length.
/// </summary>
public sealed class Bridge : Component
{
    public int Bars = 12;
    public float BarLength = 2;
    public float BreakForce = float.PositiveInfinity;
    public SceneObject Node = null!;
    public SceneObject Road = null!;
    public SceneObject Beam = null!;
    public SceneObject Knot = null!;
    public SceneObject Line = null!;

    /// <summary>What it hangs on, besides its ends.</summary>
    public List<BridgeRope> Ropes = [];

    /// <summary>The joints that still hold, and how many have broken.</summary>
    public List<Joint2D> Joints { get; } = [];

    public int Broken { get; set; }

    protected override void OnCreate()
    {
        // Roads only carry cars; beams and nodes touch nothing.
        var (road, part) = (Road.Layer, Beam.Layer);
        Layers.Collisions2D[road, road] = false;
        for (var layer = 0; layer < Layers.Count; layer++)
            Layers.Collisions2D[layer, part] = false;
        Build();
    }

    private void Build()
    {
        var height = new Vector2(BarLength / 2, BarLength * 0.866f);
        var lower = new List<Body2D>();
        var upper = new List<Body2D>();
        for (var i = 0; i <= Bars; i++)
        {
            lower.Add(AddNode(new Vector2(i * BarLength, 0)));
            if (i < Bars)
                upper.Add(AddNode(new Vector2(i * BarLength, 0) + height));
        }

        lower[0].Type = lower[^1].Type = BodyType.Static;
        for (var i = 0; i < Bars; i++)
            Connect(Road, lower[i], lower[i + 1]);
        for (var i = 0; i < Bars; i++)
        {
            Connect(Beam, lower[i], upper[i]);
            Connect(Beam, upper[i], lower[i + 1]);
            if (i > 0)
                Connect(Beam, upper[i - 1], upper[i]);
        }

        foreach (var rope in Ropes)
            Hang(upper[rope.Node], Transform.PointToWorld(new Vector3(rope.Tower, 0)));
    }

    /// <summary>A rope of knots, one tied to the next. It is a bit too short, and pulls all the time.</summary>
    private void Hang(Body2D node, Vector3 tower)
    {
        var way = tower - node.Transform.Position;
        var count = (int)MathF.Ceiling(way.Length() / BarLength);
        var knots = new List<Body2D> { node };
        for (var i = 1; i < count; i++)
        {
            var knot = Scene.Create(Knot, Object);
            knot.Transform.Position = node.Transform.Position + (way * i / count);
            Tie(knot, knots[^1], way.Length() / count);
            knots.Add(knot.Get<Body2D>());
        }

        Tie(knots[^1].Object, null, way.Length() / count).ConnectedAnchor = new Vector2(tower.X, tower.Y);
        var line = Scene.Create(Line, Object).Get<BridgeRopeLine>();
        (line.Knots, line.End) = (knots, tower);
    }

    private DistanceJoint2D Tie(SceneObject knot, Body2D? to, float gap)
    {
        var joint = knot.Add<DistanceJoint2D>();
        (joint.ConnectedBody, joint.Distance, joint.BreakForce) = (to, gap * 0.9f, BreakForce);
        Joints.Add(joint);
        return joint;
    }

    private Body2D AddNode(Vector2 place)
    {
        var node = Scene.Create(Node, Object);
        node.Transform.LocalPosition = new Vector3(place, -0.1f);
        return node.Get<Body2D>();
    }

    private void Connect(SceneObject template, Body2D from, Body2D to)
    {
        var bar = AddBar(template, from.Transform.Position, to.Transform.Position);
        bar.Get<Body2D>().Mass = bar.Transform.LocalScale.X;
        var joints = bar.FindAll<HingeJoint2D>();
        (joints[0].ConnectedBody, joints[1].ConnectedBody) = (from, to);
        foreach (var joint in joints)
            joint.BreakForce = BreakForce;
        Joints.AddRange(joints);
    }

    private SceneObject AddBar(SceneObject template, Vector3 start, Vector3 end)
    {
        var way = end - start;
        var bar = Scene.Create(template, Object);
        bar.Transform.Position = ((start + end) / 2) with { Z = 0 };
        bar.Transform.Angles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        bar.Transform.LocalScale = bar.Transform.LocalScale with { X = way.Length() };
        return bar;
    }
}

/// <summary>Leads from an upper node of a bridge to a place beside it.</summary>
public sealed class BridgeRope
{
    public int Node;
    public Vector2 Tower;
}

/// <summary>Draws such a rope.</summary>
public sealed class BridgeRopeLine : Component
{
    [NotStored]
    public List<Body2D> Knots = [];

    [NotStored]
    public Vector3 End;

    protected override void OnLateUpdate()
    {
        var line = Get<LineRenderer>();
        line.Points.Clear();
        foreach (var knot in Knots)
            line.Points.Add(knot.Transform.Position);
        line.Points.Add(End);
    }
}

/// <summary>Tells the bridge when one of its joints breaks.</summary>
public sealed class BridgeBar : Component
{
    protected override void OnJointBreak2D(Joint2D joint)
    {
        var bridge = Get<Bridge>(In.Parents);
        bridge.Joints.Remove(joint);
        bridge.Broken++;
    }
}
