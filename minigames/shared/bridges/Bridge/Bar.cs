using System.Numerics;
using Engine;

namespace Bridges;

/// <summary>A straight piece of road, wood or steel, one unit long, which stretches.</summary>
public sealed class Bar : Supports
{
    /// <summary>How far from its ends a bar can't be touched.</summary>
    private const float FreeEnd = 0.3f;

    /// <summary>Loads below that don't show.</summary>
    private const float CalmLoad = 0.2f;

    public bool isRoad;

    /// <summary>What is seen of it, or the part that tells the load by its colour.</summary>
    public MeshRenderer meshRenderer = null!;
    public BoxCollider2D boxCollider = null!;

    /// <summary>The colours of no load, of half and of all that it bears.</summary>
    public Color[] loadColors = [];

    [NotStored]
    public PressureBarView? pressureBarView;

    [NotStored]
    public Copy2D? copy;

    private float shownLoad = -1;

    public override void UpdateCreatedBar(Vector3 start, Vector3 end)
    {
        base.UpdateCreatedBar(start, end);
        var way = start.X > end.X ? start - end : end - start; // so that its upper side faces up
        Transform.Position = (start + end) / 2;
        Transform.Angles = new Vector3(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
        Transform.LocalScale = Transform.LocalScale with { X = curLength };
        if (curLength == 0)
            return;

        if (!isRoad)
            boxCollider.Size = boxCollider.Size with { X = MathF.Max(curLength - (2 * FreeEnd), 0.1f) / curLength };
        if (BraskGame.Edition.MassByLength)
            rb.Mass = curLength * config.massPerMeter;
        SetJoint();
    }

    public override void SetRigidbodyDynamic(bool isDynamic)
    {
        base.SetRigidbodyDynamic(isDynamic);
        if (isDynamic && BraskGame.Edition.ShowsLoads && !isRoad && pressureBarView == null)
            pressureBarView = BraskGame.PoolObject<PressureBarView>("PressureBar", BraskGame.Copies.Object);
    }

    public override void SetAsBreak()
    {
        base.SetAsBreak();
        if (!isRoad || !BraskGame.Bridge.RemoveConnection(startPoint!, endPoint!, out _, isRuntime: true))
            return;

        BraskGame.Bridge.ToDeleteSupport(this);
        if (BraskGame.Edition.KeepsBrokenRoads)
            return;

        FallApart();
        BraskGame.Bridge.DeleteSupport(this);
    }

    internal override void Shadow(Physic3DWorldMgr space) => space.AddP3D(Object, OnP2DDestro);

    protected override void ShowHalf(Body2D half, int side)
    {
        var place = half.Transform;
        (place.Position, place.Rotation) = (Transform.PointToWorld(new Vector3(side / 4f, 0, 0)), Transform.Rotation);
        place.LocalScale = Transform.LocalScale * new Vector3(0.5f, 1, 1);
        half.Velocity = rb.Velocity;
        half.Object.Tag = SpanLevel_Water.HalfTag;
        var box = half.Add<BoxCollider2D>();
        (box.Size, box.IsTrigger) = (boxCollider.Size, true);
        foreach (var part in Object.Children)
            Scene.Create(part, half.Object);

        Copy2D? otherSide = null;
        if (!isRoad)
            BraskGame.Copies.CreateCopy($"{supportType}-Copy", half.Get<MeshRenderer>(In.Children), ref otherSide);
    }

    protected override void OnCreate()
    {
        var joints = FindAll<HingeJoint2D>();
        (startJoint, endJoint) = (joints[0], joints[1]);
    }

    protected override void OnStart()
    {
        if (!isRoad)
            BraskGame.Copies.CreateCopy($"{supportType}-Copy", meshRenderer, ref copy);
    }

    protected override void OnLateUpdate()
    {
        if (rb.Type != BodyType.Dynamic)
            return;

        if (!isBroken && startJoint != null && endJoint != null)
        {
            var load = MathF.Max(LoadOf(startJoint), LoadOf(endJoint));
            maxLoadPercent = Math.Clamp((load - CalmLoad) / (1 - CalmLoad), 0, 1);
            Groan();
        }

        if (pressureBarView != null)
            pressureBarView.SetPressure(Transform.PointToWorld(new Vector3(0.5f, 0, 0)), Transform.PointToWorld(new Vector3(-0.5f, 0, 0)), isBroken, maxLoadPercent);
        if (loadColors.Length == 3 && MathF.Abs(shownLoad - maxLoadPercent) > 0.01f)
            Show(maxLoadPercent);
    }

    protected override void OnDisable()
    {
        if (pressureBarView != null)
            BraskGame.ReturnObject(pressureBarView);
        pressureBarView = null;
    }

    private void Show(float load)
    {
        shownLoad = load;
        var color = load < 0.5f ? Color.Lerp(loadColors[0], loadColors[1], load * 2) : Color.Lerp(loadColors[1], loadColors[2], (load * 2) - 1);
        meshRenderer.Values.Set("_Color", color);
    }

    private void SetJoint()
    {
        startJoint!.Anchor = new Vector2(startPosition.X > endPosition.X ? 0.5f : -0.5f, 0);
        endJoint!.Anchor = -startJoint.Anchor;
    }
}
