using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>A car. A swipe sends it off along its own axis, until it leaves the lot or hits something.</summary>
public sealed partial class MovableController : Component
{
    private const int ObstacleLayer = 13;
    private const string ButtonTag = "WorldSpaceButton";

    // If 0, those of the game's configurations.
    public float acceleration;
    public float maxSpeed;

    /// <summary>Shows the parts that are painted in the colour of the car.</summary>
    public Renderer movableRenderer = null!;

    /// <summary>What rocks when the car is hit. It stands at a right angle to the car.</summary>
    public Transform collidablePart = null!;

    public ParticleSystem exhaustParticle = null!;
    public ParticleSystem hitParticle = null!;

    private Body3D body = null!;
    private Rocking rocking = null!;
    private bool stopsNow;

    public float speed { get; private set; }

    /// <summary>From the corner of its cell to the middle of the car.</summary>
    public Vector3 offset { get; private set; }

    public Vector3 movementDirection { get; private set; }

    public bool isMoving { get; private set; }

    public bool isMovingBackwards { get; private set; }

    /// <summary>It has hit something, and bounces back.</summary>
    public bool isCollisionMovement { get; private set; }

    public bool IsTilting => rocking.IsOn;

    public bool IsInteractable { get; private set; } = true;

    public MovableObjectData Data { get; private set; }

    internal float Length => Data.movableObject.size.Y;

    public void Init(MovableObjectData data, Color color)
    {
        Place(data);
        Transform.Rotation = Euler.ToRotation(new Vector3(0, data.angle, 0));
        Transform.Position = offset + Placement.CornerOf(data.position, data.angle, LevelController.CurrentLevel);
        (speed, movementDirection, isMovingBackwards) = (0, Vector3.Zero, false);
        Paint(color);
    }

    public void Init(State state, MovableObjectData data, Color color)
    {
        Place(data);
        Transform.Position = state.position;
        Transform.Angles = state.euler;
        (offset, speed, movementDirection) = (state.offset, state.speed, state.movementDirection);
        (isMoving, isMovingBackwards) = (state.isMoving, state.isMovingBackwards);
        Paint(color);
        if (state.isFinishing)
            GoOnLeaving(state.finishSnap);
    }

    public State CreateState() => new()
    {
        position = Transform.Position,
        euler = Transform.Angles,
        speed = speed,
        offset = offset,
        movementDirection = movementDirection,
        isMoving = isMoving,
        isFinishing = IsFinishing,
        isMovingBackwards = isMovingBackwards,
        finishSnap = finishSnap,
    };

    /// <summary>Sends it along its axis, to the side to which the finger moved.</summary>
    /// <param name="swipe">Back from the finger to where it was pressed.</param>
    public void TryMove(Vector2 swipe)
    {
        if (IsFinishing || !Object.Active)
            return;

        movementDirection = Data.angle % 180 != 0
            ? new Vector3(swipe.X > 0 ? -1 : 1, 0, 0)
            : new Vector3(0, 0, swipe.Y > 0 ? -1 : 1);
        speed = 0;
        isMovingBackwards = Vector3.Dot(movementDirection, Transform.Forward) < 0;
        isMoving = true;
        stopsNow = false;
        StartRoutine(Flash());
        GameAudioController.VibrateShort();
    }

    /// <summary>It is hit by a car that drives in that direction.</summary>
    public void Collide(Vector3 direction) => StartRoutine(rocking.Begin(Data.angle, direction));

    public void SetInteractable(bool value)
    {
        if (IsInteractable == value)
            return;

        IsInteractable = value;
        var goal = value ? 0 : 1;
        Tweens.Kill(movableRenderer);
        Tweens.To(movableRenderer, () => movableRenderer.Values.GetNumber("_GrayscaleIntensity"), grey => movableRenderer.Values.Set("_GrayscaleIntensity", grey), goal, 1).Ease(Ease.Linear);
    }

    public void Disable()
    {
        Stop();
        Object.Active = false;
    }

    /// <summary>Has it stand still where it is.</summary>
    internal void Stop()
    {
        StopRoutines();
        Tweens.Kill(Transform);
        Tweens.Kill(collidablePart);
        rocking.End();
        collidablePart.LocalPosition = Vector3.Zero;
        (isMoving, IsFinishing, isCollisionMovement, IsWaitingForOtherCarToPass, stopsNow) = (false, false, false, false, false);
        exhaustParticle.Stop();
    }

    protected override void OnCreate()
    {
        body = Get<Body3D>();
        rocking = new Rocking(collidablePart);
    }

    protected override void OnFixedUpdate()
    {
        if (!isMoving)
            return;

        var usual = GameController.instance.gameConfigurations;
        var more = acceleration > 0 ? acceleration : usual.acceleration;
        speed = MathF.Min(speed + (more * Time.Step), maxSpeed > 0 ? maxSpeed : usual.maxSpeed);
        if (!IsFinishing && !isCollisionMovement)
            Transform.Position += movementDirection * (speed * Time.Step);
    }

    /// <summary>A car that has hit something counts as moving until all have heard of it.</summary>
    protected override void OnUpdate()
    {
        if (stopsNow)
            isMoving = stopsNow = false;
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (!isMoving || IsFinishing)
            return;

        var other = contact.Other;
        var isObstacle = other.Object.Layer == ObstacleLayer;
        MovableController? car = null;
        if (isObstacle)
        {
            var obstacle = other.Find<ObstacleController>(In.Parents);
            if (obstacle != null && !obstacle.IsTilting)
                obstacle.Collide(movementDirection);
        }
        else if (other.Object.Tag != ButtonTag)
        {
            car = other.Find<MovableController>(In.Parents);
            if (car != null && IsFollowedBy(car))
                return; // only who runs into another one is stopped
            if (car != null && !car.IsTilting && !car.isMoving)
                car.Collide(movementDirection);
        }

        if (!isCollisionMovement)
            Bump(isObstacle, car);
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (isMoving && !IsFinishing && !isCollisionMovement && other.Object.Tag == EnvironmentController.RoadTag)
            Leave(other.Object);
    }

    private bool IsFollowedBy(MovableController car) =>
        car.movementDirection == movementDirection && Vector3.Dot(Transform.Position - car.Transform.Position, movementDirection) > 0;

    private void Place(MovableObjectData data)
    {
        Stop();
        Data = data;
        IsInteractable = true;
        offset = Placement.OffsetOf(data.movableObject.size, data.angle);
    }

    private void Paint(Color color)
    {
        Tweens.Kill(movableRenderer);
        movableRenderer.Values.Set("_Color", color);
        movableRenderer.Values.Set("_Albedo", Color.Clear);
        movableRenderer.Values.Set("_GrayscaleIntensity", 0);
    }

    /// <summary>One that has stopped just before may be nearer than where it was hit.</summary>
    private bool IsInto(MovableController car)
    {
        var apart = Vector3.Abs(car.Transform.Position - Transform.Position);
        var room = Vector3.Abs(offset) + Vector3.Abs(car.offset) - new Vector3(0.5f);
        return (!car.isMoving || car.isCollisionMovement) && apart.X < room.X && apart.Z < room.Z;
    }

    private void Bump(bool isObstacle, MovableController? car)
    {
        if (isObstacle)
            GameAudioController.PlayObstacleHitAudio();
        else
            Honk();

        body.Velocity = Vector3.Zero;
        stopsNow = true;
        SnapToGrid();
        if (car != null && IsInto(car))
            Transform.Position -= movementDirection;
        isCollisionMovement = true;
        var place = Transform.Position;
        Tweens.Sequence()
            .Append(Transform.MoveTo(place + (movementDirection * 0.3f), 0.075f).Ease(Ease.Linear))
            .Append(Transform.MoveTo(place, 0.075f).Ease(Ease.Linear))
            .For(Transform)
            .OnComplete(() => isCollisionMovement = false);
        GameAudioController.VibrateShort();
    }

    private void Honk()
    {
        var place = hitParticle.Transform.LocalPosition;
        hitParticle.Transform.LocalPosition = place with { Z = isMovingBackwards ? -MathF.Abs(place.Z) : MathF.Abs(place.Z) };
        hitParticle.Play();
        GameAudioController.PlayHornShortAudio();
    }

    private void SnapToGrid()
    {
        var onGrid = Transform.Position - offset - (movementDirection / 3);
        Transform.Position = offset + new Vector3(MathF.Round(onGrid.X), 0, MathF.Round(onGrid.Z));
    }

    /// <summary>It shines up for a moment.</summary>
    private IEnumerator<Wait> Flash()
    {
        const float half = 0.2f;
        for (var time = 0f; time < 2 * half; time += Time.Step)
        {
            var part = time < half ? Easing.At(Ease.OutSine, time / half) : 1 - Easing.At(Ease.InSine, (time / half) - 1);
            var light = 0.4f * part;
            movableRenderer.Values.Set("_Albedo", new Color(light, light, light, light));
            yield return Wait.Frame;
        }

        movableRenderer.Values.Set("_Albedo", Color.Clear);
    }

    /// <summary>All that it takes to bring a car back as it was.</summary>
    public struct State
    {
        public Vector3 position;
        public Vector3 euler;
        public float speed;
        public Vector3 offset;
        public Vector3 movementDirection;
        public bool isMoving;
        public bool isFinishing;
        public bool isMovingBackwards;
        public FinishSnap finishSnap;
    }
}
