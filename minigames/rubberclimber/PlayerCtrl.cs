using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>The frog: a head that hangs on four ropes, at whose ends are its hands and feet. The finger drags one of them at a time.</summary>
public sealed class PlayerCtrl : OneInLevel<PlayerCtrl>
{
    private const float FarthestTouch = 100;
    private const float NearMiss = 0.5f; // so far from a limb a finger still takes it
    private const float Righting = 6; // keeps its head up
    private const float MostTilt = 0.8f; // however the limbs pull
    private const float Shock = 0.3f; // before it falls

    /// <summary>The limbs whose length is watched.</summary>
    public List<ParticleRope> ropes = [];

    // The faces, of which one is shown, and how the skin changes with them.
    public SceneObject smile = null!;
    public Color smileColor;
    public SceneObject normal = null!;
    public Color normalColor;
    public SceneObject panic = null!;
    public Color panicColor;
    public SceneObject win = null!;
    public SceneObject fail = null!;

    public SceneObject head = null!;

    /// <summary>How long the longest limb is when the frog becomes serious, when it panics, and when the limbs tear.</summary>
    public Vector3 changeLength = new(1.1f, 1.75f, 2.3f);

    public List<LimbsCtrl> limbs = [];

    /// <summary>What is seen of the head.</summary>
    public FrogLook face = null!;

    private readonly SceneObject[] faces = new SceneObject[5];
    private Body3D body = null!;
    private Dyed skin = null!;
    private Color color;
    private bool wasDown;
    private Vector2 finger;

    /// <summary>What the finger holds.</summary>
    public LimbsCtrl? ctrlingLimb { get; private set; }

    /// <summary>The length of the longest limb.</summary>
    public float Stretch
    {
        get
        {
            var longest = 0f;
            foreach (var rope in ropes)
                longest = MathF.Max(longest, rope.PresentLength);
            return longest;
        }
    }

    /// <summary>Halts it as it is.</summary>
    public void GameOver()
    {
        if (ctrlingLimb != null)
            ctrlingLimb.LetGo();
        ctrlingLimb = null;
        AudioManager.Instance.PlayStretch(0);
        body.Type = BodyType.Kinematic;
        foreach (var limb in limbs)
        {
            limb.rig.Type = BodyType.Kinematic;
            limb.CanDrag = true; // none is pale any more
        }
    }

    internal void Show(SceneObject face)
    {
        foreach (var other in faces)
            other.Active = other == face;
    }

    /// <summary>After a moment of shock it falls down.</summary>
    internal void Flop() => Tweens.CallLater(Shock, () =>
    {
        body.Type = BodyType.Dynamic;
        foreach (var limb in limbs)
            limb.Fall();
    }).For(this);

    /// <summary>Both hands go round what is above the place, and the feet come after.</summary>
    internal void Hug(Vector3 place, float time)
    {
        head.Transform.TurnTo(Vector3.Zero, time);
        for (var i = 0; i < limbs.Count; i++)
        {
            var side = i % 2 == 0 ? -1 : 1;
            var goal = i < 2 ? new Vector3(side * 0.6f, 0.95f, -0.35f) : new Vector3(side * 0.4f, -1, 0);
            limbs[i].LetGo(); // or its knob would keep it
            limbs[i].Transform.MoveTo(place + goal, time).Ease(Ease.OutBack);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        (faces[0], faces[1], faces[2], faces[3], faces[4]) = (smile, normal, panic, win, fail);
        body = head.Get<Body3D>();
        skin = head.Get<Dyed>(In.AllChildren);
        color = smileColor;
        Show(smile);
    }

    protected override void OnUpdate()
    {
        if (!GameManager.Instance.gaming)
            return;

        var isDown = Input.IsHeld(Key.MouseLeft);
        if (isDown)
            finger = Input.Pointer;
        if (isDown && !wasDown)
            Take();
        if (ctrlingLimb != null)
        {
            if (isDown)
                ctrlingLimb.OnDrag(PointFor(ctrlingLimb));
            else
                Drop(ctrlingLimb);
        }

        wasDown = isDown;
        Feel(Stretch);
    }

    protected override void OnTouchCancel()
    {
        if (ctrlingLimb != null)
            Drop(ctrlingLimb);
    }

    protected override void OnFixedUpdate()
    {
        if (body.Type != BodyType.Dynamic)
            return;

        var up = head.Transform.Up;
        var tilt = MathF.Atan2(up.X, up.Y);
        if (MathF.Abs(tilt) > MostTilt)
        {
            tilt = MathF.CopySign(MostTilt, tilt);
            head.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -tilt);
            body.AngularVelocity = default;
        }

        body.AddTorque(new Vector3(0, 0, tilt * Righting * body.Mass));
    }

    private void Take()
    {
        var ray = CameraManager.Instance.MainCamera.RayThrough(finger);
        var hit = Physics3D.CastRay(ray.Origin, ray.Direction, FarthestTouch, LayerSet.Of(LayerManager.Limb));
        ctrlingLimb = hit != null ? hit.Value.Collider.Find<LimbsCtrl>(In.Parents) : limbs.FindAll(limb => MissOf(limb) < NearMiss).MinBy(MissOf);
        if (ctrlingLimb != null)
            ctrlingLimb.OnPointerDown(PointFor(ctrlingLimb));
    }

    private float MissOf(LimbsCtrl limb) => Vector3.Distance(limb.Transform.Position, PointFor(limb));

    private void Drop(LimbsCtrl limb)
    {
        ctrlingLimb = null;
        limb.OnPointerUp();
    }

    /// <summary>Where the finger is in the plane of a limb.</summary>
    private Vector3 PointFor(LimbsCtrl limb)
    {
        var ray = CameraManager.Instance.MainCamera.RayThrough(finger);
        var z = limb.Transform.Position.Z;
        return ray.Origin + (ray.Direction * ((z - ray.Origin.Z) / ray.Direction.Z));
    }

    /// <summary>The face tells how far the limbs are stretched, until they tear.</summary>
    private void Feel(float stretch)
    {
        var (serious, afraid, torn) = (changeLength.X, changeLength.Y, changeLength.Z);
        var (face, wanted) = stretch < serious ? (smile, smileColor)
            : stretch <= afraid ? (normal, Color.Lerp(smileColor, normalColor, (stretch - serious) / (afraid - serious)))
            : (panic, Color.Lerp(normalColor, panicColor, MathF.Min((stretch - afraid) / (torn - afraid), 1)));
        if (!face.Active)
            Show(face);
        if (MathF.Abs(wanted.R - color.R) + MathF.Abs(wanted.G - color.G) + MathF.Abs(wanted.B - color.B) > 0.02f)
            skin.Set("paint", color = wanted);
        AudioManager.Instance.PlayStretch(ctrlingLimb != null ? (stretch - serious) / (torn - serious) : 0);
        if (stretch <= torn)
            return;

        foreach (var rope in ropes)
            rope.Tear(0);
        AudioManager.Instance.PlayEffectAC("Snap");
        RubberClimberEnter.Instance.Fail();
    }
}
