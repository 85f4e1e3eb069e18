using Engine;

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
    No,
}

/// <summary>Plays what is heard, and one sound more for the land on which the player rides.</summary>
public sealed class SoundManager : Component
{
    /// <summary>In the order of <see cref="SoundType"/>.</summary>
    public List<SoundClip> clipCommonList = [];

    public SoundSource audioSource = null!;

    /// <summary>For sounds that go on.</summary>
    public SoundSource Lasting = null!;

    public static SoundManager Ins => WheelScribbleEnter.Instance.gameObj!.Get<SoundManager>();

    public void PlaySoundByType(SoundType type, float volume = 1) => audioSource.PlayOneShot(clipCommonList[(int)type], volume);

    public void PlayLand(Land land)
    {
        if (land == Land.Dash)
            PlaySoundByType(SoundType.Dash);
        var clip = land switch
        {
            Land.Water => clipCommonList[(int)SoundType.Water],
            Land.Ice => clipCommonList[(int)SoundType.Ice],
            Land.Flight => clipCommonList[(int)SoundType.Fly],
            _ => null,
        };
        Lasting.Stop();
        Lasting.Clip = clip;
        if (clip != null)
            Lasting.Play();
    }
}
