using System.Numerics;
using Engine;

namespace DrawProtect;

/// <summary>Makes walls of what the finger draws on the ground. When it is lifted, the wall is a body, of exactly that shape.</summary>
public abstract class DrawLines : Component
{
    internal const string WallTag = "tag20";

    protected const float Reach = 1500; // of the finger

    private const float Thickness = 0.07f;
    private const float Height = 0.025f; // at which it lies
    private const float ShortestStep = 0.05f;
    private const float LongestPiece = 0.08f; // a quick finger makes as many as a slow one
    private const float SharpestBend = 5; // degrees that need no joint
    private const int FewestPieces = 3; // fewer are a tap
    private const float Slack = 0.008f; // between what is seen of a wall and what is solid
    private const float Radius = 0.05f; // of the way that must be clear
    private const float Clearance = 0.08f; // of a line that goes around something
    private const float Leeway = 0.18f; // a finger that is no further from such a line only brushes against something
    private const int Ways = 16; // that are tried around it

    /// <summary>Has the strokes.</summary>
    public Transform m_Line = null!;

    /// <summary>A piece of a wall. Its first child is the bar, which lies along y.</summary>
    public SceneObject m_target = null!;

    /// <summary>Shows where something is in the way.</summary>
    public Transform cross = null!;

    /// <summary>Flies where the finger draws.</summary>
    public ParticleSystem? Dust;

    private readonly List<Vector3> line = []; // from piece to piece of the stroke
    private SceneObject? stroke;
    private float? ry; // where the last piece points

    /// <summary>How many walls there are. The first one lets the monsters come.</summary>
    public static int nDrawtime { get => Round.Now.Walls; private set => Round.Now.Walls = value; }

    /// <summary>Whether a wall is being drawn.</summary>
    public static bool isdown { get => Round.Now.IsDrawing; protected set => Round.Now.IsDrawing = value; }

    /// <summary>Whether something is in the way.</summary>
    public static bool CantDraw { get => Round.Now.IsBlocked; protected set => Round.Now.IsBlocked = value; }

    protected Camera m_maincamera { get; private set; } = null!;

    /// <summary>The ground, and what is in the way.</summary>
    protected LayerSet mask { get; private set; }

    protected LayerSet CDmask { get; private set; }

    protected Vector3 lastPos { get; private set; }

    /// <summary>Whether the line has begun, and may go on once nothing is in the way.</summary>
    protected bool CanGoOn { get; private set; }

    /// <summary>How heavy the wall is that has just been drawn.</summary>
    protected virtual float Mass => 5;

    /// <summary>Whether things that nobody bumps into are in the way too.</summary>
    protected virtual bool MindsTriggers => false;

    /// <summary>Whether it may be flung so fast that it must not pass through others. That costs much with many pieces.</summary>
    protected virtual bool IsContinuous => false;

    protected override void OnStart()
    {
        m_maincamera = Camera.Main!;
        (mask, CDmask) = (LayerSet.Of("L12"), LayerSet.Of("L13"));
        cross.Object.Active = false;
    }

    protected override void OnUpdate()
    {
        if (CountDown.CountOver || ProtectLevel.back)
        {
            if (isdown || CantDraw)
                Stop();
            return;
        }

        if (Input.WasPressed(Key.MouseLeft))
            Press();
        else if (Input.IsHeld(Key.MouseLeft))
            Draw();
        else if (isdown || CantDraw)
            Release();
        if (Dust != null)
            Dust.Emits = isdown && Input.PointerDelta != Vector2.Zero;
    }

    protected override void OnTouchCancel()
    {
        if (!isdown && !CantDraw)
            return;

        if (stroke != null)
            stroke.Destroy();
        Stop();
    }

    /// <summary>The finger moves on, or waits.</summary>
    protected abstract void Draw();

    protected virtual void OnPiece(Vector3 place)
    {
    }

    protected virtual void OnStop()
    {
    }

    protected Vector3? FindUnderFinger(LayerSet layers)
    {
        var ray = m_maincamera.RayThrough(Input.Pointer);
        return Physics3D.CastRay(ray.Origin, ray.Direction, Reach, layers, triggers: false)?.Point;
    }

    /// <summary>What bars the straight way from the end of the line.</summary>
    protected Hit3D? FindOnWay(Vector3 place) =>
        Physics3D.Sweep(Area3D.Sphere(lastPos, Radius), place - lastPos, Vector3.Distance(place, lastPos), CDmask, MindsTriggers);

    /// <summary>Whether the line could go on straight to a point of the ground.</summary>
    protected bool IsFree(Vector3 place) => FindEnd(place) != null;

    /// <summary>Builds on to a point of the ground, and around what the finger only brushes against.</summary>
    /// <returns>Whether nothing else is in the way.</returns>
    protected bool TryDrawTo(Vector3 place)
    {
        if (FindEnd(place) is { } end)
        {
            DrawTo(end);
            return true;
        }

        var (start, steps) = (lastPos, MathF.Ceiling(Vector3.Distance(lastPos, place) / ShortestStep));
        for (var i = 1; i <= steps; i++)
        {
            if (FindEnd(Vector3.Lerp(start, place, i / steps)) is not { } next)
                return false;
            DrawTo(next);
        }

        return true;
    }

    protected void Block(Vector3 place)
    {
        (CantDraw, isdown) = (true, false);
        cross.Position = place with { Y = 0.1f };
        cross.Object.Active = true;
        SoundManager.Ins.StopSound();
        SoundManager.Ins.PlaySoundByType(SoundType.Blocked);
    }

    protected void GoOn()
    {
        (CantDraw, isdown) = (false, true);
        cross.Object.Active = false;
        SoundManager.Ins.PlaySoundByType(SoundType.DrawLine, loop: true);
    }

    /// <summary>Where a straight line to a point of the ground would end, if nothing is in the way.</summary>
    private Vector3? FindEnd(Vector3 place) => FindBeside(place) is { } end && FindOnWay(end) == null ? end : null;

    /// <summary>The nearest place for a line, if the finger is at most at the edge of something.</summary>
    private Vector3? FindBeside(Vector3 place)
    {
        if (!Physics3D.IsAnyIn(Area3D.Sphere(place, Clearance), CDmask, MindsTriggers))
            return place;

        var (nearest, shortest) = (default(Vector3?), Leeway);
        for (var i = 0; i < Ways; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Ways);
            var outwards = new Vector3(sin, 0, cos);
            var outside = Area3D.Sphere(place + (outwards * Leeway), Clearance);
            if (Physics3D.Sweep(outside, -outwards, Leeway, CDmask, MindsTriggers) is { Distance: > 0 } edge && Leeway - edge.Distance < shortest)
                (nearest, shortest) = (outside.Center - (outwards * edge.Distance), Leeway - edge.Distance);
        }

        return nearest;
    }

    /// <summary>Builds on to a point of the ground.</summary>
    private void DrawTo(Vector3 place)
    {
        place.Y = lastPos.Y;
        var way = place - lastPos;
        if (way.Length() < ShortestStep)
            return;

        if (stroke == null)
        {
            stroke = Scene.Create("drawlines", m_Line.Object);
            stroke.Tag = WallTag;
            line.Clear();
            line.Add(lastPos);
        }

        var count = (int)MathF.Ceiling(way.Length() / LongestPiece);
        var angle = AngleOf(way);
        if (ry is { } last && MathF.IEEERemainder(angle - last, 360) is var bend && MathF.Abs(bend) > SharpestBend)
            AddJoint(lastPos, last + (bend / 2), MathF.Abs(bend) / 2);
        for (var i = 1; i <= count; i++)
        {
            var point = lastPos + (way * i / count);
            AddPiece(stroke, point, angle, new Vector3(Thickness, way.Length() / count, Thickness), way.Length() / count / 2);
            OnPiece(point);
            line.Add(point);
        }

        (ry, lastPos) = (angle, place);
        if (Dust != null)
            Dust.Transform.Position = place;
    }

    private void Press()
    {
        stroke = null;
        ry = null;
        CanGoOn = false;
        if (FindUnderFinger(mask) is not { } place)
            return;

        if (FindBeside(place) is not { } start)
        {
            Block(place);
            return;
        }

        lastPos = start;
        isdown = CanGoOn = true;
        SoundManager.Ins.PlaySoundByType(SoundType.DrawLine, loop: true);
    }

    private void Release()
    {
        var (drawn, mass) = (stroke, Mass);
        Stop();
        if (drawn == null)
            return;

        if (line.Count <= FewestPieces)
        {
            drawn.Destroy();
            SoundManager.Ins.PlaySoundByType(SoundType.Blocked);
            return;
        }

        Harden(drawn, 0, line.Count - 1);
        var body = drawn.Add<Body3D>();
        (body.Mass, body.GravityScale, body.Continuous, body.CanSleep) = (mass, 0, IsContinuous, false);
        body.Frozen = Frozen.Y | Frozen.TurnX | Frozen.TurnZ; // it slides on the ground
        SoundManager.Ins.PlaySoundByType(SoundType.Placed);
        nDrawtime++;
    }

    /// <summary>Makes a part of the line solid, with as few straight pieces as it takes: each of them costs time in every step.</summary>
    private void Harden(SceneObject wall, int first, int last)
    {
        var (start, way) = (line[first], line[last] - line[first]);
        var (bend, furthest) = (first, Slack);
        for (var i = first + 1; i < last; i++)
        {
            var part = way == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(line[i] - start, way) / way.LengthSquared(), 0, 1);
            if (Vector3.Distance(line[i], start + (way * part)) is var distance && distance > furthest)
                (bend, furthest) = (i, distance);
        }

        if (bend > first)
        {
            Harden(wall, first, bend);
            Harden(wall, bend, last);
            return;
        }

        var piece = AddPiece(wall, line[last], AngleOf(way), new Vector3(Thickness, way.Length(), Thickness), way.Length() / 2);
        piece.Get<MeshRenderer>(In.AllChildren).Enabled = false;
        piece.Get<BoxCollider3D>(In.AllChildren).Enabled = true;
    }

    private void Stop()
    {
        stroke = null;
        (isdown, CantDraw) = (false, false);
        cross.Object.Active = false;
        if (Dust != null)
            Dust.Emits = false;
        SoundManager.Ins.StopSound();
        OnStop();
    }

    /// <summary>Pieces look back.</summary>
    private static float AngleOf(Vector3 way) => MathF.Atan2(-way.X, -way.Z) * 180 / MathF.PI;

    private SceneObject AddPiece(SceneObject wall, Vector3 place, float angle, Vector3 size, float ahead)
    {
        var piece = Scene.Create(m_target, place with { Y = Height }, Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180), wall);
        var bar = piece.Children[0].Transform;
        (bar.LocalScale, bar.LocalPosition) = (size, new Vector3(0, 0, ahead));
        return piece;
    }

    /// <summary>Fills the gap on the outer side of a bend. Only to be seen: what is as thin as that trips others.</summary>
    private void AddJoint(Vector3 place, float angle, float half)
    {
        var (sin, cos) = MathF.SinCos(half * MathF.PI / 180);
        var joint = AddPiece(stroke!, place, angle, new Vector3(Thickness * cos, Thickness * sin, Thickness), 0);
        joint.Get<BoxCollider3D>(In.AllChildren).Destroy();
    }
}
