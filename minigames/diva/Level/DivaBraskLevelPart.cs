using System.Numerics;
using BraskG;
using Engine;

namespace Diva;

/// <summary>An island with a hole. The next one hangs below it.</summary>
public sealed class DivaBraskLevelPart : BraskNode<BraskGame>
{
    private const float HoleRadius = 0.75f;
    private const int Corners = 24;
    private const float Wide = 15;
    private const float EdgeWidth = 0.12f; // to both sides
    private const float AreaRadius = 1.5f;
    private const float Depth = 0.6f; // from here on, the ball has fallen in
    private const float Patience = 1; // for a ball that rests beside the hole
    private const float Help = 30;
    private const float Mist = 0.85f; // before parts that are still to come
    private static readonly Color coming = new(0.31f, 0.29f, 0.29f);
    private static readonly Color comingEmission = new(0.13f, 0.13f, 0.13f);

    private DivaBraskLevel level = null!;
    private SceneObject ground = null!;
    private MeshRenderer divaGround = null!;
    private readonly Mesh mouth = new();
    private Collider3D? plane; // reaches over the hole until the ball is near
    private bool isInArea;
    private float resting;

    public enum EState
    {
        Hide,
        Current,
        Next,
    }

    /// <summary>The place in the chain; -1 for what closes it.</summary>
    public int index { get; private set; } = -1;

    /// <summary>Marks where the ball starts. That of the first part is the level's ball.</summary>
    public DivaLevel_Ball? divaBall { get; private set; }

    /// <summary>Where the ball starts, seen from the part.</summary>
    public Vector3 posStart { get; private set; }

    /// <summary>The hole, seen from the part.</summary>
    public Vector3 posEnd { get; private set; }

    /// <summary>The ball has fallen into the hole.</summary>
    public bool isEnd { get; private set; }

    public void SetState(EState state)
    {
        foreach (var child in Object.Children)
            if (divaBall == null || child != divaBall.Object)
                child.Active = state == EState.Current || (state == EState.Next && child == ground);
        if (state != EState.Hide)
            SetColor(state);
    }

    internal void Init(DivaBraskLevel level, int index)
    {
        (this.level, this.index) = (level, index);
        ground = Object.GetChild("DivaGround");
        divaGround = ground.Get<MeshRenderer>();
        posEnd = ground.Transform.LocalPosition;
        if (ground.FindChild("Hole/Plane") is var cover && cover != null)
            OpenGround(cover.Get<Collider3D>());
        divaBall = Object.Find<DivaLevel_Ball>(In.AllChildren);
        if (divaBall == null)
            return;

        posStart = divaBall.Transform.LocalPosition;
        divaBall.Object.Active = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        mouth.Destroy();
    }

    protected override void OnFixedUpdate()
    {
        if (level == null || level.curPart != this || isEnd || plane == null || !level.ball.Object.ActiveInScene)
            return;

        var ball = level.ball;
        var way = ball.Transform.Position - Transform.PointToWorld(posEnd);
        var height = way.Y;
        way.Y = 0;
        var distance = way.Length();
        if (distance < AreaRadius != isInArea)
            SetInArea(ball, !isInArea, way);
        if (isInArea)
            PullDown(ball, way, distance, height);
        if (height > -Depth || distance > AreaRadius)
            return;

        isEnd = true;
        level.NextPartTransition();
    }

    /// <summary>Under the plane, the ground has no edges on which a ball could stumble but that of the hole.</summary>
    private void OpenGround(Collider3D cover)
    {
        plane = cover;
        for (var i = 0; i < Corners * 2; i++)
        {
            var (sin, cos) = MathF.SinCos(-i / 2 * MathF.Tau / Corners);
            mouth.Vertices.Add(new Vector3(cos, 0, sin) * (i % 2 == 0 ? HoleRadius : Wide));
            var (inner, next) = (i / 2 * 2, ((i / 2 * 2) + 2) % (Corners * 2));
            mouth.Triangles.AddRange(i % 2 == 0 ? [inner, inner + 1, next + 1] : [inner, next + 1, next]);
        }

        mouth.Apply();
        var open = ground.Get<MeshCollider3D>();
        open.Mesh = mouth;
        open.Material = plane.Material = DivaLevel_Ball.Smooth;
    }

    /// <summary>Around the hole, a ball that comes nearer finds the ground open.</summary>
    private void SetInArea(DivaLevel_Ball ball, bool isIn, Vector3 way)
    {
        if (isIn && Vector3.Dot(way, ball.Body.Velocity) >= 0)
            return;

        isInArea = isIn;
        resting = 0;
        ball.SetPassed(isIn);
        Physics3D.Ignore(ball.Get<Collider3D>(), plane!, isIn);
    }

    private void PullDown(DivaLevel_Ball ball, Vector3 way, float distance, float height)
    {
        var config = BraskGame.GetMgr<ConfigMgr>()!;
        var velocity = ball.Body.Velocity;
        ball.Body.AddForce(new Vector3(0, -config.holeAreaGravity, 0));
        if (MathF.Abs(distance - HoleRadius) < EdgeWidth && height < DivaLevel_Ball.Radius + 0.05f)
            ball.Body.AddForce(new Vector3(0, -config.holeEdgeGravity, 0) + (velocity.Length() > 0.01f ? Vector3.Normalize(velocity) * config.holeEdgeAcc : Vector3.Zero));

        // Nothing else would end a shot that ends here.
        resting = velocity.LengthSquared() < DivaLevel_Ball.Slow ? resting + Time.Step : 0;
        if (resting > Patience && distance > 0.01f)
            ball.Body.AddForce(way / -distance * Help);
    }

    /// <summary>Those that are still to come are grey, behind mist in the level's colour. Below the last one hangs a lawn that nobody plays.</summary>
    private void SetColor(EState state)
    {
        var isComing = state != EState.Current && index >= 0;
        divaGround.Values.Set("_Color", isComing ? coming : level.groundColor);
        divaGround.Values.Set("_EmissionColor", isComing ? comingEmission : level.groundEmissionColor);
        divaGround.Values.Set("_Mist", Color.Lerp(level.groundColor, Camera.Main!.Background, 0.7f) with { A = isComing ? Mist : 0 });
    }
}
