using System.Numerics;
using Engine;

namespace lib_Tarnvo;

/// <summary>An animation that is on: scripts ask for its values, and set its speed.</summary>
public abstract class MotionState
{
    /// <summary>1 is the usual one.</summary>
    public abstract float Speed { get; set; }

    /// <summary>Whether it moves its figure.</summary>
    public abstract bool IsActive { get; }

    public abstract bool IsPlaying { get; }

    /// <summary>The seconds since its start.</summary>
    public abstract float Time { get; }

    /// <summary>The seconds that it takes.</summary>
    public abstract float Duration { get; }

    public float NormalizedTime => Duration > 0 ? Time / Duration : 0;

    public bool IsStopped => !IsPlaying;
}

/// <summary>A single clip.</summary>
public sealed class ClipState(Animation animation, AnimationClip clip) : MotionState
{
    public override float Speed
    {
        get => animation.Speed;
        set => animation.Speed = value;
    }

    public override bool IsActive => animation != null && animation.IsRunning && animation.Clip == clip;

    public override bool IsPlaying => IsActive && animation.IsPlaying;

    public override float Time => IsActive ? animation.Time : 0;

    public override float Duration => clip.Length;
}

/// <summary>Several clips, mixed or chosen by numbers of an animator: one, as a pace, or two, as a direction.</summary>
public sealed class MixerState(Animator animator, string parameter, string? second = null, int layer = 0) : MotionState
{
    public bool HasTwoParameters => second != null;

    public Vector2 Parameter
    {
        get => new(animator.GetFloat(parameter), second != null ? animator.GetFloat(second) : 0);
        set
        {
            animator.SetFloat(parameter, value.X);
            if (second != null)
                animator.SetFloat(second, value.Y);
        }
    }

    public override float Speed
    {
        get => animator.Speed;
        set => animator.Speed = value;
    }

    public override bool IsActive => animator != null && animator.IsRunning;

    public override bool IsPlaying => IsActive && animator.Speed != 0;

    public override float Time => animator.GetState(layer).Time * Duration;

    public override float Duration => animator.GetState(layer).Length;
}

/// <summary>How a clip begins.</summary>
public sealed class ClipTransition
{
    public AnimationClip? Clip;
    public float Speed = 1;

    /// <summary>Plays it on a figure, from its start.</summary>
    public MotionState? Play(SceneObject figure)
    {
        if (Clip == null)
            return null;

        var animation = figure.Get<Animation>(In.Children);
        if (!animation.Clips.Contains(Clip))
            animation.Clips.Add(Clip);
        animation.Speed = Speed;
        animation.Play(Clip.Name);
        return new ClipState(animation, Clip);
    }
}
