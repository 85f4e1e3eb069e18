using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>A rope: a chain of parts, whose first and last one hang on the points.</summary>
public sealed class Rope : Supports
{
    private const float Shortest = 0.4f;

    public LineRenderer lineRenderer = null!;

    /// <summary>How much farther than its length it can be pulled before it snaps.</summary>
    public float maxOffsetMult = 1.6f;

    /// <summary>How far before the world's middle it is seen.</summary>
    public float depth;

    // Its colours without load, and with all that it bears.
    public Color calmColor = Color.White;
    public Color strainedColor = Color.White;

    [NotStored]
    public List<RopePart> ropeParts = [];

    [NotStored]
    public bool isBreakByDistance;

    public override void UpdateCreatedBar(Vector3 start, Vector3 end)
    {
        base.UpdateCreatedBar(start, end);
        Transform.Position = (start + end) / 2;
        if (curLength < Shortest)
            return;

        var count = (int)MathF.Ceiling(curLength / BraskGame.Edition.RopeStep) + 1;
        while (ropeParts.Count > count)
            Drop(ropeParts[^1]);
        while (ropeParts.Count < count)
            ropeParts.Add(Take());
        for (var i = 0; i < count; i++)
            ropeParts[i].Transform.Position = Vector3.Lerp(start, end, i / (count - 1f));
        for (var i = 0; i < count; i++)
            ropeParts[i].Join(i < count - 1 ? ropeParts[i + 1] : null, curLength / count * BraskGame.Edition.RopeJoint, config.ropePartBreakForce);

        (startJoint, endJoint) = (ropeParts[0].hingeJoint2D, ropeParts[^1].hingeJoint2D);
        foreach (var part in ropeParts)
            part.hingeJoint2D.Enabled = part.hingeJoint2D == startJoint || part.hingeJoint2D == endJoint;
        Draw();
    }

    public override void SetRigidbodyDynamic(bool isDynamic)
    {
        foreach (var part in ropeParts)
            part.rb.Type = isDynamic ? BodyType.Dynamic : BodyType.Static;
    }

    public override void SetAsBreak()
    {
        base.SetAsBreak();
        FallApart();
        Object.Active = false;
    }

    /// <summary>Each part reaches to the next, so the last one is only an end.</summary>
    internal override void Shadow(Physic3DWorldMgr space)
    {
        foreach (var part in ropeParts)
            if (part.springJoint2D.Enabled)
                space.AddP3D(part.Object, OnP2DDestro, middle: 0.5f);
    }

    protected override void ShowHalf(Body2D half, int side)
    {
        var (start, end) = (lineRenderer.Points[0], lineRenderer.Points[^1]);
        var quarter = (start.X > end.X ? start - end : end - start) / 4;
        var slack = new Vector3(-quarter.Y, quarter.X, 0) / 5;
        half.Transform.Position = ((start + end) / 2) + (quarter * side);
        var line = half.Add<LineRenderer>();
        (line.InWorldSpace, line.Width, line.Rounding, line.Colors) = (false, lineRenderer.Width, lineRenderer.Rounding, lineRenderer.Colors);
        for (var i = -4; i <= 4; i++)
            line.Points.Add((quarter * i / 4) + (slack * MathF.Sin(MathF.PI * i / 4)));
    }

    internal void OnPartBreak(Joint2D joint) => OnJointBreak2D(joint);

    /// <summary>Snaps if its ends are too far apart.</summary>
    protected override void OnFixedUpdate()
    {
        if (isBreakByDistance || isBroken || startPoint == null || endPoint == null || Vector2.Distance(startPoint.Place, endPoint.Place) <= maxLength * maxOffsetMult)
            return;

        Log.Info($"{Object.Name} Break By Distance");
        isBreakByDistance = true;
        SetAsBreak();
    }

    protected override void OnLateUpdate()
    {
        if (ropeParts.Count == 0 || ropeParts[0].rb.Type != BodyType.Dynamic)
            return;

        Draw();
        if (startJoint == null || endJoint == null)
            return;

        maxLoadPercent = MathF.Max(LoadOf(startJoint), LoadOf(endJoint));
        foreach (var part in ropeParts)
            if (part.springJoint2D != null && part.springJoint2D.Enabled)
                maxLoadPercent = MathF.Max(maxLoadPercent, LoadOf(part.springJoint2D));
        Groan();
    }

    private void Draw()
    {
        lineRenderer.Points.Clear();
        foreach (var part in ropeParts)
            lineRenderer.Points.Add(part.Transform.Position with { Z = depth });
        var color = Color.Lerp(calmColor, strainedColor, maxLoadPercent);
        lineRenderer.SetColors(color, color);
    }

    private RopePart Take()
    {
        var part = Scene.Create(BraskGame.Bridge.ropePartTemplate!, Object);
        part.Owner = this;
        return part;
    }

    private void Drop(RopePart part)
    {
        ropeParts.Remove(part);
        part.Object.DestroyNow();
    }
}

/// <summary>A part of a rope, tied to the next.</summary>
public sealed class RopePart : BraskNode<BraskGame>
{
    public Body2D rb = null!;

    /// <summary>Leads to the next part.</summary>
    public DistanceJoint2D springJoint2D = null!;

    /// <summary>Leads to a point of the bridge, if this part is at an end.</summary>
    public HingeJoint2D hingeJoint2D = null!;

    /// <summary>Whether it is torn off the next part.</summary>
    public bool isBreak => springJoint2D == null;

    internal Rope? Owner { get; set; }

    /// <summary>
    /// Ties it to the next part. The joint is shorter than the gap, so it sits on this part's way to the next one: taut, but
    /// without a pull that the bridge would have to bear.
    /// </summary>
    internal void Join(RopePart? next, float distance, float breakForce)
    {
        springJoint2D.Enabled = next != null;
        if (next == null)
            return;

        var way = next.Transform.Position - Transform.Position;
        var gap = way.Length();
        Transform.Angles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        Transform.LocalScale = Transform.LocalScale with { X = gap };
        springJoint2D.ConnectedBody = next.rb;
        springJoint2D.Anchor = new Vector2(1 - (distance / gap), 0);
        springJoint2D.Distance = distance;
        springJoint2D.BreakForce = breakForce;
    }

    protected override void OnJointBreak2D(Joint2D joint)
    {
        if (Owner != null)
            Owner.OnPartBreak(joint);
    }
}
