using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>A car that drives to the right as soon as it may, and tells when it stands still.</summary>
public sealed class SpanLevel_Car : BraskNode<BraskGame>
{
    /// <summary>Slower than that counts as standing.</summary>
    private const float LeastSpeed = 2;

    /// <summary>How long before a car starts it sounds, if it has to wait.</summary>
    private const float AnnounceTime = 1;

    /// <summary>The drags of a car that has arrived while others are still on their way.</summary>
    private const float DragOnTheWay = 0.1f;

    /// <summary>How long it may stand, when it has arrived and before.</summary>
    public float winWaitTime = 6;
    public float normalWaitTime = 2;

    // The sounds of the start, the end and the way.
    public string beginSfx = "";
    public string endSfx = "";
    public string doingSfx = "";

    public Body2D carRb = null!;
    public Body2D leftWheelRb = null!;
    public Body2D rightWheelRb = null!;

    /// <summary>How strongly the wheels turn, and how strongly they push while they touch the ground.</summary>
    public float torque = 10;
    public float force = 10;

    /// <summary>The drags of the wheels and the body when it rolls out.</summary>
    public float endDrag = 3;

    /// <summary>What is seen of it. The parts that are called wheels turn.</summary>
    public SceneObject? look;

    /// <summary>The radius of those wheels.</summary>
    public float wheelRadius = 0.4f;

    [NotStored]
    public bool isLevelCompleted;

    [NotStored]
    public bool isLevelDestroyed;

    [NotStored]
    public bool canUpdate;

    /// <summary>Told again and again while it stands for too long.</summary>
    public Action<SpanLevel_Car>? onSetNotMoving;

    private readonly List<Contact2D> contacts = [];
    private readonly List<Transform> wheels = [];
    private float turned;
    private float waitTime; // until it starts
    private float stillTime;
    private SoundSource? doingSfxSource;

    private bool IsThrough => isLevelCompleted || isLevelDestroyed;

    public void SetCanUpdate(bool canUpdate)
    {
        if (canUpdate)
            StartRoutine(Begin());
        else
            Switch(false);
    }

    public void SetLevelCompleted()
    {
        isLevelCompleted = true;
        Silence(endSfx);
    }

    public void SetLevelDestroyed(string crashSound)
    {
        isLevelDestroyed = true;
        Silence(crashSound);
    }

    /// <summary>It has fallen into water, and stays half below the surface.</summary>
    internal void Swim()
    {
        foreach (var body in (ReadOnlySpan<Body2D>)[carRb, leftWheelRb, rightWheelRb])
            body.GravityScale = 0.05f;
        endDrag = 7;
    }

    /// <summary>Something has hit it.</summary>
    public void OnP2DDestro()
    {
        if (isLevelDestroyed)
            return;

        BraskGame.Vibrate(HapticType.Warning);
        BraskGame.Levels.curLevel!.OnCarCollideEnvObj(this);
        StartRoutine(Explode());
    }

    protected override void OnStart()
    {
        var intro = Find<SpanLevel_Animation>(In.Parents);
        if (intro != null)
            waitTime = intro.wait * BraskGame.Edition.CarsWait;
        foreach (var wheel in FindAll<SpanLevel_Wheel>(In.AllChildren))
            wheel.onCollisionEnter2D = OnContactBegin2D;
        if (look != null)
            wheels.AddRange(look.FindAll<Transform>(In.AllChildren).FindAll(static part => part.Object.Name.StartsWith("wheel", StringComparison.Ordinal)));
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (contact.Other.Object.Tag == SpanLevel_Wheel.HazardTag)
            OnP2DDestro();
    }

    protected override void OnFixedUpdate()
    {
        if (!canUpdate)
            return;

        if (IsThrough)
            RollOut();
        else
            Drive();
        Watch();
    }

    protected override void OnLateUpdate()
    {
        if (!canUpdate)
            return;

        turned = (turned + (carRb.Velocity.X * Time.Step / wheelRadius * 180 / MathF.PI)) % 360;
        foreach (var wheel in wheels)
            wheel.LocalAngles = wheel.LocalAngles with { X = turned };
    }

    protected override void OnDisable() => Silence(endSfx);

    private IEnumerator<Wait> Begin()
    {
        for (var time = AnnounceTime; time < waitTime; time += Time.FixedStep)
            yield return Wait.FixedStep;
        BraskGame.PlaySound(beginSfx);
        for (var time = 0f; time < MathF.Min(waitTime, AnnounceTime); time += Time.FixedStep)
            yield return Wait.FixedStep;
        Switch(true);
        if (waitTime == 0)
            yield return Wait.Seconds(0.3f); // the start is still heard
        var sounds = BraskGame.GetMgr<SpanSfxMgr>();
        if (!IsThrough && canUpdate && sounds != null)
            doingSfxSource = sounds.PlaySfx(doingSfx);
    }

    private void Switch(bool on)
    {
        canUpdate = on;
        carRb.Type = leftWheelRb.Type = rightWheelRb.Type = on ? BodyType.Dynamic : BodyType.Static;
        stillTime = 0;
        if (on)
            BraskGame.Cameras.FollowTran(Transform);
    }

    private void Drive()
    {
        Push(leftWheelRb);
        Push(rightWheelRb);
    }

    private void Push(Body2D wheel)
    {
        wheel.AddTorque(torque * Time.FixedStep);
        contacts.Clear();
        wheel.FindContacts(contacts);
        if (contacts.Count == 0)
            return;

        var ahead = carRb.Transform.Right;
        wheel.AddForce(new Vector2(ahead.X, ahead.Y) * (force * carRb.Mass * Time.FixedStep));
    }

    /// <summary>It makes room for those behind it before it stops.</summary>
    private void RollOut()
    {
        var isLast = isLevelDestroyed || BraskGame.Levels.curLevel!.cars.TrueForAll(static car => car.isLevelCompleted);
        foreach (var body in (ReadOnlySpan<Body2D>)[leftWheelRb, rightWheelRb, carRb])
            body.LinearDrag = body.AngularDrag = isLast ? endDrag : DragOnTheWay;
    }

    private void Watch()
    {
        stillTime = carRb.Velocity.Length() < LeastSpeed ? stillTime + Time.FixedStep : 0;
        if (stillTime > (isLevelCompleted ? winWaitTime : normalWaitTime) && !isLevelDestroyed)
            onSetNotMoving?.Invoke(this);
    }

    /// <summary>Ends the sound of the way with another one.</summary>
    private void Silence(string end)
    {
        var sounds = doingSfxSource != null ? BraskGame.GetMgr<SpanSfxMgr>() : null;
        if (sounds == null)
            return;

        sounds.BackSfx(doingSfxSource);
        sounds.PlaySfxForAWhile(end, 1);
        doingSfxSource = null;
    }

    private IEnumerator<Wait> Explode()
    {
        BraskGame.ShowEffect("CarExplosion", Transform.Position + new Vector3(0, 0.5f, -2), 2);
        yield return Wait.Seconds(0.15f);
        Object.Active = false;
    }
}

/// <summary>Tells its car of hazards.</summary>
public sealed class SpanLevel_Wheel : BraskNode<BraskGame>
{
    internal const string HazardTag = "Enemy";

    public Action<Contact2D>? onCollisionEnter2D;

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (contact.Other.Object.Tag == HazardTag)
            onCollisionEnter2D?.Invoke(contact);
    }
}
