using Engine;
using Vesk.MiniGameBase;

namespace BubbleShooterEnter;

/// <summary>Plays the game's sounds by name.</summary>
[Needs(typeof(SoundSource))]
public sealed class Sounds : OneInLevel<Sounds>
{
    public List<SoundItem> Clips = [];

    public void Play(string name)
    {
        foreach (var item in Clips)
            if (item.Name == name)
                Get<SoundSource>().PlayOneShot(item.audioClip);
    }
}

/// <summary>The tune of bursting bubbles: within a burst, each is a note higher.</summary>
[Needs(typeof(SoundSource))]
public sealed class PopTune : OneInLevel<PopTune>
{
    private static readonly int[] scale = [0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24];

    public void Play(int number)
    {
        var source = Get<SoundSource>();
        source.Pitch = MathF.Pow(2, scale[Math.Min(number, scale.Length - 1)] / 12f);
        source.PlayOneShot(source.Clip);
    }
}
