using Engine;
using Vesk.MiniGameBase;

namespace WheelScribble;

public enum SoundType
{
    DrawLine,
    Count,
    CountOver,
    MotorStart,
    EnterWater,
    Water,
    Ice,
    Wood,
    Trampoline,
    ChangeCrown,
    Magma,
    Success,
    Fail,
    Fly,
    PlugIn,
    Dash,
}

/// <summary>Plays what is heard: once, or on and on for somebody, until that is stopped.</summary>
public sealed class SoundManager : NumberedSounds<SoundManager>
{
    public SoundSource audioSource = null!;

    public void PlaySoundByType(SoundType type, float volume = 1) => audioSource.PlayOneShot(clipCommonList[(int)type], volume);

    /// <summary>Goes on until <see cref="StopSound"/>, or until another one is played for the same object.</summary>
    public void PlaySoundByType(SoundType type, bool loop, Transform trans, float volume)
    {
        var source = trans.Find<SoundSource>();
        if (source == null)
        {
            source = trans.Add<SoundSource>();
            source.Group = audioSource.Group;
        }

        source.Volume = volume;
        Play((int)type, loop, source);
    }

    public void StopSound(Transform trans) => Stop(trans.Find<SoundSource>());
}
