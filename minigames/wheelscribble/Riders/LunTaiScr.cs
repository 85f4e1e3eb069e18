using System.Numerics;
using Engine;
using Races;

namespace WheelScribble;

/// <summary>What a wheel runs on.</summary>
public enum Land
{
    Ground,
    Water,
    Wall,
    Magma,
    Ice,
    Flight,
    Dash,
    Stopped = 9,
}

/// <summary>An axle with two equal wheels. It drives them as the land wants it.</summary>
public sealed class LunTaiScr : Component
{
    private const int FewestPieces = 8; // which fire leaves
    private const float BurnTime = 0.8f;
    private const float LieDown = 0.5f; // seconds
    private const float RotorSpeed = 24;
    private const float WheelSide = 0.3f; // from the middle
    private const float RotorSide = 0.35f; // farther out in flight

    private readonly List<Vector2> line = []; // in world units, round the axle
    private readonly List<int> outline = []; // the bars that can touch the ground
    private readonly List<Bar> bars = [];
    private Rider rider = null!;
    private Body3D rig = null!;
    private DrawnWheel wheels = null!;
    private float lane;
    private int worn = 1; // points, when the wheels were new
    private float burns;
    private float nextEffect;
    private float nextKnock;
    private float surface;
    private float lying; // 1 when the wheels lie flat, as they do in flight
    private float spun;

    public Land ttype { get; private set; }

    /// <summary>Whether it is the front axle.</summary>
    public bool qianlun { get; private set; }

    /// <summary>The speed class of the wheels, divided by 10.</summary>
    public float speed { get; private set; }

    /// <summary>How far the wheels reach from the axle.</summary>
    public float Reach => wheels.Reach;

    public bool HasWheels => line.Count > 1;

    /// <summary>The part of the wheels' line that fire has spared.</summary>
    public float Spared => (float)line.Count / worn;

    public Body3D Body => rig;

    private static EffControl Effects => MyGameManager.Instance.effkongzhi;

    private bool Drives => rider.IsRacing && HasWheels;

    public void Onset(Rider of, bool isFront)
    {
        (rider, qianlun, rig, wheels) = (of, isFront, Get<Body3D>(), Get<DrawnWheel>());
        lane = Transform.Position.X;
    }

    public void SetSpeed(float speedClass) => speed = speedClass / 10;

    /// <summary>Takes on wheels of a line, whose points are measured from the axle.</summary>
    public void Wear(IReadOnlyList<Vector2> wheel)
    {
        line.Clear();
        line.AddRange(wheel);
        worn = line.Count;
        Bend();
    }

    /// <summary>The old wheels come off and roll away.</summary>
    public void Drop()
    {
        if (!HasWheels)
            return;

        foreach (var (wheel, side) in (ReadOnlySpan<(MeshRenderer, int)>)[(wheels.Right, 1), (wheels.Left, -1)])
        {
            var old = Scene.Create("Old wheel", rider.Object);
            (old.Transform.Position, old.Transform.Rotation) = (wheel.Transform.Position, wheel.Transform.Rotation);
            var look = old.Add<MeshRenderer>();
            (look.Mesh, look.Material) = (wheel.Mesh!.Copy(), wheel.Material); // the axle's own takes on the next line
            old.Transform.MoveTo(old.Transform.Position + new Vector3(side * 1.6f, -0.2f, -1.5f), 0.7f).Ease(Ease.OutQuad);
            old.Transform.ScaleTo(0, 0.7f).Ease(Ease.InQuad).OnComplete(() => old.Destroy());
        }
    }

    /// <summary>Fire takes the outer half of what was drawn, until little is left.</summary>
    /// <returns>Whether it has taken any.</returns>
    public bool Burn()
    {
        if (line.Count - 1 <= FewestPieces)
            return false;

        var left = ((line.Count - 1) / 2) + 1;
        line.RemoveRange(left, line.Count - left);
        Bend();
        return true;
    }

    /// <summary>The race is over. It rolls out.</summary>
    public void Overgame()
    {
        Enter(Land.Stopped);
        rig.AngularDrag = 1.5f;
    }

    /// <param name="surface">How high it floats.</param>
    public void RuShui(float surface) => Enter(Land.Water, surface);

    public void ChuShui() => Leave(Land.Water);

    /// <param name="edge">How high the wall is.</param>
    public void RuWall(float edge) => Enter(Land.Wall, edge);

    public void ChuWall() => Leave(Land.Wall);

    public void RuJava() => Enter(Land.Magma);

    public void ChuJava() => Leave(Land.Magma);

    public void RuIce() => Enter(Land.Ice);

    public void ChuIce() => Leave(Land.Ice);

    public void SpeedUp() => Enter(Land.Dash);

    public void EndSpeedUp() => Leave(Land.Dash);

    public void ShowFlyEff() => Enter(Land.Flight);

    public void HidFlyeEff() => Leave(Land.Flight);

    private void Enter(Land land, float height = 0)
    {
        if (ttype == land || ttype == Land.Stopped)
            return;

        ttype = land;
        (surface, burns) = (height, BurnTime - 0.3f);
        rig.LinearDrag = land == Land.Ice ? 10 : 2;
        rig.GravityScale = land == Land.Water || (land == Land.Wall && qianlun) ? 0 : Rider.Gravity;
        if (land == Land.Wall)
            rig.Velocity = default;
        if (land == Land.Water)
            Effects.Show(Effects.gowatereff, new Vector3(lane, height - 0.3f, Transform.Position.Z));
        if (qianlun)
            rider.Meets(land);
    }

    /// <summary>Back to ground, if it still runs on that land.</summary>
    private void Leave(Land land)
    {
        if (ttype == land)
            Enter(Land.Ground);
    }

    protected override void OnFixedUpdate()
    {
        if (!Drives)
            return;

        switch (ttype)
        {
            case Land.Ground:
                Roll(rider.IsHurrying ? 16 : 12, 30);
                break;
            case Land.Water:
                Swim();
                break;
            case Land.Wall:
                Climb();
                break;
            case Land.Magma:
                Roll(12, 30);
                Smoulder();
                break;
            case Land.Ice:
                Roll(12, speed * 20);
                break;
            case Land.Flight:
                Turn(rider.IsHurrying ? 30 : 24);
                break;
            case Land.Dash:
                Roll(rider.IsHurrying ? 25 : 20, 30);
                break;
        }
    }

    protected override void OnLateUpdate()
    {
        var isFlying = ttype == Land.Flight;
        if (lying == 0 && !isFlying)
            return;

        lying = Math.Clamp(lying + ((isFlying ? Time.Step : -Time.Step) / LieDown), 0, 1);
        spun += RotorSpeed * Time.Step;
        Lay(wheels.Right.Transform, 1);
        Lay(wheels.Left.Transform, -1);
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (!Drives || Time.Now < nextEffect)
            return;

        Knock(contact);
        var place = contact.Points.Count > 0 ? contact.Points[0].Position : Transform.Position;
        var (effect, pause) = ttype switch
        {
            Land.Wall => (Effects.GetWallEff(), 0.3f),
            Land.Magma => (Effects.magmaeff, 0.1f),
            Land.Ice => (Effects.iceeff, 0.1f),
            _ => (Effects.groundeff, 0.3f),
        };
        Effects.Show(effect, place);
        nextEffect = Time.Now + pause;
    }

    protected override void OnContactStay3D(Contact3D contact)
    {
        if (Drives && Time.Now >= nextKnock)
            Knock(contact);
    }

    /// <summary>Boxes break by and by. Corners knock more often than what rolls.</summary>
    private void Knock(Contact3D contact)
    {
        var box = contact.Other.Find<BoxBomb>();
        if (box == null)
            return;

        nextKnock = Time.Now + 0.3f;
        box.OnPneg();
    }

    /// <summary>In flight, wheels are rotors: they lie beside the bicycle and whirl.</summary>
    private void Lay(Transform wheel, float side)
    {
        var flat = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2 * lying) * Quaternion.CreateFromAxisAngle(Vector3.UnitX, side * spun);
        wheel.LocalPosition = new Vector3(side * (WheelSide + (lying * RotorSide)), 0, 0);
        if (lying > 0)
            wheel.Rotation = flat;
        else
            wheel.LocalRotation = Quaternion.Identity;
    }

    private void Roll(float limit, float push)
    {
        Turn(limit);
        rig.AddForce(new Vector3(0, 0, push));
    }

    /// <param name="limit">Radians a second, which the motor reaches in no time.</param>
    private void Turn(float limit)
    {
        const float acceleration = 2200;
        const float degrees = 180 / MathF.PI;
        var turning = rig.AngularVelocity;
        rig.AngularVelocity = turning with { X = MathF.Min(limit, (turning.X / degrees) + (acceleration * Time.Step)) * degrees };
    }

    private void Swim()
    {
        var depth = Transform.Position.Y - surface;
        var rising = depth < 0 ? 2.5f : depth > 0.3f ? -2.5f : 0;
        rig.Velocity = new Vector3(0, rising, (speed * 12.5f) + 3);
        rig.AngularVelocity = new Vector3(400, 0, 0);
        if (Time.Now < nextEffect)
            return;

        nextEffect = Time.Now + 0.5f;
        Effects.Show(Effects.watereff, new Vector3(lane, surface - 0.3f, Transform.Position.Z));
    }

    /// <summary>The front wheels pull the bicycle up, over the edge, and on until the back wheels have followed.</summary>
    private void Climb()
    {
        rig.AngularVelocity = new Vector3(400, 0, 0);
        var (height, front) = (Transform.Position.Y, rider.lun1.Transform.Position.Y);
        var isBelowEdge = height < surface + Reach + 0.1f;
        if (qianlun)
            rig.Velocity = new Vector3(0, isBelowEdge ? (speed * 10) + 5 : 0, 6);
        else if (isBelowEdge)
            rig.Velocity = new Vector3(0, height < front ? (speed * 10) + 5 : 0, 7); // or else he would dive
    }

    private void Smoulder()
    {
        burns += Time.Step;
        if (burns < BurnTime)
            return;

        burns = 0;
        Effects.Show(Effects.magmaeffbomb, Transform.Position);
        if (Burn())
            rider.Burnt();
        if (qianlun)
            rider.Says(SoundType.Magma, 0.5f);
    }

    private void Bend()
    {
        bars.Clear();
        for (var i = 1; i < line.Count; i++)
            bars.Add(new Bar(line[i - 1], line[i]));
        WheelShape.FindOutline(line, outline);
        wheels.Bend(bars, outline);
    }
}
