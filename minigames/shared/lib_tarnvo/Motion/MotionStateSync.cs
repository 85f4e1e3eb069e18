using Engine;

namespace lib_Tarnvo;

public interface ISync
{
    /// <summary>Takes the values over.</summary>
    void SyncFrom();

    /// <summary>Gives them back.</summary>
    void SyncTo();
}

/// <summary>What scripts see of an animation: plain values, brought in step with it once a frame by a <see cref="SyncParameterNode"/>.</summary>
public sealed class MotionStateSync : ISync
{
    private readonly MotionState? state;

    public float Speed;
    public float NormalizedTime;
    public float Time;
    public float Duration;
    public bool IsActive;
    public bool IsStopped;
    public bool IsPlaying;

    // By what a mixer mixes. The third is for scripts alone.
    public float paraFloat1;
    public float paraFloat2;
    public float paraFloat3;

    /// <summary>Begins with the values of the animation, which would stand still by zeros.</summary>
    public MotionStateSync(MotionState? state)
    {
        this.state = state;
        SyncFrom();
    }

    public void SyncFrom()
    {
        if (state == null)
            return;

        (Speed, IsActive, IsStopped, IsPlaying) = (state.Speed, state.IsActive, state.IsStopped, state.IsPlaying);
        (NormalizedTime, Duration, Time) = (state.NormalizedTime, state.Duration, state.Time);
        if (state is not MixerState mixer)
            return;

        paraFloat1 = mixer.Parameter.X;
        if (mixer.HasTwoParameters)
            paraFloat2 = mixer.Parameter.Y;
    }

    public void SyncTo()
    {
        if (state == null)
            return;

        state.Speed = Speed;
        if (state is MixerState mixer)
            mixer.Parameter = new(paraFloat1, paraFloat2);
    }
}

/// <summary>Lets the changes that scripts have made during a frame take effect at its end.</summary>
[Order(-1)] // before the scripts, whose changes would be lost
public sealed class SyncParameterNode : Component
{
    public bool autoUpdate;
    public bool autoLateUpdate = true;

    [NotStored]
    public ISync? sync;

    protected override void OnUpdate()
    {
        if (autoUpdate)
            sync?.SyncFrom();
    }

    protected override void OnLateUpdate()
    {
        if (autoLateUpdate)
            sync?.SyncTo();
    }
}
