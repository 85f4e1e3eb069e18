using System.Numerics;

namespace Engine;

/// <summary>Tweens of place, rotation and size.</summary>
public static partial class Tweens
{
    /// <summary>Moves to a point of the world.</summary>
    public static Tween MoveTo(this Transform mover, Vector3 point, float duration) =>
        To(mover, () => mover.Position, value => mover.Position = value, point, duration);

    /// <summary>Moves to a point as seen from its parent.</summary>
    public static Tween MoveLocalTo(this Transform mover, Vector3 point, float duration) =>
        To(mover, () => mover.LocalPosition, value => mover.LocalPosition = value, point, duration);

    /// <summary>Moves along x only; other tweens may move it along y and z.</summary>
    public static Tween MoveXTo(this Transform mover, float x, float duration) =>
        To(mover, () => mover.Position.X, value => mover.Position = mover.Position with { X = value }, x, duration);

    public static Tween MoveYTo(this Transform mover, float y, float duration) =>
        To(mover, () => mover.Position.Y, value => mover.Position = mover.Position with { Y = value }, y, duration);

    public static Tween MoveZTo(this Transform mover, float z, float duration) =>
        To(mover, () => mover.Position.Z, value => mover.Position = mover.Position with { Z = value }, z, duration);

    /// <inheritdoc cref="MoveXTo"/>
    public static Tween MoveLocalXTo(this Transform mover, float x, float duration) =>
        To(mover, () => mover.LocalPosition.X, value => mover.LocalPosition = mover.LocalPosition with { X = value }, x, duration);

    public static Tween MoveLocalYTo(this Transform mover, float y, float duration) =>
        To(mover, () => mover.LocalPosition.Y, value => mover.LocalPosition = mover.LocalPosition with { Y = value }, y, duration);

    public static Tween MoveLocalZTo(this Transform mover, float z, float duration) =>
        To(mover, () => mover.LocalPosition.Z, value => mover.LocalPosition = mover.LocalPosition with { Z = value }, z, duration);

    /// <summary>Moves through points of the world, at an even pace.</summary>
    /// <param name="lookAhead">The part of the way by which it looks ahead, as 0.05; 0 leaves its rotation alone.</param>
    public static Tween MoveAlong(this Transform mover, IReadOnlyList<Vector3> points, float duration, PathKind kind = PathKind.Straight, float lookAhead = 0) =>
        new PathMotion(mover, points, duration, kind, isLocal: false, lookAhead);

    /// <summary>As <see cref="MoveAlong"/>, with points as seen from its parent.</summary>
    public static Tween MoveLocalAlong(this Transform mover, IReadOnlyList<Vector3> points, float duration, PathKind kind = PathKind.Straight, float lookAhead = 0) =>
        new PathMotion(mover, points, duration, kind, isLocal: true, lookAhead);

    /// <summary>Turns to a rotation of the world, in degrees, the shortest way.</summary>
    public static Tween TurnTo(this Transform mover, Vector3 angles, float duration) =>
        new Turn(mover, () => mover.Rotation, value => mover.Rotation = value, Euler.ToRotation(angles), duration);

    /// <summary>Turns to a rotation as seen from its parent, the shortest way.</summary>
    public static Tween TurnLocalTo(this Transform mover, Vector3 angles, float duration) =>
        new Turn(mover, () => mover.LocalRotation, value => mover.LocalRotation = value, Euler.ToRotation(angles), duration);

    /// <summary>Counts its angles up or down to those given, however often that turns it round.</summary>
    public static Tween SpinTo(this Transform mover, Vector3 angles, float duration) =>
        To(mover, () => mover.Angles, value => mover.Angles = value, angles, duration);

    /// <inheritdoc cref="SpinTo"/>
    public static Tween SpinLocalTo(this Transform mover, Vector3 angles, float duration) =>
        To(mover, () => mover.LocalAngles, value => mover.LocalAngles = value, angles, duration);

    public static Tween ScaleTo(this Transform mover, Vector3 scale, float duration) =>
        To(mover, () => mover.LocalScale, value => mover.LocalScale = value, scale, duration);

    public static Tween ScaleTo(this Transform mover, float scale, float duration) => mover.ScaleTo(new Vector3(scale), duration);

    /// <summary>Moves a rectangle by its <see cref="UiRect.AnchorOffset"/>.</summary>
    public static Tween MoveAnchorTo(this UiRect rect, Vector2 offset, float duration) =>
        To(rect, () => new Vector3(rect.AnchorOffset, 0), value => rect.AnchorOffset = value.AsVector2(), new Vector3(offset, 0), duration);

    public static Tween SizeTo(this UiRect rect, Vector2 size, float duration) =>
        To(rect, () => new Vector3(rect.Size, 0), value => rect.Size = value.AsVector2(), new Vector3(size, 0), duration);

    /// <summary>Knocks it out of its place; it swings back.</summary>
    /// <param name="swings">How often it passes its place.</param>
    /// <param name="elasticity">How far it swings to the other side: 1 as far as to this one, 0 not at all.</param>
    public static Tween PunchPosition(this Transform mover, Vector3 strength, float duration, float swings = 10, float elasticity = 1) =>
        new Swing(mover, () => mover.LocalPosition, value => mover.LocalPosition = value, strength, duration, swings, elasticity);

    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchRotation(this Transform mover, Vector3 strength, float duration, float swings = 10, float elasticity = 1) =>
        new Swing(mover, () => mover.LocalAngles, value => mover.LocalAngles = value, strength, duration, swings, elasticity);

    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchScale(this Transform mover, Vector3 strength, float duration, float swings = 10, float elasticity = 1) =>
        new Swing(mover, () => mover.LocalScale, value => mover.LocalScale = value, strength, duration, swings, elasticity);

    /// <summary>Makes it tremble, less and less.</summary>
    /// <param name="strength">How far, along each axis.</param>
    /// <param name="jolts">How often it changes its direction.</param>
    public static Tween ShakePosition(this Transform mover, Vector3 strength, float duration, float jolts = 10) =>
        new Shake(mover, () => mover.LocalPosition, value => mover.LocalPosition = value, strength, duration, jolts);

    /// <inheritdoc cref="ShakePosition"/>
    public static Tween ShakeRotation(this Transform mover, Vector3 strength, float duration, float jolts = 10) =>
        new Shake(mover, () => mover.LocalAngles, value => mover.LocalAngles = value, strength, duration, jolts);

    /// <inheritdoc cref="ShakePosition"/>
    public static Tween ShakeScale(this Transform mover, Vector3 strength, float duration, float jolts = 10) =>
        new Shake(mover, () => mover.LocalScale, value => mover.LocalScale = value, strength, duration, jolts);
}
