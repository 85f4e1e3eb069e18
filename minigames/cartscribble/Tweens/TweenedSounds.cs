using Engine;

namespace CartScribble;

public sealed class TweenAudioPitch : TweenedNumber
{
    public TweenAudioPitch() => (valueIn, valueOut) = (2, 1);

    private protected override float Property
    {
        get => Get<SoundSource>().Pitch;
        set => Get<SoundSource>().Pitch = value;
    }
}

public sealed class TweenAudioVolume : TweenedNumber
{
    private protected override float Property
    {
        get => Get<SoundSource>().Volume;
        set => Get<SoundSource>().Volume = value;
    }
}
