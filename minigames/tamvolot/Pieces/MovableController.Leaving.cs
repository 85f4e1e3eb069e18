using System.Numerics;
using Engine;

namespace TamvoLot;

public enum FinishStage
{
    WAITING,
    MOVING_IN_PARKING,
    ROTATING,
    FINISHING,
}

/// <summary>A stage of a car's way out, as it was when the stage began.</summary>
public struct FinishSnap
{
    public FinishStage stage;
    public Vector3 position;
    public Vector3 euler;
    public Vector3 finishPosition;
}

// From the edge of the lot out of sight.
public sealed partial class MovableController
{
    private const float TurnRadius = 1.8f;
    private const float RoomToReverse = 1;
    private const float ReverseAcceleration = 400;
    private const float Degree = MathF.PI / 180;

    private FinishSnap finishSnap;

    public bool IsFinishing { get; private set; }

    public bool IsWaitingForOtherCarToPass { get; private set; }

    /// <summary>The exit road that it has reached.</summary>
    public SceneObject? Road { get; private set; }

    /// <summary>Where it is gone: another place for each road.</summary>
    internal Vector3 Goal => finishSnap.finishPosition;

    private void Leave(SceneObject road)
    {
        Road = road;
        GameAudioController.PlayDrivingAwayAudio();
        exhaustParticle.Play();
        GoOnLeaving(new FinishSnap { finishPosition = LevelController.GetFinishPosition(road) });
    }

    private void GoOnLeaving(FinishSnap snap)
    {
        IsFinishing = true;
        finishSnap = snap;
        if (snap.stage == FinishStage.ROTATING) // half a turn can't be finished
            (Transform.Position, Transform.Angles) = (snap.position, snap.euler);
        StartRoutine(Finish(snap.stage));
    }

    private IEnumerator<Wait> Finish(FinishStage first)
    {
        for (var stage = first; stage <= FinishStage.FINISHING; stage++)
        {
            Begin(stage);
            var steps = stage switch
            {
                FinishStage.WAITING => WaitForOthers(),
                FinishStage.MOVING_IN_PARKING => DriveTo(EdgeOfLot(), untilHidden: false),
                FinishStage.ROTATING => isMovingBackwards ? TurnBackwards() : TurnRight(),
                _ => DriveTo(finishSnap.finishPosition, untilHidden: true),
            };
            while (steps.MoveNext())
                yield return steps.Current;
        }

        exhaustParticle.Stop();
        IsFinishing = false;
        LevelController.MovableFinished(this);
    }

    private void Begin(FinishStage stage) =>
        finishSnap = finishSnap with { stage = stage, position = Transform.Position, euler = Transform.Angles };

    private IEnumerator<Wait> WaitForOthers()
    {
        while (LevelController.IsOtherFinishingMovableClose(this))
        {
            IsWaitingForOtherCarToPass = true;
            var ahead = new Vector3(0, 0, isMovingBackwards ? -0.3f : 0.3f);
            collidablePart.MoveLocalTo(ahead, 0.15f).Ease(Ease.OutQuad).Loops(2, Loop.BackAndForth);
            GameAudioController.PlayHornShortAudio();
            yield return Wait.Seconds(0.5f);
        }

        IsWaitingForOtherCarToPass = false;
    }

    private Vector3 EdgeOfLot()
    {
        var (place, size) = (Transform.Position, LevelController.CurrentLevel.size);
        var beyond = isMovingBackwards ? RoomToReverse : 0;
        if (movementDirection.Z != 0)
            return place with { Z = movementDirection.Z > 0 ? size.Y + beyond : -beyond };
        return place with { X = movementDirection.X > 0 ? size.X + beyond : -beyond };
    }

    private IEnumerator<Wait> DriveTo(Vector3 goal, bool untilHidden)
    {
        while (Vector3.Distance(Transform.Position, goal) > 0.001f)
        {
            yield return Wait.Frame;
            if (Time.Step == 0)
                continue; // in a pause nothing may be in sight

            var way = goal - Transform.Position;
            Transform.Position += way * MathF.Min(speed * Time.Step / way.Length(), 1);
            if (!untilHidden || movableRenderer.IsVisible)
                continue;

            GameAudioController.PlayFinishAudio();
            yield break;
        }
    }

    private IEnumerator<Wait> TurnRight()
    {
        var (start, angle) = (Transform.Position, Transform.Angles.Y * Degree);
        var center = start + (TurnRadius * SideOf(angle));
        var duration = TurnRadius * MathF.PI / 2 / speed;
        for (var time = Time.Step; time < duration; time += Time.Step)
        {
            var turned = angle + (time / duration * MathF.PI / 2);
            Put(center - (TurnRadius * SideOf(turned)), turned);
            yield return Wait.Frame;
        }

        angle += MathF.PI / 2;
        Put(center - (TurnRadius * SideOf(angle)), angle);
    }

    /// <summary>It rolls back round a corner, and drives off forwards round the next.</summary>
    private IEnumerator<Wait> TurnBackwards()
    {
        var duration = speed / ReverseAcceleration;
        var length = speed * speed / (2 * ReverseAcceleration);
        var radius = 4 * length / MathF.PI;

        var angle = Transform.Angles.Y * Degree;
        var center = Transform.Position + (radius * SideOf(angle));
        for (var time = 0f; time < duration; time += Time.Step)
        {
            var turned = angle - (((speed * time) - (ReverseAcceleration * time * time / 2)) / radius);
            Put(center - (radius * SideOf(turned)), turned);
            yield return Wait.Frame;
        }

        angle -= length / radius;
        Put(center - (radius * SideOf(angle)), angle);

        center = Transform.Position - (radius * SideOf(angle));
        for (var time = 0f; time < duration; time += Time.Step)
        {
            var turned = angle - (ReverseAcceleration * time * time / 2 / radius);
            Put(center + (radius * SideOf(turned)), turned);
            yield return Wait.Frame;
        }

        angle -= length / radius;
        Put(center + (radius * SideOf(angle)), angle);
    }

    /// <summary>The right hand of a car that is turned by an angle, in radians.</summary>
    private static Vector3 SideOf(float angle) => new(MathF.Cos(angle), 0, -MathF.Sin(angle));

    private void Put(Vector3 position, float angle)
    {
        Transform.Position = position;
        Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
    }
}
